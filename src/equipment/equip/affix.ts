import { Data } from '../../core/config/data';
import type { EquipRandomAffixRow, GemRandomAffixRow } from '../../core/config/rows';
import type { PropDict } from '../../hero/role/prop_dict';
import { type AffixRow, iconUrlOf, lineColor, skillNameOf, skillsOf, WEAPON_DAMAGE } from './affix_row';
import { calcDesc, inPercent } from './calc_desc';
import type { Equip } from './equip';

/** An affix as it travels. */
export interface AffixRecord {
  readonly ConfigId: number;
  readonly Float: number;
  readonly Idx: number;
  readonly RefineCnt: number;
  readonly UpgradeCnt: number;
}

/** What stands for the piece where an affix belongs to a gem or a rune. */
export interface AffixOptions {
  readonly level: number;
  readonly rare: number;
  readonly etype?: number;
  readonly specificAffix?: readonly number[];
  readonly isBookAffix?: boolean;
  readonly isGemAffix?: boolean;
}

/** A value and the most that a roll can make of it. */
interface Rolled {
  readonly value: number;
  readonly highest: number;
}

const NOTHING: Rolled = { value: 0, highest: 0 };
const DEFAULT_UPGRADE_STEP = 0.02;
const LOWEST_ROLL = 0.01;

/**
 * One line of a piece, a rune or a gem: a row of an affix table and a roll, worth a fixed value or a share.
 * There are many of them, so they announce nothing: screens watch their owner.
 */
export class Affix {
  static readonly calcDesc = calcDesc;

  confId = 0;
  /** The roll. */
  float = 0;
  readonly upgradeCnt: number;
  /** Its place among the affixes of its owner. */
  readonly idx: number;
  refineCnt: number;
  /** How much of its highest value the upgrades add. */
  readonly upgradeRatio: number;
  readonly level: number;
  readonly rare: number;
  readonly etype: number;
  minFloat = LOWEST_ROLL;
  maxfloat = 0;
  skillIds: readonly number[] = [];
  private readonly options: AffixOptions;
  /** One of the two is set. */
  private equipRow?: EquipRandomAffixRow;
  private gemRow?: GemRandomAffixRow;
  private fixed = NOTHING;
  private percent = NOTHING;
  /** The filled template, from the first time that it is read. */
  private text: string | null = null;

  /** The piece must already know its level, type, base values and own affixes. */
  constructor(
    record: AffixRecord,
    readonly eq: Equip | null,
    options: AffixOptions | null = null,
  ) {
    this.options = eq
      ? { level: eq.level, rare: eq.rare, etype: eq.type, specificAffix: eq.specificAffix }
      : (options ?? { level: 0, rare: 0 });
    this.level = this.options.level;
    this.rare = this.options.rare;
    this.etype = this.options.etype ?? 0;
    this.idx = record.Idx;
    this.refineCnt = record.RefineCnt;
    this.upgradeCnt = record.UpgradeCnt;
    this.upgradeRatio = upgradeRatioAt(record.UpgradeCnt);
    this.updateConfId(record.ConfigId, record.Float);
  }

  /** Becomes another affix, or the same with another roll. A rune brings its own bounds of the roll. */
  updateConfId(confId: number, float: number, minFloat = 0, maxFloat = 0): void {
    this.confId = confId;
    this.float = Math.max(0, float);
    if (this.options.isGemAffix) this.gemRow = Data.gem_random_affix.get(confId);
    else this.equipRow = Data.equip_random_affix.get(confId);
    this.minFloat = minFloat > 0 ? Number(minFloat.toFixed(2)) : LOWEST_ROLL;
    this.maxfloat = maxFloat > 0 ? Number(maxFloat.toFixed(2)) : (this.equipRow?.delta ?? 0);
    this.skillIds = skillsOf(this.row);
    this.fixed = this.percent = NOTHING;
    this.text = null;
    if (this.gemRow) this.valueAsGem(this.gemRow);
    else if (this.equipRow && this.options.isBookAffix) this.valueAsRune(this.equipRow, this.float);
    else if (this.equipRow) this.valueOnPiece(this.equipRow, this.float);
  }

  private valueAsGem({ base }: GemRandomAffixRow): void {
    const value = this.wholeIfForced(base * this.level);
    this.fixed = { value, highest: value };
  }

  private valueAsRune(
    { rune_base_grow: grow, rune_base_percent: share }: EquipRandomAffixRow,
    roll: number,
  ): void {
    if (grow > 0) this.fixed = { value: Math.round(grow * roll), highest: grow * this.maxfloat };
    if (share > 0) this.percent = { value: share * roll, highest: share * this.maxfloat };
  }

  private valueOnPiece({ base_grow: grow, base_percent: share }: EquipRandomAffixRow, roll: number): void {
    const { level, maxfloat, upgradeRatio } = this;
    const double = this.key && this.eq?.isDoubleHand ? 2 : 1;
    if (grow > 0) {
      const highest = grow * level * (1 + maxfloat) * double;
      this.fixed = { value: grow * level * (1 + roll) * double + highest * upgradeRatio, highest };
    }
    if (share > 0) {
      const highest = share * (1 + maxfloat) * double;
      this.percent = {
        value: this.wholeIfForced(share * (1 + roll) * double) + highest * upgradeRatio,
        highest,
      };
    }
  }

