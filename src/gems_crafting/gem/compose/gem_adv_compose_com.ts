/*
 * Lets the player pick gems as materials and sends them off to be composed. onFocus() loads the
 * gems of the chosen type, a tap on one asks in GemComposeOpWnd whether to put it in or take it
 * out, and the materials hold the choice. redraw() paints slots, chance and list from these two
 * sources, so it has to run after a change to either.
 */
import { ask } from '../../../core/misc/dialogs';
import { formatStr } from '../../../core/misc/values';
import { TipToaster } from '../../../framework/tips';
import { UI_gem_level_com } from '../../../screen_bindings/gem';
import { onPress } from '../../../screens/press';
import { Materials } from '../../materials';
import { fillGemList } from '../cells/gem_item_com';
import type { Gem } from '../gem';
import { GemMgr } from '../gem_mgr';
import { GemComposeOpWnd } from './gem_compose_op_wnd';

/** Only gems above it are composed by hand. */
const AUTO_COMPOSE_GEM_LEVEL = 4;
/** In percent, by the number of materials. */
const chances: Readonly<Record<number, number | undefined>> = { 2: 30, 3: 45, 4: 60, 5: 100 };

/** Two to five gems of one type and level are offered for a better one. */
export class GemAdvComposeCom extends UI_gem_level_com {
  private readonly materials = new Materials<Gem>(() => this.redraw());
  private gems: readonly Gem[] = [];

  override onConstruct(): void {
    super.onConstruct();
    for (const [index, slot] of this.slots.entries()) slot.on('click', () => this.materials.removeAt(index));
    this.ctr_type.on('change', () => {
      // Materials must share one type, so a change of type drops them before the other gems are
      // loaded.
      this.materials.replace([]);
      return this.onFocus();
    });
    onPress(this.m_btn_comfirm, () => this.compose());
    this.redraw();
  }

  private get slots() {
    return [this.m_g1, this.m_g2, this.m_g3, this.m_g4, this.m_g5];
  }

  async onFocus(): Promise<void> {
    await GemMgr.inst.fetchRoleGems();
    // The panel may have been closed during the request, and its children must not be touched
    // then.
    if (this.disposed) return;
    this.gems = GemMgr.inst.getAllGem(true, this.ctr_type.selectedIndex, AUTO_COMPOSE_GEM_LEVEL + 1);
    this.m_hint_gem.visible = this.gems.length === 0;
    this.redraw();
  }

  private redraw(): void {
    const { materials } = this;
    for (const [index, slot] of this.slots.entries()) {
      slot.ctr_gem.selectedIndex = materials.at(index) ? 1 : 0;
      slot.m_gem.bindGem(materials.at(index));
    }
    const count = materials.all.length;
    // Three materials give 45 percent. A single one has no entry, so the text asks for at least
    // two; with none the line is hidden.
    const chance = chances[count];
    this.m_chance.visible = count > 0;
    this.m_chance.text = chance ? formatStr('当前几率：{0}%', chance) : '至少放入2颗同级宝石';
    fillGemList(
      this.m_list_gem,
      this.gems,
      gem => this.select(gem),
      gem => materials.has(gem),
    );
  }

  private async select(gem: Gem): Promise<void> {
    const { materials } = this;
    void GemMgr.inst.setGemNotNew(gem);
    // A stand-alone descriptor pairs the window's class with its second address, because the URL
    // of the component itself leads to the upgrade window.
    const window = { URL: GemComposeOpWnd.ADDRESS, prototype: GemComposeOpWnd.prototype };
    const [taken] = await ask(window, [false], gem, materials.has(gem));
    if (!taken || this.disposed) return;
    // The first material sets type and level for the rest. While there is none the gem is compared
    // with itself, so only the lock can keep it out.
    const first = materials.all.at(0) ?? gem;
    if (gem.lock) TipToaster.inst.tip('宝石已锁定');
    else if (gem.type !== first.type) TipToaster.inst.tip('宝石类型不一致');
    else if (gem.level !== first.level) TipToaster.inst.tip('宝石等级不一致');
    else materials.toggle(gem);
  }

  private async compose(): Promise<void> {
    const { succ, reason } = await GemMgr.inst.compose(this.materials.all.map(gem => gem.id));
    if (!succ) TipToaster.inst.tip(reason);
  }
}
