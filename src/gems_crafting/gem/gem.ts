import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { Data } from '../../core/config/data';
import { formatStr, longToNumber } from '../../core/misc/values';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { Affix } from '../../equipment/equip/affix';
import { LEGENDARY } from '../../equipment/equip/rarities';
import { ObservableModel, observable } from '../../framework/model';
import type { PropDict } from '../../hero/role/prop_dict';
import type { Affix as AffixMsg } from '../../messages/common_pb';
import { type Gem as GemMsg, GemSchema } from '../../messages/gem_pb';
import { echoAt, type GemPrice, maxGemLevel, scrapValue, sumOf, upgradePrice } from './gem_levels';
import { fittingPoses, gemTypeOf } from './gem_places';

/** A skill that a worn gem gives the hero, at the gem's level. */
export interface GemSkill {
  readonly skId: number;
  readonly level: number;
}

/** The server may know kinds that this client's tables lack. */
export function isKnownGem(message: GemMsg): boolean {
  return Data.gem_config.get(message.ConfigId) !== undefined;
}

/** One gem: a loose one, one in a slot, or a preview that belongs to nobody and has the id 0. */
export class Gem extends ObservableModel {
  @observable accessor id = 0;
  configId = 0;
  type = 0;
  name = '';
  /** Of its picture. */
  url = '';
  @observable accessor rare = 0;
  /** The equipment positions that it fits. */
  poses: readonly number[] = [];
  amount = 0;
  @observable accessor level = 0;
  /** The level at which it was found. */
  originLevel = 0;
  @observable accessor lock = false;
  @observable accessor isNew = false;
  /** Whether it is the one to put into a free slot; the manager works it out for loose gems. */
  hintUp = false;
  /** Both 0 while it is loose. */
  @observable accessor wearPos = 0;
  wearIdx = 0;
  affixs: readonly Affix[] = [];

  static from(message: MessageInitShape<typeof GemSchema>): Gem {
    const gem = new Gem();
    gem.updateWithProto(create(GemSchema, message));
    return gem;
  }

  updateWithProto(message: GemMsg): void {
    const kind = Data.gem_config.get(message.ConfigId);
    this.configId = message.ConfigId;
    this.type = gemTypeOf(message.ConfigId);
    this.name = kind?.name ?? '';
    this.url = kind ? `gem/${kind.res}` : '';
    this.poses = fittingPoses(message.ConfigId);
    this.amount = message.Amount;
    this.originLevel = message.OriginLevel;
    this.affixs = message.Affixs.flatMap(affix => makeAffix(affix, message.Level, kind?.rare ?? 0) ?? []);
    // Last what is observed: whoever hears of it reads all the rest.
    this.rare = kind?.rare ?? 0;
    this.level = message.Level;
    this.id = longToNumber(message.Id);
    this.isNew = message.IsNew;
    this.lock = message.Lock;
  }

  /** The same gem at another level, for previews. */
  getProtoMsg(level: number, amount = 1): GemMsg {
    return create(GemSchema, {
      ConfigId: this.configId,
      Level: level,
      OriginLevel: this.originLevel,
      Amount: amount,
      Lock: this.lock,
      IsNew: this.isNew,
      Affixs: this.affixs.map(affix => affix.packMsg()),
    });
  }

  get isLegendary(): boolean {
    return this.rare >= LEGENDARY;
  }

  get isUpgraded(): boolean {
    return this.level > this.originLevel;
  }

  get echoVal(): number {
    return echoAt(this.level, this.rare);
  }

  isMaxLevel(): boolean {
    return this.level >= maxGemLevel();
  }

  get upgradePrice(): GemPrice {
    return upgradePrice(this.level, this.rare);
  }

  canUpgradeNow(): boolean {
    if (this.isMaxLevel()) return false;
    const { eng, elite } = this.upgradePrice;
    const owned = ResourceMgr.inst;
    return owned.getResource(ResType.T_GEM_ENG) >= eng && owned.getResource(ResType.T_GEM_ELITE) >= elite;
  }

  /** What dismantling gives: of an upgraded gem all that its upgrades have cost. */
  get disassembleReturn(): GemPrice {
    if (!this.isUpgraded) return scrapValue(this.level, this.rare);
    const steps = this.level - this.originLevel;
    return sumOf(Array.from({ length: steps }, (_, i) => upgradePrice(this.originLevel + i, this.rare)));
  }

  calculate(props: PropDict): void {
    for (const affix of this.affixs) affix.calculate(props);
  }

  /** Of its first affix; 0 without one. */
  getAffixId(): number {
    return this.affixs[0]?.confId ?? 0;
  }

  getAffixSkills(): GemSkill[] {
    return this.affixs.flatMap(affix => affix.skillIds.map(skId => ({ skId, level: this.level })));
  }

  /** By config id, as all texts list them. */
  get sortedAffixs(): Affix[] {
    return [...this.affixs].sort((a, b) => a.confId - b.confId);
  }

  get affixName(): string {
    return this.lines('randomName', '随机效果');
  }

  get fullName(): string {
    return `${this.name}·${this.affixName}`;
  }

  get desc(): string {
    return this.lines('desc', '宝石效果随机生成');
  }

  get affixDesc(): string {
    return this.desc;
  }

  get descWithEcho(): string {
    return `${formatStr('宝石增辉 +{0}', this.echoVal)}\n${this.desc}`;
  }

  /** What each further level adds. */
  get hint(): string {
    return this.lines('hint', '宝石成长');
  }

  private lines(text: 'randomName' | 'desc' | 'hint', withoutAffixes: string): string {
    if (this.affixs.length === 0) return withoutAffixes;
    return this.sortedAffixs.map(affix => affix[text]).join('\n');
  }
}

/** A gem may also carry an affix of equipment. */
function makeAffix(message: AffixMsg, level: number, rare: number): Affix | null {
  const isGemAffix = Data.gem_random_affix.get(message.ConfigId) !== undefined;
  if (!isGemAffix && !Data.equip_random_affix.get(message.ConfigId)) return null;
  return new Affix(message, null, { level, rare, etype: 0, isGemAffix });
}
