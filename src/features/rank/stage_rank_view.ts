/*
 * Opens the stage board. The static `open` goes through the package's `load`; the instance's
 * `open` hands the view and the stage fetch to RankBoard, then runs the inherited opening while
 * the ranking is still on its way.
 */
import { openLoaded } from '../../core/res/screens';
import { UI_stage_rank_view } from '../../screen_bindings/rank';
import { coveringHome } from '../home/covering_home';
import { load } from './package';
import { RankBoard } from './rank_board';
import { RankMgr } from './rank_mgr';

/** Who has come furthest on the road through the world. */
export class StageRankView extends coveringHome(UI_stage_rank_view) {
  static async open(): Promise<void> {
    await openLoaded(load, StageRankView);
  }

  override async open(): Promise<void> {
    RankBoard.run(this, slice => RankMgr.inst.fetchStageRank(slice));
    await super.open();
  }
}
