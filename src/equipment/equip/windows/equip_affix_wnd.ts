/*
 * Fills one text panel with affix lines, steered by two controllers: `ctr_type` picks pieces or
 * gems, and `ctr_merge` picks merged or single lines. `refresh` rebuilds the whole text from the
 * managers, so it can run at any change of a controller or of either manager's `dirtySig`.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { ColorMarkup } from '../../../framework/markup';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import { UI_player_affix_wnd } from '../../../screen_bindings/common';
import { mergedGemLines, mergedPieceLines, singleLines } from '../affix_summary';
import { EquipMgr } from '../equip_mgr';

const GEMS = 1;
const MERGED = 1;

/** Lists the affixes of everything that the hero wears: of his pieces, or of their gems. */
export class EquipAffixWnd extends UI_player_affix_wnd {
  override initUI(): void {
    super.initUI();
    // Chosen before the listener is attached, so this first setting does not call `refresh`.
    this.ctr_merge.selectedIndex = MERGED;
    this.ctr_merge.on('change', this.refresh, this);
    this.ctr_type.on('change', this.refresh, this);
  }

  /** `bagPage` is the page of the bag from which it is opened. */
  override async open(bagPage = 0): Promise<void> {
    if (bagPage === GEMS) this.ctr_type.selectedIndex = GEMS;
    for (const model of [EquipMgr.inst, GemMgr.inst]) ModelBinding.bind(this, model);
    await super.open(bagPage);
    await GemMgr.inst.fetchRoleGems();
    // The window may have been closed while the gems were being fetched.
    if (!this.disposed) this.refresh();
  }

  @observes(() => EquipMgr, 'dirtySig')
  @observes(() => GemMgr, 'dirtySig')
  protected refresh(): void {
    const ofGems = this.ctr_type.selectedIndex === GEMS;
    // Without a gem outfit the list is empty, and the grey placeholder appears below.
    const owners = ofGems ? (GemMgr.inst.curWear?.getAllGems() ?? []) : EquipMgr.inst.pos2Equip.values();
    const affixes = owners.flatMap(owner => owner.affixs);
    const merge = ofGems ? mergedGemLines : mergedPieceLines;
    const lines = this.ctr_merge.selectedIndex === MERGED ? merge(affixes) : singleLines(affixes);
    const panel = ofGems ? this.m_gem_affix : this.m_equip_affix;
    panel.m_title.parser = ColorMarkup.parse;
    panel.m_title.text = lines.join('\n') || '#c999999没有词条#n';
    // The panel takes its height from the title, so this has to come after the text is set.
    panel.height = panel.m_title.height;
    panel.updateBounds();
  }
}
