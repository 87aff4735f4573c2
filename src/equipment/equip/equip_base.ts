import { ObservableModel, observable } from '../../framework/model';
import { getCareerName } from '../../hero/role/career';
import { careersOf, type EquipKind, fitsCareer, kindOf } from './equip_tables';
import { EquipPos } from './positions';

/** As much of a piece's record as tells what it is. */
export interface EquipIdentity {
  readonly Id: number;
  readonly ConfigId: number;
  readonly Level: number;
  readonly Rare: number;
}

const SHIELD = 12;
const ORB = 14;

/** What a piece has from its kind, level and rarity alone, whether it exists or is only shown. */
export abstract class EquipBase extends ObservableModel {
  /** 0 or less: the server does not have it. */
  id = 0;
  @observable accessor confId = 0;
  @observable accessor level = 0;
  @observable accessor rare = 0;
  type = 0;
  /** 0: it belongs to no set. */
  eqSetId = 0;
  /** Damage per second and armour. */
  DMG = 0;
  AMR = 0;
  /** Damage increase, block chance, block ratio, attack speed increase and critical chance, as fractions. */
  DMI = 0;
  BLC = 0;
  BLK = 0;
  ASI = 0;
  CHC = 0;
  /** Attacks per second. */
  APS = 0;
  /** The positions that it fits. */
  allPos: readonly EquipPos[] = [];
  protected kind?: EquipKind;
  /** Of the hero for whom it is shown. */
  protected heroCareer = 0;

  protected identify({ Id, ConfigId, Level, Rare }: EquipIdentity, heroCareer: number): void {
    this.id = Id;
    this.heroCareer = heroCareer;
    this.kind = kindOf(ConfigId);
    if (this.kind) this.readKind(this.kind, Level);
    this.confId = ConfigId;
    this.level = Level;
    this.rare = Rare;
  }

  private readKind({ config, type }: EquipKind, level: number): void {
    this.type = config.type;
    this.eqSetId = config.set;
    this.DMG = config.dmg * level;
    this.AMR = config.amr * level;
    this.DMI = config.dmi;
    this.BLC = config.blc;
    this.BLK = config.blk;
    this.ASI = config.asi;
    this.CHC = config.chc;
    this.APS = config.aps;
    const mayHoldTwo = type.double.length === 0 || type.double.includes(this.heroCareer);
    this.allPos = mayHoldTwo ? type.pos : type.pos.filter(pos => pos !== EquipPos.OffHand);
  }

  get name(): string {
    return this.kind?.config.name ?? '';
  }

  get typeName(): string {
    return this.kind?.type.name ?? '';
  }

  get posName(): string {
    return this.kind?.type.posName ?? '';
  }

  /** The group of positions by which runes match pieces. */
  get posNumber(): number {
    return this.kind?.type.posNameNu ?? 0;
  }

  /** "" when everybody may use it. */
  get careerName(): string {
    return this.kind ? careersOf(this.kind).map(getCareerName).join(' ') : '';
  }

  /** Its picture on cards and in lists. */
  get url(): string {
    return this.kind ? `equip/${this.kind.config.res}` : '';
  }

  /** Its picture in the hero's hand. */
  get resUrl(): string {
    return this.url && `icon/${this.url}`;
  }

  /** Its story, the last block of its card. */
  get desc(): string {
    const story = this.kind?.config.desc;
    return story ? `\n[color=#ff6600]${story}[/color]\n` : '';
  }

  get isDoubleHand(): boolean {
    return (this.kind?.type.twohand ?? 0) > 0;
  }

  get isOrb(): boolean {
    return this.type === ORB;
  }

  get isShield(): boolean {
    return this.type === SHIELD;
  }

  isCareerFit(): boolean {
    return !this.kind || fitsCareer(this.kind, this.heroCareer);
  }

  /** Whether it fits at least one of them. */
  isPosesFit(positions: readonly number[]): boolean {
    return positions.some(pos => this.allPos.includes(pos));
  }
}
