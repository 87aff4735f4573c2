import { factory } from '../../kit/packages/factory';
import { UI_redhint } from '../../screen_bindings/basic';
import { initRpc } from './pushes';
import { RedHintCom } from './red_hint_com';

/** To be called when the basic package is bound: its red dots then follow their hints. */
export function init(): void {
  factory.register(UI_redhint.URL, RedHintCom);
  initRpc();
}
