import { ScreenManager } from '../../framework/screens';
import { UI_rift_rank_view } from '../../screen_bindings/rank';
import { coveringHome } from '../home/covering_home';
import { load } from './package';
import { RankBoard } from './rank_board';
import { RankMgr } from './rank_mgr';

/** Who has gone deepest into the rift. */
export class RiftRankView extends coveringHome(UI_rift_rank_view) {
  static async open(): Promise<void> {
    if (await load()) await ScreenManager.inst.open(RiftRankView.URL);
  }

  override async open(): Promise<void> {
    RankBoard.run(this, slice => RankMgr.inst.fetchRiftRank(slice));
    await super.open();
  }
}