  private wholeIfForced(value: number): number {
    return this.forceInt ? Math.round(value) : value;
  }

  private get row(): AffixRow | undefined {
    return this.gemRow ?? this.equipRow;
  }

  private get forceInt(): boolean {
    return (this.row?.force_int ?? 0) > 0;
  }

  /** The property that it raises, as [key] or [key, sub-key]; empty where it only gives skills. */
  get prop(): readonly string[] {
    return this.row?.prop ?? [];
  }

  private get key(): string {
    return this.prop[0] ?? '';
  }

  get randomName(): string {
    return this.row?.title ?? '';
  }

  get name(): string {
    return this.randomName.replace('的', '').replace('之', '') || skillNameOf(this.row);
  }

  get url(): string {
    return iconUrlOf(this.row);
  }

  get group(): number {
    return this.equipRow?.group ?? 0;
  }

  /** Affixes with the same number exclude each other. */
  get mutexConfId(): number {
    return this.equipRow?.alias_grp || this.confId;
  }

  get canRefine(): boolean {
    return this.equipRow?.refine === 1;
  }

  get canSplitToBook(): boolean {
    return this.equipRow?.banSplit === 0;
  }

  /** Its kind of piece always has it. */
  get isSpecial(): boolean {
    return this.options.specificAffix?.includes(this.confId) ?? false;
  }

  /** Foreign to this type of piece: refining cannot bring it back. */
  get isEquipLimit(): boolean {
    const types = this.equipRow?.equip_type ?? [];
    return types.length > 0 && !types.includes(this.etype);
  }

  get numValMax(): number {
    return this.percent === NOTHING ? this.fixed.highest : 0;
  }

  get perValMax(): number {
    return this.percent.highest;
  }

  /** Its template prints the share times 100. */
  get isPerValMulti100(): boolean {
    return this.percent.value > 0 && (this.row?.desc.includes('100}%') ?? false);
  }

  /** What it adds to its piece's own damage per second, armour, block chance and block ratio. */
  get eqAdm(): number {
    return this.key === WEAPON_DAMAGE && this.eq?.APS ? this.fixed.value : 0;
  }

  get eqAmr(): number {
    return this.key === 'AMR' && this.eq?.AMR ? this.fixed.value : 0;
  }

  get eqBlc(): number {
    return this.key === 'BLC' && this.eq?.BLC ? this.percent.value : 0;
  }

  get eqBlk(): number {
    return this.key === 'BLK' && this.eq?.BLK ? this.percent.value : 0;
  }

  calculate(props: PropDict): void {
    if (this.key) props.addValue(this.key, this.prop[1] || null, this.fixed.value + this.percent.value);
  }

  /** Weapon damage is kept per second and shown per hit. */
  private get perHit(): number | null {
    return this.eq && this.eqAdm > 0 ? this.eqAdm / this.eq.APS : null;
  }

  get displayValue(): { val: number; isPercent: boolean; isPerValMulti100: boolean } {
    const { fixed, percent, perHit, isPerValMulti100 } = this;
    if (fixed.value <= 0) return { val: percent.value, isPercent: percent.value > 0, isPerValMulti100 };
    return {
      val: perHit === null ? fixed.value : Math.floor(perHit),
      isPercent: false,
      isPerValMulti100: false,
    };
  }

  /** The value that is shown and scored. */
  private get shown(): Rolled {
    return this.fixed.value > 0 ? this.fixed : this.percent;
  }

  /** Its line, in colour, and behind it how good the roll is. */
  get desc(): string {
    const template = this.row?.desc ?? '';
    const { value, highest } = this.shown;
    if (value <= 0 || !template) return template;
    const { isBookAffix, isGemAffix } = this.options;
    this.text ??= this.fill(template);
    const mark = this.refineCnt > 0 ? '↺' : this.isSpecial ? '·' : '';
    const line = `#c${isBookAffix ? 'ffffff' : lineColor(this.skillIds.length > 0)}${mark}${this.text}#n`;
    return isBookAffix || isGemAffix ? line : `${line} #c999999[${((value / highest) * 100).toFixed(0)}%]#n`;
  }

  private fill(template: string): string {
    const { shown } = this;
    if (shown === this.percent || this.gemRow) return calcDesc(template, shown.value, 1, this.forceInt);
    return calcDesc(template, Math.round(this.perHit ?? shown.value));
  }

  /** What each level of its gem adds. */
  get hint(): string {
    const base = this.gemRow?.base ?? 0;
    return this.forceInt ? `[每级+${base}]` : `[每级+${inPercent(base)}%]`;
  }

  get score(): number {
    const full = this.row?.score ?? 0;
    const { value, highest } = this.shown;
    return Math.round(value > 0 && highest > 0 ? (full * value) / highest : full);
  }

  packMsg(): AffixRecord {
    const { confId, float, idx, refineCnt, upgradeCnt } = this;
    return { ConfigId: confId, Float: float, Idx: idx, RefineCnt: refineCnt, UpgradeCnt: upgradeCnt };
  }
}

/** How much of an affix's highest value so many upgrades add, in whole hundredths. */
export function upgradeRatioAt(upgradeCnt: number): number {
  let sum = 0;
  for (let step = 1; step <= upgradeCnt; step++)
    sum += Data.equip_upgrade.get(step)?.value || DEFAULT_UPGRADE_STEP;
  return Math.floor(inPercent(sum)) / 100;
}
