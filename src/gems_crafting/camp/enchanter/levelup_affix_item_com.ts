import type { Affix } from '../../../equipment/equip/affix';
import { ColorMarkup } from '../../../framework/markup';
import { ObjectPool } from '../../../framework/pool';
import { build } from '../../../kit/packages/binding';
import { UI_enchanter_levelup_affix_item } from '../../../screen_bindings/camp';
import { upgradeBonusOf } from '../affix_texts';

/** One affix with what upgrades have added to it. It flashes when that has grown. */
export class LevelupAffixItemCom extends UI_enchanter_levelup_affix_item {
  static override create(): LevelupAffixItemCom {
    return build(LevelupAffixItemCom.URL, LevelupAffixItemCom);
  }

  private affix: Affix | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.m_title.parser = ColorMarkup.parse;
  }

  bindAffix(affix: Affix): void {
    // Every craft makes the affixes of a piece anew, so the same one is known by its place.
    const before = this.affix?.eq === affix.eq && this.affix.idx === affix.idx ? this.affix : affix;
    this.affix = affix;
    this.m_title.text = affix.desc;
    this.m_time.text = upgradeBonusOf(affix);
    if (affix.upgradeCnt > before.upgradeCnt) this.tra_upgrade.play();
  }

  resetOnReturnToPool(): boolean {
    this.affix = null;
    return true;
  }
}

export const levelupAffixItemComPool = new ObjectPool(10, LevelupAffixItemCom.create);
