import { Data } from '../../core/config/data';
import { observable } from '../../framework/model';
import type { AffixBook } from '../../gems_crafting/affbook/affix_book';
import { AffixBookMgr } from '../../gems_crafting/affbook/affix_book_mgr';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import type { PropDict } from '../../hero/role/prop_dict';
import { getMainAttr } from '../../hero/role/stats';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { Affix, type AffixRecord } from './affix';
import { baseBlock, block, setBlock } from './card_texts';
import { autoPosOf, type Comparison, compareWithWorn, EquipHint } from './comparison';
import { EquipBase, type EquipIdentity } from './equip_base';
import { EquipMgr } from './equip_mgr';
import { EquipScoreCalculator } from './equip_score_calculator';
import { readAffixIds } from './equip_tables';
import type { EquipWear } from './equip_wear';
import { EquipPos } from './positions';
import { LEGENDARY } from './rarities';

/** A piece as it travels; the server's message is one. */
export interface EquipRecord extends EquipIdentity {
  readonly WearPos?: number;
  readonly Affixs?: readonly AffixRecord[];
  readonly IsPublic?: boolean;
  readonly IsLocked?: boolean;
  readonly IsNew?: boolean;
  readonly LastRefineAffixs?: readonly AffixRecord[];
  readonly MagicCnt?: number;
  readonly MaxMagicCnt?: number;
  readonly AffBookIds?: readonly number[];
  readonly UpgradeCnt?: number;
}

const OWN_AFFIX_COLUMNS = ['affix1', 'affix2', 'affix3', 'affix4', 'affix5', 'affix'] as const;
const BASE_PROPS = ['AMR', 'DMI', 'BLC', 'BLK', 'ASI', 'CHC'] as const;

/** One piece of equipment with its rolls. The manager keeps one object for each id and fills it again and again. */
export class Equip extends EquipBase {
  static from(record: EquipRecord): Equip {
    const eq = new Equip();
    eq.updateWithProto(record);
    return eq;
  }

  @observable accessor wearPos = EquipPos.None;
  @observable accessor upgradeCnt = 0;
  @observable accessor isLock = false;
  /** The player has not looked at it yet. */
  @observable accessor isNew = false;
  /** Of all its affixes together. */
  @observable accessor refineCnt = 0;
  @observable accessor affbookCnt = 0;
  /** Rises after each comparison with what is worn. */
  @observable accessor hintSignal = 0;
  /** Rises after each crafting. */
  @observable accessor attrRefreshSig = 0;
  /** It lies in the depot. */
  isPublic = false;
  /** Re-rolls done and allowed. */
  magicCnt = 0;
  maxMagicCnt = 0;
  /** The runes set into it. */
  affBookIds: readonly number[] = [];
  /** The affixes that its kind always has. */
  specificAffix: readonly number[] = [];
  affixs: readonly Affix[] = [];
  /** Once an affix is refined, no other can be. */
  refinedAffix: Affix | null = null;
  /** What the last refining offers, until the player has chosen. */
  lastRefineAffixs: readonly Affix[] = [];
  /** How it stood against the worn pieces when it was last compared. */
  comparisons: readonly Comparison[] = [];
  /** It counts for the red dot that tells of better pieces in the bag. */
  hasUpHint = false;
  /** Set on the pieces of another player, whose runes are his own. */
  previewRole: { getAffBook(id: number): AffixBook | undefined } | null = null;
  /** A worn piece is asked for it by every piece in the bag. */
  private knownScore: number | null = null;

  updateWithProto(record: EquipRecord): void {
    this.identify(record, Leader.inst.career);
    this.specificAffix = OWN_AFFIX_COLUMNS.flatMap(column => readAffixIds(this.kind?.config[column]));
    const affixes = this.makeAffixes(record.Affixs ?? []);
    this.refinedAffix = affixes.findLast(affix => affix.refineCnt > 0) ?? null;
    this.affixs = affixes.sort((a, b) => a.idx - b.idx);
    this.lastRefineAffixs = this.makeAffixes(record.LastRefineAffixs ?? []);
    this.isPublic = record.IsPublic ?? false;
    this.magicCnt = record.MagicCnt ?? 0;
    this.maxMagicCnt = record.MaxMagicCnt ?? 0;
    this.affBookIds = record.AffBookIds ?? [];
    this.affbookCnt = this.affBookIds.length;
    this.onAffixChanged();
    this.wearPos = record.WearPos ?? EquipPos.None;
    this.isLock = record.IsLocked ?? false;
    this.isNew = record.IsNew ?? false;
    this.upgradeCnt = record.UpgradeCnt ?? 0;
  }

  /** Those that the table does not know are left out. */
  makeAffixes(records: readonly AffixRecord[]): Affix[] {
    const known = records.filter(record => Data.equip_random_affix.get(record.ConfigId));
    return known.map(record => new Affix(record, this));
  }

  get isWorn(): boolean {
    return this.wearPos > EquipPos.None;
  }

  isLegendaryEquip(): boolean {
    return this.rare >= LEGENDARY;
  }

  isLevelFit(): boolean {
    return Leader.inst.level >= this.level;
  }

  // What it gives the hero

  getEqDps(): number {
    return Math.round(this.DMG + this.sum('eqAdm'));
  }

  getEqAmr(): number {
    return this.AMR + this.sum('eqAmr');
  }

  getEqBlc(): number {
    return this.BLC + this.sum('eqBlc');
  }

  getEqBlk(): number {
    return this.BLK + this.sum('eqBlk');
  }

