/*
 * Prepares the rune screens for use: one loader registers the four windows, the list cell and its
 * pool, and has the equipment area's loader as its dependency.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { load as loadEquip } from '../../equipment/equip';
import { factory } from '../../kit/packages/factory';
import { AffixBookCom, affixBookComPool } from './screens/affix_book_com';
import { AffixBookComposeView } from './screens/affix_book_compose_view';
import { AffixBookInfoWnd } from './screens/affix_book_info_wnd';
import { AffixBookRefineWnd } from './screens/affix_book_refine_wnd';
import { AffixBookWearMultiTarChooseWnd } from './screens/affix_book_wear_multi_tar_choose_wnd';

const loader = areaLoader([], () => {
  registerView(AffixBookInfoWnd);
  registerView(AffixBookComposeView);
  registerView(AffixBookRefineWnd);
  registerView(AffixBookWearMultiTarChooseWnd);
  factory.register(AffixBookCom.URL, AffixBookCom);
  // Comes after the registration above, since the pool's cells are built from the same URL.
  affixBookComPool.init();
}, [() => loadEquip()]);

/** Brings the runes' screens, which stand in the package of the equipment. */
export function load(): Promise<boolean> {
  return loader.run();
}
