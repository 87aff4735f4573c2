/*
 * Draws one entry of the forge's list and keeps its lock in step with the artisan's level. Cells
 * are pooled, so info and the binding belong to the entry shown at the moment and are dropped on
 * return to the pool.
 */
import { formatStr } from '../../../core/misc/values';
import { EquipInfoWnd } from '../../../equipment/equip/windows/equip_info_wnd';
import { ModelBinding, observes } from '../../../framework/binding';
import { ObjectPool } from '../../../framework/pool';
import { build } from '../../../kit/packages/binding';
import { UI_forge_item } from '../../../screen_bindings/camp';
import { type ForgeInfo, ForgeMgr } from './forge_mgr';

/** One piece of the forge's list. A tap on its picture shows what it may become. */
export class ForgeItemCom extends UI_forge_item {
  static override create(): ForgeItemCom {
    return build(ForgeItemCom.URL, ForgeItemCom);
  }

  info: ForgeInfo | null = null;

  override onConstruct(): void {
    super.onConstruct();
    // Wired once per cell; it reads info at the tap, so it follows whichever entry the reused cell
    // holds.
    this.m_equip.on('click', () => this.info && EquipInfoWnd.open(0, this.info.eq));
  }

  setForgeInfo(info: ForgeInfo): void {
    const { eq, needLv } = info;
    this.info = info;
    this.m_title.text = eq.name;
    this.m_artisan_level.text = formatStr('需要工匠等级{0}', needLv);
    this.ctr_rare.selectedIndex = eq.rare;
    this.m_equip.ctr_rare.selectedIndex = eq.rare;
    this.m_equip.m_icon.url = eq.url;
    this.m_equip.m_eqlevel.text = formatStr('{0}级', eq.level);
    // Binding comes last because showLock compares the level with info.
    ModelBinding.bind(this, ForgeMgr.inst);
  }

  /**
   * 0 is locked and 1 unlocked: a piece that needs level 3 is locked at level 2 and opens at 3.
   */
  @observes(() => ForgeMgr, 'level')
  protected showLock(level: number): void {
    this.ctr_unlock.selectedIndex = this.info && this.info.needLv > level ? 0 : 1;
  }

  resetOnReturnToPool(): boolean {
    // Without this a pooled cell would go on hearing of level changes.
    ModelBinding.unbindAll(this);
    this.info = null;
    this.m_equip.m_icon.url = '';
    return true;
  }
}

export const forgeItemComPool = new ObjectPool(10, ForgeItemCom.create);
