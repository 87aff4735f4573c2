import { UI_gem_pos } from '../../../screen_bindings/gem';
import { GemInfoWnd } from '../detail/gem_info_wnd';
import { boardPositions } from './positions';

/** All positions of the hero with what they hold; a tap on one shows its slots. */
export class GemPosCollectCom extends UI_gem_pos {
  init(): void {
    for (const [name, pos] of boardPositions) {
      this[name].bind(pos);
      this[name].clickCb = GemInfoWnd.openByPos;
    }
  }
}
