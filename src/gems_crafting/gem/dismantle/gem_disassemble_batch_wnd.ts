/*
 * A popup that dismantles loose gems by rarity. The ticks decide which gems are listed and what
 * the reward list adds up to, and both are drawn anew on a click or when GemMgr's dirtySig
 * changes. The request carries the rarities, not the gems listed, and the ticks are stored for the
 * next opening.
 */
import { LocalStorageKey } from '../../../core/define';
import { confirm } from '../../../core/misc/values';
import { EPIC } from '../../../equipment/equip/rarities';
import { ModelBinding, observes } from '../../../framework/binding';
import { LocalStore } from '../../../framework/store';
import { TimerService } from '../../../framework/timers';
import { TipToaster } from '../../../framework/tips';
import type { Button } from '../../../kit/controls/button';
import { fillRewardList } from '../../../modes/reward/reward_lists';
import { UI_gem_sold_wnd } from '../../../screen_bindings/gem';
import { onPress } from '../../../screens/press';
import { fillGemList } from '../cells/gem_item_com';
import type { Gem } from '../gem';
import { sumOf, toRewards } from '../gem_levels';
import { GemMgr } from '../gem_mgr';
import { GemDisassembleWnd } from './gem_disassemble_wnd';

const RARES = [1, 2, 3, 4];

/** Dismantles all loose gems of the ticked rarities that are neither locked nor upgraded. */
export class GemDisassembleBatchWnd extends UI_gem_sold_wnd {
  override initUI(): void {
    super.initUI();
    for (const rare of RARES) this.boxOf(rare).on('click', this.fill, this);
    this.closeOnTap(this.m_btn_back);
    onPress(this.m_btn_confirm, () => this.dismantle());
  }

  override async open(): Promise<void> {
    const stored = LocalStore.getJson(LocalStorageKey.LSK_DISASSEMBLE_GEM);
    for (const rare of RARES) {
      // Anything stored that is not an array counts as no ticks.
      if (Array.isArray(stored) && stored.includes(rare)) this.boxOf(rare).selected = true;
    }
    this.fill();
    ModelBinding.bind(this, GemMgr.inst);
    await super.open();
  }

  private boxOf(rare: number): Button {
    // Rarities start at 1 and the array at 0, so rarity 3 gives m_l3.
    return [this.m_l1, this.m_l2, this.m_l3, this.m_l4][rare - 1];
  }

  private get ticked(): number[] {
    return RARES.filter(rare => this.boxOf(rare).selected);
  }

  /** While nothing is ticked, all that could be. */
  private get gems(): Gem[] {
    const { ticked } = this;
    return GemMgr.inst.getAllDisassembleGems(0, ticked.length > 0 ? ticked : RARES);
  }

  @observes(() => GemMgr, 'dirtySig')
  protected fillSoon(): void {
    // Goes through the timer so that several changes in a row need not each fill the lists.
    TimerService.inst.callLater(this.fill, this);
  }

  private fill(): void {
    const { gems } = this;
    fillGemList(this.m_list_gem, gems, GemDisassembleWnd.open);
    this.m_hint_gem.alpha = gems.length === 0 ? 1 : 0;
    // Two gems that return 30 energy and 1 elite each give 60 and 2. toRewards puts energy first
    // and drops zeros; reversed, the elite leads.
    fillRewardList(this.m_list_reward, toRewards(sumOf(gems.map(gem => gem.disassembleReturn))).reverse());
  }

  private async dismantle(): Promise<void> {
    const { ticked, gems } = this;
    // Has to be asked of the ticks: with none, the getter falls back to every rarity, so the list
    // of gems may well be filled.
    if (ticked.length === 0) return TipToaster.inst.tip('请选择分解的宝石品质');
    // Stored before the question below, so the choice is kept even if the player then declines.
    LocalStore.set(LocalStorageKey.LSK_DISASSEMBLE_GEM, JSON.stringify(ticked));
    if (gems.length === 0) return;
    const hasEpic = gems.some(gem => gem.rare === EPIC);
    if (hasEpic && !(await confirm('本次分解含#cy史诗宝石#n，确认分解？'))) return;
    if (!(await GemMgr.inst.batchDisassemble(ticked))) TipToaster.inst.tip('分解宝石失败');
  }
}
