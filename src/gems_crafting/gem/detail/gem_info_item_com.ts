import { ResPropName } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { getPosName } from '../../../equipment/equip/positions';
import { ModelBinding, observes } from '../../../framework/binding';
import { ColorMarkup } from '../../../framework/markup';
import { ObjectPool } from '../../../framework/pool';
import { TipToaster } from '../../../framework/tips';
import type { Press } from '../../../kit/input/press';
import { build } from '../../../kit/packages/binding';
import { RewardCenter } from '../../../modes/reward/reward_center';
import { checkCosts } from '../../../modes/reward/reward_lists';
import { UI_gem_item_com } from '../../../screen_bindings/gem';
import { FuncResConfirmWnd } from '../../../screens/common/func_res_confirm_wnd';
import { setOwnText } from '../../../screens/own_members';
import { onPress } from '../../../screens/press';
import { Gem } from '../gem';
import { GemMgr } from '../gem_mgr';
import { assemblePosKey } from '../gem_places';
import { Slot, SlotMgr } from '../slot_mgr';

/** How long a gem waits for the news that the slot which was paid for is open. */
const UNLOCK_WAIT_MS = 2000;

/** Puts a gem in, or without one empties the slot; the player reads why not. */
export async function wearGem(pos: number, idx: number, gem: Gem | null): Promise<void> {
  const { succ, reason } = await GemMgr.inst.changeGem(pos, idx, gem);
  if (!succ) TipToaster.inst.tip(reason);
}

/** One slot as a line of the gem window: what it holds, and the buttons that open, fill and empty it. */
export class GemInfoItemCom extends UI_gem_item_com {
  static override create(): GemInfoItemCom {
    return build(GemInfoItemCom.URL, GemInfoItemCom);
  }

  clickCb: ((gem: Gem) => void) | null = null;
  private pos = 0;
  private idx = 0;
  private gem: Gem | null = null;
  /** The gem on the window's card. */
  private offered: Gem | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.m_desc.parser = ColorMarkup.parse;
    this.on('click', () => this.gem && this.clickCb?.(this.gem));
    this.m_btn_setoff.on('click', (press: Press) => press.stop());
    onPress(this.m_btn_setoff, () => wearGem(this.pos, this.idx, null));
    onPress(this.m_btn_seton, () => this.setOn());
  }

  /** With (0, 0) it follows no slot any more. */
  bindPosAndIdx(pos: number, idx: number): void {
    GemMgr.inst.unwatchProp(assemblePosKey(this.pos, this.idx), this.followGem, this);
    ModelBinding.unbindAll(this);
    this.pos = pos;
    this.idx = idx;
    this.gem = null;
    this.m_gem.bind(pos, idx);
    if (pos <= 0 || idx <= 0) return;
    setOwnText(this, '_pos', getPosName(pos));
    GemMgr.inst.watchPropImmediate(assemblePosKey(pos, idx), this.followGem, this);
    ModelBinding.bind(this, this.slot);
    ModelBinding.bind(this, ResourceMgr.inst);
  }

  offer(gem: Gem | null): void {
    this.offered = gem;
    this.fill();
  }

  private get slot(): Slot | undefined {
    return SlotMgr.inst.getSlotByPosAndIdx(this.pos, this.idx);
  }

  private followGem(): void {
    ModelBinding.unbind(this, this.gem);
    this.gem = GemMgr.inst.curWear?.getGemByPosAndIdx(this.pos, this.idx) ?? null;
    if (this.gem) ModelBinding.bind(this, this.gem);
    else this.fill();
  }

  @observes(() => Gem, 'level')
  @observes(() => Slot, 'unlock')
  @observes(() => ResourceMgr, ResPropName.GEM_ENG, ResPropName.GEM_ELITE)
  protected fill(): void {
    const { gem } = this;
    const isOpen = this.slot?.unlock ?? false;
    this.m_level.text = gem ? `${gem.level}` : '';
    this.m_desc.text = gem?.desc ?? (isOpen ? '未镶嵌' : '未打孔');
    this.m_redhint.visible = gem?.canUpgradeNow() ?? false;
    this.m_btn_setoff.visible = gem !== null;
    this.m_btn_seton.visible = !gem && (!isOpen || this.offered !== null);
    this.m_btn_seton.title = isOpen ? '镶嵌' : '打孔';
  }

  private async setOn(): Promise<void> {
    const { pos, idx, slot } = this;
    if (slot && !slot.unlock) {
      if (!(await openSlot(slot))) return;
      // A gem that is set already stays where it is.
      if (this.offered?.wearPos) return;
    }
    // The window may have closed meanwhile, and the line serve another one.
    if (this.offered && this.slot === slot) await wearGem(pos, idx, this.offered);
  }

  resetOnReturnToPool(): boolean {
    this.bindPosAndIdx(0, 0);
    this.offer(null);
    this.clickCb = null;
    return true;
  }
}

export const gemInfoItemComPool = new ObjectPool(10, GemInfoItemCom.create);

/** Asks the player to pay for it; true when the slot has been opened. */
async function openSlot(slot: Slot): Promise<boolean> {
  const slots = SlotMgr.inst;
  const needs = slots.getUnlockNeeds();
  if (slots.isMaxSlotLevel || !needs) {
    TipToaster.inst.tip(slots.isMaxSlotLevel ? '无法继续打孔' : '配置错误');
    return false;
  }
  const costs = RewardCenter.inst.rewardList2RewardItems(needs, false, false);
  if (!(await FuncResConfirmWnd.confirm('打孔', '是否消耗以下资源进行打孔？', costs))) return false;
  if (!checkCosts(costs)) return false;
  const opened = await slots.unlockSlot(slot);
  TipToaster.inst.tip(opened ? '打孔成功' : '打孔失败');
  if (opened) await slot.waitUntilOpen(UNLOCK_WAIT_MS);
  return opened;
}