  private sum(member: 'refineCnt' | 'eqAdm' | 'eqAmr' | 'eqBlc' | 'eqBlk'): number {
    return this.affixs.reduce((sum, affix) => sum + affix[member], 0);
  }

  calculate(props: PropDict, career = Career.NONE): void {
    for (const key of BASE_PROPS) props.addValue(key, null, this[key]);
    if (this.wearPos === EquipPos.MainHand && this.APS > 0) props.setValue('APS', null, this.APS);
    if (this.DMG > 0) {
      const perHit = 0.5 * getMainAttr(career, props) + (this.APS > 0 ? this.getEqDps() / this.APS : 0);
      props.setValue(this.wearPos === EquipPos.OffHand ? 'ODM' : 'BDM', null, perHit);
    }
    for (const affix of this.affixs) affix.calculate(props);
  }

  getAffixSkIds(): number[] {
    return this.withRuneAffixes().flatMap(affix => affix.skillIds);
  }

  // Runes

  private withRuneAffixes(): Affix[] {
    const store = this.previewRole ?? AffixBookMgr.inst;
    return [...this.affixs, ...this.affBookIds.flatMap(id => store.getAffBook(id)?.affix ?? [])];
  }

  getMaxRefitBookCnt(): number {
    if (this.rare < 4) return 0;
    return this.rare < 6 ? 1 : 2;
  }

  checkRefitAffixBook(book: AffixBook): boolean {
    if (this.affBookIds.length >= this.getMaxRefitBookCnt()) return false;
    return this.withRuneAffixes().every(affix => affix.mutexConfId !== book.affix?.mutexConfId);
  }

  // Crafting; prices are reward strings

  get maxUpgradeCnt(): number {
    return Data.equip_upgrade.keys.length;
  }

  /** The affixes that an upgrade raises. */
  getUpgradeAffixs(): Affix[] {
    return this.affixs.filter(affix => affix.skillIds.length === 0);
  }

  /** A copy of what it is, with so many upgrades. */
  withUpgrades(upgradeCnt: number): Equip {
    const raised = this.getUpgradeAffixs();
    return Equip.from({
      Id: this.id,
      ConfigId: this.confId,
      Level: this.level,
      Rare: this.rare,
      Affixs: this.affixs.map(affix => ({
        ...affix.packMsg(),
        UpgradeCnt: raised.includes(affix) ? upgradeCnt : 0,
      })),
      AffBookIds: this.affBookIds,
      UpgradeCnt: upgradeCnt,
    });
  }

  /** Empty at the highest upgrade level. */
  getUpgradeNeeds(): string[] {
    return price(Data.equip_upgrade.get(this.upgradeCnt + 1)?.cost);
  }

  getRefineNeeds(): string[] {
    return price(Data.equip_rare.get(this.rare)?.refine_cost);
  }

  getMagicNeeds(): string[] {
    return price(Data.equip_rare.get(this.rare)?.magically_cost);
  }

  getHardedNeeds(): string[] {
    return price(Data.equip_rare.get(this.rare)?.harden_cost);
  }

  // Texts

  /** What its first two affixes put before its name. */
  get randomName(): string {
    const titles = this.affixs.slice(0, 2).map(affix => affix.randomName);
    return titles.length > 0 ? `${titles.join('之')}的` : '';
  }

  override get name(): string {
    const prefix = this.isLegendaryEquip() ? '' : this.randomName;
    return `${prefix}${this.kind?.config.name ?? ''}${this.upgradeCnt > 0 ? `+${this.upgradeCnt}` : ''}`;
  }

  get baseDesc(): string {
    return baseBlock(this);
  }

  get affixDesc(): string {
    const sorted = [...this.affixs].sort((a, b) => a.confId - b.confId);
    return block(
      '属性',
      sorted.map(affix => affix.desc),
    );
  }

  getSetDesc(wear: EquipWear | null = null): string {
    return setBlock(this.eqSetId, wear ?? EquipMgr.inst.curWear);
  }

  get setDesc(): string {
    return this.getSetDesc();
  }

  // Against what is worn

  get score(): number {
    this.knownScore ??= EquipScoreCalculator.calculateComprehensiveScore(this);
    return this.knownScore;
  }

  /** To be called when one of its affixes has been changed in place. */
  onAffixChanged(): void {
    this.knownScore = null;
    this.refineCnt = this.sum('refineCnt');
  }

  get cmpHints(): EquipHint[] {
    return this.comparisons.map(({ hint }) => hint);
  }

  /** Compares it anew. A piece that is worn or locked is not compared. */
  calcEqCmpHint(): EquipHint[] {
    const manager = EquipMgr.inst;
    this.comparisons = this.isLock || this.isWorn ? [] : compareWithWorn(this, manager.curWear);
    const { cmpHints } = this;
    this.setUpHint(manager.isInRoleBag(this) && cmpHints.includes(EquipHint.Leading));
    this.hintSignal++;
    return cmpHints;
  }

  /** Where it goes when the player just says "wear it". */
  getAutoPos(): EquipPos {
    return autoPosOf(this, EquipMgr.inst.curWear);
  }

  /** The player has it no more. */
  onDel(): void {
    this.setUpHint(false);
  }

  private setUpHint(counts: boolean): void {
    if (counts === this.hasUpHint) return;
    this.hasUpHint = counts;
    HintMgr.inst.modifyHint(HintType.HtEqUpHint, counts ? 1 : -1);
  }
}

function price(parts: readonly (readonly string[])[] = []): string[] {
  return parts.map(part => part.join(':'));
}
