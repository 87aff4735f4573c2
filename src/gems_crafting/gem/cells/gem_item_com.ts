/*
 * Draws gems as pooled list cells that follow their gem while they show it. fillGemList() hands a
 * list the pool and a render function; that function binds a cell to its gem, and the binding
 * keeps level, lock, wear state and upgrade hint current. On its way back to the pool a cell lets
 * go of its gem and callback.
 */
import { ResPropName } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../../framework/binding';
import { textColors } from '../../../framework/geometry';
import { ObjectPool } from '../../../framework/pool';
import type { List } from '../../../kit/lists/list';
import { build } from '../../../kit/packages/binding';
import { UI_gem_item } from '../../../screen_bindings/gem';
import { Gem } from '../gem';

const SKILL_COLOR = 0xffff00;

/** One gem in a list. */
export class GemItemCom extends UI_gem_item {
  static override create(): GemItemCom {
    return build(GemItemCom.URL, GemItemCom);
  }

  gem: Gem | null = null;
  clickCb: ((gem: Gem) => unknown) | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', () => this.gem && this.clickCb?.(this.gem));
  }

  bindGem(gem: Gem | null | undefined): void {
    ModelBinding.unbindAll(this);
    this.gem = gem ?? null;
    this.m_icon.url = gem?.url ?? '';
    this.m_name.text = gem?.affixName ?? '';
    this.m_name.color = gem?.getAffixSkills().length ? SKILL_COLOR : textColors.white;
    if (gem) {
      ModelBinding.bind(this, gem);
      ModelBinding.bind(this, ResourceMgr.inst);
    } else {
      // With no gem there is no model to report anything, so both are called by hand to blank what
      // the last gem left.
      this.showState();
      this.showUpHint();
    }
  }

  @observes(() => Gem, 'level', 'rare', 'lock', 'isNew', 'wearPos')
  protected showState(): void {
    const { gem } = this;
    this.m_level.text = gem ? `${gem.level}` : '';
    this.m_new.alpha = gem?.isNew ? 1 : 0;
    this.ctr_rare.selectedIndex = gem?.rare ?? 0;
    this.ctr_lock.selectedIndex = gem?.lock ? 1 : 0;
    this.ctr_wear.selectedIndex = gem?.wearPos ? 1 : 0;
  }

  /**
   * Whether an upgrade is possible depends on the gem's level and on the two resources, so a
   * change of either side draws the hint anew.
   */
  @observes(() => Gem, 'level')
  @observes(() => ResourceMgr, ResPropName.GEM_ENG, ResPropName.GEM_ELITE)
  protected showUpHint(): void {
    this.ctr_hint.selectedIndex = this.gem?.canUpgradeNow() ? 1 : 0;
  }

  resetOnReturnToPool(): boolean {
    // Also ends the bindings, so that a cell lying in the pool no longer reacts to its last gem.
    this.bindGem(null);
    this.ctr_selected.selectedIndex = 0;
    this.clickCb = null;
    return true;
  }
}

export const gemItemComPool = new ObjectPool(20, GemItemCom.create);

/** Only the gems in view have cells, which go back to the pool when the list goes. */
export function fillGemList(
  list: List,
  gems: readonly Gem[],
  onTap: (gem: Gem) => unknown,
  isSelected?: (gem: Gem) => boolean,
): void {
  list.pool = gemItemComPool;
  list.virtual = true;
  // A cell serves different gems as the list scrolls, so callback and selection are written on
  // every render, not only when they are set.
  list.renderItem = (index, cell: GemItemCom) => {
    cell.bindGem(gems[index]);
    cell.clickCb = onTap;
    cell.ctr_selected.selectedIndex = isSelected?.(gems[index]) ? 1 : 0;
  };
  // Comes last, when the pool, the virtual mode and the render function for the new gems are in
  // place.
  list.itemCount = gems.length;
}
