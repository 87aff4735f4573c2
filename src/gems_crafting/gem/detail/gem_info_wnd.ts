/*
 * A popup that shows the card of one gem above a list of slots. Opened on a gem, it lists the
 * slots of the positions that go with the gem's type; opened on a position, it lists that
 * position's slots and shows no card until a line reports a gem. The card's gem changes in showGem
 * alone, which swaps the model binding so that the observers follow the new record. The buttons
 * send their requests and leave the drawing to those observers, once GemMgr or the gem itself has
 * changed.
 */
import { resizeListToContent } from '../../../core/misc/animations';
import { ResPropName } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { UI_gem_info_wnd } from '../../../screen_bindings/gem';
import { onPress } from '../../../screens/press';
import { GemDisassembleWnd } from '../dismantle/gem_disassemble_wnd';
import { Gem } from '../gem';
import { GemMgr } from '../gem_mgr';
import { gemType2Pos, placesOf } from '../gem_places';
import { fillGemCard, toggleGemLock } from './gem_card';
import { GemInfoItemCom, gemInfoItemComPool, wearGem } from './gem_info_item_com';
import { GemUpgradeWnd } from './gem_upgrade_wnd';

/** The slot of a gem that only another set wears holds some other gem in the current one. */
async function takeOut({ id }: Gem): Promise<void> {
  const worn = GemMgr.inst.curWear?.getGemById(id);
  if (worn) await wearGem(worn.wearPos, worn.wearIdx, null);
}

/** A gem above the slots that it fits, or the slots of one position: here gems go in and come out. */
export class GemInfoWnd extends UI_gem_info_wnd {
  static async open(gem: Gem): Promise<void> {
    await ScreenManager.inst.openPopup(GemInfoWnd, gem, 0);
  }

  static async openByPos(pos: number): Promise<void> {
    await ScreenManager.inst.openPopup(GemInfoWnd, null, pos);
  }

  private gem: Gem | null = null;
  /** 0 when it was opened on a gem. */
  private openPos = 0;

  override initUI(): void {
    super.initUI();
    const card = this.m_gem;
    const actions = [
      [card.m_btn_seton, (gem: Gem) => wearGem(this.openPos, 0, gem)],
      [card.m_btn_setoff, takeOut],
      [card.m_btn_levelup, (gem: Gem) => ScreenManager.inst.openPopup(GemUpgradeWnd, gem)],
      [card.m_btn_back, (gem: Gem) => this.rollBack(gem)],
      [card.m_chk_lock, toggleGemLock],
    ] as const;
    // The gem is read at the press, not here, so one handler serves whichever gem the card shows
    // by then. Before any is shown, a press does nothing.
    for (const [button, act] of actions) onPress(button, async () => this.gem && act(this.gem));
  }

  override async open(gem: Gem | null, openPos = 0): Promise<void> {
    this.openPos = openPos;
    // The lines have to be laid out before showGem, which offers the gem to the children that the
    // list has at that moment.
    this.layOutLines(gem ? gemType2Pos(gem.type) : [openPos]);
    // Page 1 is the view without a card. showGem turns to page 0, so this has to stand before it.
    this.ctr_view.selectedIndex = 1;
    if (gem) this.showGem(gem);
    ModelBinding.bind(this, ResourceMgr.inst);
    ModelBinding.bind(this, GemMgr.inst);
    await super.open(gem, openPos);
  }

  /** The lines stay when the card turns to another gem. */
  private layOutLines(poses: readonly number[]): void {
    const list = this.m_gem_list;
    const places = placesOf(poses);
    list.pool = gemInfoItemComPool;
    list.renderItem = (index, line: GemInfoItemCom) => {
      line.clickCb = gem => this.showGem(gem);
      line.bindPosAndIdx(places[index].pos, places[index].idx);
    };
    list.itemCount = places.length;
    resizeListToContent(list);
  }

  private showGem(gem: Gem): void {
    // Without this, a change of the former gem would still reach the observers below.
    ModelBinding.unbind(this, this.gem);
    this.gem = gem;
    this.ctr_view.selectedIndex = 0;
    ModelBinding.bind(this, gem);
    for (const line of this.m_gem_list.children) if (line instanceof GemInfoItemCom) line.offer(gem);
  }

  /** Going in and coming out, a gem gets another record. */
  @observes(() => GemMgr, 'dirtySig')
  protected followGem(): void {
    // The search goes by id through the loose gems, the current set and then the others. An id
    // found nowhere leaves the old record on the card.
    const gem = this.gem && GemMgr.inst.findGem(this.gem.id);
    if (gem && gem !== this.gem) this.showGem(gem);
  }

  @observes(() => Gem, 'level', 'lock', 'wearPos')
  protected fillCard(): void {
    const { gem, m_gem: card } = this;
    if (!gem) return;
    fillGemCard(card, gem);
    // wearIdx is not observable; the redraw comes from wearPos. That is enough, since only worn or
    // loose matters here.
    this.ctr_status.selectedIndex = gem.wearIdx > 0 ? 1 : 0;
    card.m_btn_back.ctr_lock.selectedIndex = gem.level > 1 ? 1 : 0;
    card.m_chk_lock.ctr_button.selectedIndex = gem.lock ? 1 : 0;
  }

  @observes(() => Gem, 'level')
  @observes(() => ResourceMgr, ResPropName.GEM_ENG, ResPropName.GEM_ELITE)
  protected showUpHint(): void {
    this.m_gem.m_btn_levelup.m_red_hint.visible = this.gem?.canUpgradeNow() ?? false;
  }

  private async rollBack(gem: Gem): Promise<void> {
    if (gem.level <= 1) return TipToaster.inst.tip('1级宝石无法回退');
    if (gem.wearPos > 0) return TipToaster.inst.tip('回退前请先卸下宝石');
    await GemDisassembleWnd.open(gem);
    // The call above ends when its window has closed, so this looks at the result: a gem that
    // still exists keeps this window open, a destroyed one closes it.
    if (!GemMgr.inst.findGem(gem.id)) await ScreenManager.inst.closeView(this);
  }
}
