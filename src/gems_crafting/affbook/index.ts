/*
 * Joins the runes to the rest of the game: init registers the push handlers and supplies the
 * chooser that AffixBookMgr reaches through outside.
 */
import { ask } from '../../core/misc/dialogs';
import { outside } from './outside';
import { initRpc } from './pushes';
import { AffixBookWearMultiTarChooseWnd } from './screens/affix_book_wear_multi_tar_choose_wnd';

export { load } from './package';

export function init(): void {
  initRpc();
  outside.choosePiece = async (first, second) => {
    // The null in the list is the answer when the window closes without a choice.
    const [piece] = await ask(AffixBookWearMultiTarChooseWnd, [null], first, second);
    return piece;
  };
}
