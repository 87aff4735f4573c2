/*
 * Lists what the artisan can make, shows the cost of the chosen piece and sends the order to forge
 * it. ForgeMgr supplies the list, the costs and the level; the type controller narrows the list,
 * and a tapped cell hands its info to choose. The owner must call init, since construction only
 * wires the controls.
 */
import { formatStr } from '../../../core/misc/values';
import { filterPositions } from '../../../equipment/equip/positions';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { needBagRoom } from '../../../modes/admission';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_artisan_forge_com } from '../../../screen_bindings/camp';
import { onPress } from '../../../screens/press';
import { type ForgeItemCom, forgeItemComPool } from './forge_item_com';
import { ForgeLevelUpWnd } from './forge_level_up_wnd';
import { type ForgeInfo, ForgeMgr } from './forge_mgr';

/** The artisan's page on which a piece of his list is made. */
export class ForgeCom extends UI_artisan_forge_com {
  /** Stays when the filter hides it. */
  private chosen: ForgeInfo | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.m_list_forge.pool = forgeItemComPool;
    this.m_list_forge.virtual = true;
    this.m_list_forge.on('clickItem', (cell: ForgeItemCom) => this.choose(cell.info));
    this.ctr_type.on('change', this.filter, this);
    this.m_btn_level.on('click', () => ScreenManager.inst.open(ForgeLevelUpWnd));
    onPress(this.m_btn_forge, () => this.forge());
  }

  init(): void {
    ModelBinding.bind(this, ForgeMgr.inst);
    this.filter();
    this.choose(null);
  }

  @observes(() => ForgeMgr, 'level')
  protected showLevel(level: number): void {
    this.m_btn_level.title = formatStr('工匠等级{0}', level);
  }

  /** Begins with what the artisan has learnt last. */
  private filter(): void {
    const list = this.m_list_forge;
    const infos = ForgeMgr.inst.getForgeInfo(filterPositions(this.ctr_type.selectedIndex));
    // The renderer closes over the infos of this call, so an index always matches the list just
    // filtered. It is set before itemCount, so that cells are drawn from the new entries.
    list.renderItem = (index, cell: ForgeItemCom) => cell.setForgeInfo(infos[index]);
    list.itemCount = infos.length;
    // Looks for the same object, which works because the filter hands out ForgeMgr's own entries.
    // A hidden choice gives -1 and no highlight, yet forge would still make it.
    list.selectedIndex = this.chosen ? infos.indexOf(this.chosen) : -1;
    // With needed levels 1, 1, 2, 3 and an artisan of level 2 this finds index 2. If no entry
    // matches, -1 becomes 0 and the list starts at the top.
    const newest = infos.findIndex(info => info.needLv === ForgeMgr.inst.level);
    list.scrollToItem(Math.max(newest, 0), false, true);
  }

  /**
   * The hint covers two cases with an empty cost list: nothing chosen yet, or a piece that costs
   * nothing.
   */
  private choose(info: ForgeInfo | null): void {
    this.chosen = info;
    const costs = fillCostList(this.m_list_cost, info ? ForgeMgr.inst.getForgeNeeds(info.idx) : []);
    this.m_hint.visible = costs.length === 0;
    this.m_hint.text = info ? '不需要材料' : '点选上方要打造的装备';
  }

  /**
   * Cheap local checks come first, and the request goes out only when all of them pass.
   */
  private async forge(): Promise<void> {
    const { chosen } = this;
    const forge = ForgeMgr.inst;
    if (!chosen) return TipToaster.inst.tip('请先选择要打造的装备');
    if (!needBagRoom()) return;
    if (chosen.needLv > forge.level) return TipToaster.inst.tip(formatStr('需要工匠等级{0}', chosen.needLv));
    if (!checkCosts(forge.getForgeNeeds(chosen.idx))) return;
    if (!(await forge.forge(chosen.idx))) TipToaster.inst.tip('打造失败');
  }
}
