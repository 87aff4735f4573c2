/*
 * Opens the rift board. The static `open` goes through the package's `load`; the instance's `open`
 * hands the view and the rift fetch to RankBoard, then runs the inherited opening while the
 * ranking is still on its way.
 */
import { openLoaded } from '../../core/res/screens';
import { UI_rift_rank_view } from '../../screen_bindings/rank';
import { coveringHome } from '../home/covering_home';
import { load } from './package';
import { RankBoard } from './rank_board';
import { RankMgr } from './rank_mgr';

/** Who has gone deepest into the rift. */
export class RiftRankView extends coveringHome(UI_rift_rank_view) {
  static async open(): Promise<void> {
    await openLoaded(load, RiftRankView);
  }

  override async open(): Promise<void> {
    RankBoard.run(this, slice => RankMgr.inst.fetchRiftRank(slice));
    await super.open();
  }
}
