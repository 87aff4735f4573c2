/*
 * Builds a piece from a bare identity and writes the texts of its card. `from` runs
 * `updateWithProto` before it hands the piece out, and the getters then compute their blocks
 * afresh at each read. Affix lines carry a lowest and a highest value, which `rangeOf` derives
 * from the table row, the level and the weapon's traits.
 */
import { Data } from '../../core/config/data';
import type { EquipRandomAffixRow } from '../../core/config/rows';
import { Leader } from '../../hero/role/leader';
import { lineColor, WEAPON_DAMAGE } from './affix_row';
import { calcDesc, inPercent } from './calc_desc';
import { block, setBlock } from './card_texts';
import { EquipBase, type EquipIdentity } from './equip_base';
import { EquipMgr } from './equip_mgr';
import { readAffixIds } from './equip_tables';

const RANDOM_AFFIX = '#c999999随机词条#n';

/** A piece that does not exist yet: what a reward or the forge would give. It has ranges in place of rolls. */
export class PreviewEquip extends EquipBase {
  static from(record: EquipIdentity): PreviewEquip {
    const eq = new PreviewEquip();
    eq.updateWithProto(record);
    return eq;
  }

  updateWithProto(record: EquipIdentity): void {
    this.identify(record, Leader.inst.career);
    // Has to follow `identify`, because it needs the piece's level. The field is scaled in place:
    // 3 at level 10 becomes 30.
    this.BLK *= this.level;
  }

  get baseDesc(): string {
    const { DMG, AMR, DMI, BLC, BLK, ASI, CHC, APS } = this;
    // Going through `Number` drops trailing zeros, so 12.50 is shown as 12.5. A stat of zero gives
    // false in place of a line.
    const plain = (label: string, value: number) => value > 0 && `${label}：${Number(value.toFixed(2))}`;
    const share = (label: string, value: number) => value > 0 && `${label}：${inPercent(value)}%`;
    return block('基础', [
      DMG > 0 && `伤害：${DMG.toFixed(0)}`,
      plain('护甲', AMR),
      share('伤害提高', DMI),
      share('格挡几率', BLC),
      plain('格挡效果', BLK),
      share('攻速提高', ASI),
      share('暴击提高', CHC),
      APS > 0 && `攻击频率：${APS.toFixed(2)}`,
      DMG > 0 && APS > 0 && `每秒伤害：${DMG.toFixed(1)}`,
    ]);
  }

  /** Each step of rarity brings the affixes that the table names for it, or else a random one. */
  get affixDesc(): string {
    // The columns count from 1: rarity 3 reads `affix1` to `affix3`.
    const steps = Array.from({ length: this.rare }, (_, index) =>
      readAffixIds(this.kind?.config[`affix${index + 1}`], this.heroCareer),
    );
    // An id without a row is dropped here, and it brings no random line either, since its step was
    // not empty.
    const named = steps.flat().flatMap(id => Data.equip_random_affix.get(id) ?? []);
    const random = steps.filter(ids => ids.length === 0).map(() => RANDOM_AFFIX);
    return block('主要', [...named.map(row => this.lineOf(row)), ...random]);
  }

  private lineOf(row: EquipRandomAffixRow): string {
    return row.desc && `#c${lineColor(row.skill.length > 0)}·${calcDesc(row.desc, this.rangeOf(row))}#n`;
  }

  /**
   * For weapon damage on a two-handed piece with 1.5 attacks per second, `base_grow` 2 at level 10
   * gives 26.67, cut to 26; with `delta` 0.5 the upper end is 39. It is taken from the rounded
   * lower end, which is at least 1. Percentages skip the level and the rounding.
   */
  private rangeOf({ prop, base_grow, base_percent, delta }: EquipRandomAffixRow): [number, number] {
    const perHit = this.APS > 0 && prop.join() === WEAPON_DAMAGE ? 1 / this.APS : 1;
    const hands = this.isDoubleHand ? 2 : 1;
    if (base_grow > 0) {
      const lowest = Math.max(Math.floor(base_grow * this.level * perHit * hands), 1);
      return [lowest, Math.floor(lowest * (1 + delta))];
    }
    const lowest = base_percent * perHit * hands;
    return [lowest, lowest * (1 + delta)];
  }

  get setDesc(): string {
    return setBlock(this.eqSetId, EquipMgr.inst.curWear);
  }
}
