/*
 * Opens the board ranked by combat value. The static `open` goes through the package's `load`; the
 * instance's `open` starts a RankBoard with the matching fetch, then runs the inherited opening
 * without waiting for the ranking.
 */
import { openLoaded } from '../../core/res/screens';
import { UI_player_rank_view } from '../../screen_bindings/rank';
import { coveringHome } from '../home/covering_home';
import { load } from './package';
import { RankBoard } from './rank_board';
import { RankMgr } from './rank_mgr';

/** The strongest heroes. */
export class CombatValRankView extends coveringHome(UI_player_rank_view) {
  static async open(): Promise<void> {
    await openLoaded(load, CombatValRankView);
  }

  override async open(): Promise<void> {
    RankBoard.run(this, slice => RankMgr.inst.fetchCombatValRank(slice));
    await super.open();
  }
}
