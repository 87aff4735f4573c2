/*
 * Lists the trees of the current loadout and shows the chosen one. Opening fetches and sorts the
 * trees, selects a row and binds its tree; a click on a row binds again. The reset and config
 * buttons read the selected row when they are pressed, so the choice is held nowhere but in the
 * list's index.
 */
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { ResType } from '../../../core/player/res_type';
import { ScreenManager } from '../../../framework/screens';
import { UI_specialize_wnd } from '../../../screen_bindings/skill';
import { onPress } from '../../../screens/press';
import type { SpChk } from './sp_chk';
import { SpConfWnd } from './sp_conf_wnd';
import type { SpecialSkData } from './special_sk_data';
import { SpecializeMgr } from './specialize_mgr';
import { askAndReset } from './tree_area';

/** All trees of the hero, in the order in which their skills open. */
export class SpWnd extends UI_specialize_wnd {
  private trees: readonly SpecialSkData[] = [];

  override initUI(): void {
    super.initUI();
    this.m_token_amount.bindRes(ResType.T_SP);
    this.m_list.renderItem = (index, cell: SpChk) => cell.bind(this.trees[index]);
    this.m_list.on('clickItem', this.showChosen, this);
    onPress(this.m_btn_reset, async () => this.chosen && askAndReset(this.chosen.mainSkId));
    this.m_btn_config.on('click', () => ScreenManager.inst.open(SpConfWnd, this.chosen?.mainSkId));
  }

  override async open(mainSkId = 0): Promise<void> {
    // The sort is stable: trees that open at the same level keep the loadout's order, most points
    // first.
    this.trees = SpecializeMgr.inst.getAllSpSkData().sort((a, b) => a.unlockLv - b.unlockLv);
    const wanted = this.trees.findIndex(tree => tree.mainSkId === mainSkId);
    this.m_list.itemCount = this.trees.length;
    // An id without a tree, like the default 0, gives -1 and so selects the first row.
    this.m_list.selectedIndex = Math.max(0, wanted);
    this.m_list.scrollToItem(this.m_list.selectedIndex);
    this.showChosen();
    sdkStatisticBehavior('Frequency', { trigger: '专精' });
    await super.open(mainSkId);
  }

  private get chosen(): SpecialSkData | undefined {
    return this.trees[this.m_list.selectedIndex];
  }

  private showChosen(): void {
    this.m_sp_com.bind(this.chosen);
  }
}
