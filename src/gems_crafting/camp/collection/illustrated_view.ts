/*
 * Lists the legendary kinds of equipment that suit the hero's career, marks the collected ones and
 * counts them. The filter method rebuilds kinds and, from it, the list's length and the progress
 * text; the virtual list then has its cells rendered out of kinds by index. A new choice in
 * ctr_type or a change of EquipMgr's dirtySig runs the filter again.
 */
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { type EquipKind, fitsCareer, legendaryKinds } from '../../../equipment/equip/equip_tables';
import { filterPositions } from '../../../equipment/equip/positions';
import { PreviewEquip } from '../../../equipment/equip/preview_equip';
import { EquipInfoWnd } from '../../../equipment/equip/windows/equip_info_wnd';
import { coveringHome } from '../../../features/home/covering_home';
import { setUpTopBar } from '../../../features/home/top_bar';
import { ModelBinding, observes } from '../../../framework/binding';
import { Leader } from '../../../hero/role/leader';
import { type UI_illustrate_item, UI_illustrate_panel } from '../../../screen_bindings/camp';
import { setOwnText } from '../../../screens/own_members';

const PREVIEW_LEVEL = 100;

/**
 * Builds a piece for display only, with Id 0, level 100 and the first entry of the kind's rare
 * list. The cell and the info window both use it, so they agree.
 */
function previewOf({ config }: EquipKind): PreviewEquip {
  return PreviewEquip.from({ Id: 0, ConfigId: config._id_, Level: PREVIEW_LEVEL, Rare: config.rare[0] });
}

function isCollected({ config }: EquipKind): boolean {
  return EquipMgr.inst.isEqConfIdCollected(config._id_);
}

/** The legendary pieces that there are for the hero's career, and which of them the player has found. */
export class IllustratedView extends coveringHome(UI_illustrate_panel) {
  private kinds: readonly EquipKind[] = [];

  override initUI(): void {
    super.initUI();
    setUpTopBar(this);
    const list = this.m_list_equip;
    list.virtual = true;
    list.renderItem = (index, cell: UI_illustrate_item) => {
      const { name, url, rare } = previewOf(this.kinds[index]);
      setOwnText(cell, '_name', name);
      cell.m_item.m_icon.url = url;
      cell.m_item.ctr_rare.selectedIndex = rare;
      cell.ctr_status.selectedIndex = isCollected(this.kinds[index]) ? 1 : 0;
    };
    list.on('clickItem', (cell: UI_illustrate_item) =>
      EquipInfoWnd.open(0, previewOf(this.kinds[list.indexOf(cell)])),
    );
    this.ctr_type.on('change', this.filter, this);
  }

  override async open(): Promise<void> {
    ModelBinding.bind(this, EquipMgr.inst);
    sdkStatisticBehavior('Frequency', { trigger: '图鉴' });
    await super.open();
  }

  /** A fight that goes on may bring another one. */
  @observes(() => EquipMgr, 'dirtySig')
  protected filter(): void {
    const poses = filterPositions(this.ctr_type.selectedIndex);
    this.kinds = legendaryKinds()
      .filter(kind => fitsCareer(kind, Leader.inst.career))
      .filter(({ type }) => poses?.some(pos => type.pos.includes(pos)) ?? true);
    // Set after kinds, because the cells are rendered from that array.
    this.m_list_equip.itemCount = this.kinds.length;
    // Both numbers follow the filter: 12 kinds left with 3 of them found end the text in 3/12.
    this.m_pro.text = `已激活：${this.kinds.filter(isCollected).length}/${this.kinds.length}`;
  }
}
