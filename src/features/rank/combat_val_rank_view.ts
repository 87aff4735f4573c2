import { ScreenManager } from '../../framework/screens';
import { UI_player_rank_view } from '../../screen_bindings/rank';
import { toggleHomeView } from '../home/home_mgr';
import { load } from './package';
import { RankBoard } from './rank_board';
import { RankMgr } from './rank_mgr';

/** The strongest heroes. */
export class CombatValRankView extends UI_player_rank_view {
  static async open(): Promise<void> {
    if (await load()) await ScreenManager.inst.open(CombatValRankView.URL);
  }

  override async open(): Promise<void> {
    RankBoard.run(this, slice => RankMgr.inst.fetchCombatValRank(slice));
    await toggleHomeView(false);
    await super.open();
  }

  override async close(): Promise<void> {
    await super.close();
    await toggleHomeView(true);
  }
}
