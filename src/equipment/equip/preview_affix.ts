/*
 * Describes an affix from its table row alone, before any roll exists. The constructor looks the
 * row up once, and an id without a row gives empty texts or 0 where the getters read it directly.
 * `getDesc` works out the lowest and highest value and leaves the wording to `calcDesc`.
 */
import { Data } from '../../core/config/data';
import type { EquipRandomAffixRow } from '../../core/config/rows';
import { iconUrlOf, lineColor, skillNameOf, skillsOf, WEAPON_DAMAGE } from './affix_row';
import { calcDesc } from './calc_desc';

/**
 * Applied once for each of `extra1` and `extra2` that lists the piece's type, so a type in both
 * gets 2.25.
 */
const FAVOURED = 1.5;

/** An affix that is not rolled yet: it tells the range that it can have on a piece. */
export class PreviewAffix {
  readonly skillIds: readonly number[];
  private readonly row?: EquipRandomAffixRow;

  constructor(readonly confId: number) {
    this.row = Data.equip_random_affix.get(confId);
    this.skillIds = skillsOf(this.row);
  }

  get randomName(): string {
    return this.row?.title ?? '';
  }

  get name(): string {
    return this.randomName || skillNameOf(this.row);
  }

  get url(): string {
    return iconUrlOf(this.row);
  }

  get group(): number {
    return this.row?.group ?? 0;
  }

  /** "" for an affix without a value. The rarity changes nothing. */
  getDesc(level: number, _rare: number, etype: number, aps = 0, twoHanded = false): string {
    const { row } = this;
    if (!row || (row.base_grow <= 0 && row.base_percent <= 0)) return '';
    const [key] = row.prop;
    const grows = row.base_grow > 0;
    let base = grows ? row.base_grow * level : row.base_percent;
    for (const types of [row.extra1, row.extra2]) if (types.includes(etype)) base *= FAVOURED;
    const hands = twoHanded && key ? 2 : 1;
    const hits = grows && key === WEAPON_DAMAGE && aps > 0 ? aps : 1;
    // With `base_grow` 2, level 10, one favoured match and `delta` 0.5 the range is 30 to 45. Two
    // hands double it to 60 to 90, and for weapon damage at 1.5 attacks per second it is divided
    // down to 40 to 60.
    const range = [base, base * (1 + row.delta)].map(value => (value * hands) / hits);
    return `#c${lineColor(this.skillIds.length > 0)}${calcDesc(row.desc, range)}#n`;
  }
}
