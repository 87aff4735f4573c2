/*
 * Makes the rank button of the home screen open the combat value board.
 */
import { homeButtonKinds } from '../home/home_buttons';
import { CombatValRankView } from './combat_val_rank_view';

export { load } from './package';

export function init(): void {
  homeButtonKinds.btn_rank = { open: CombatValRankView.open };
}
