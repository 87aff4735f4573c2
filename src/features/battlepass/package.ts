/*
 * Prepares the battle pass screens: one shared loader binds the package, registers both views and
 * gives the factory the class whose bindBp the main view calls, with the reward package loaded as
 * well.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { load as loadReward } from '../../modes/reward/package';
import { bindUI } from '../../screen_bindings/battlepass';
import { BattlePassCom } from './battle_pass_com';
import { BattlePassView } from './battle_pass_view';
import { PayConfirmWnd } from './pay_confirm_wnd';

const loader = areaLoader([['battlepass', bindUI]], () => {
  registerView(BattlePassView);
  registerView(PayConfirmWnd);
  factory.register(BattlePassCom.URL, BattlePassCom);
}, [() => loadReward()]);

export function load(): Promise<boolean> {
  return loader.run();
}
