import { ask } from '../../core/misc/dialogs';
import { areaLoader, registerView } from '../../core/res/screens';
import { load as loadEquip } from '../../equipment/equip';
import { factory } from '../../kit/packages/factory';
import { outside } from './outside';
import { initRpc } from './pushes';
import { AffixBookCom, affixBookComPool } from './screens/affix_book_com';
import { AffixBookComposeView } from './screens/affix_book_compose_view';
import { AffixBookInfoWnd } from './screens/affix_book_info_wnd';
import { AffixBookRefineWnd } from './screens/affix_book_refine_wnd';
import { AffixBookWearMultiTarChooseWnd } from './screens/affix_book_wear_multi_tar_choose_wnd';

function register(): void {
  registerView(AffixBookInfoWnd);
  registerView(AffixBookComposeView);
  registerView(AffixBookRefineWnd);
  registerView(AffixBookWearMultiTarChooseWnd);
  factory.register(AffixBookCom.URL, AffixBookCom);
  affixBookComPool.init();
}

const loader = areaLoader([], register, [() => loadEquip()]);

/** Brings the runes' screens, which stand in the package of the equipment. */
export function load(): Promise<boolean> {
  return loader.run();
}

export function init(): void {
  initRpc();
  outside.choosePiece = async (first, second) => {
    const [piece] = await ask(AffixBookWearMultiTarChooseWnd, [null], first, second);
    return piece;
  };
}
