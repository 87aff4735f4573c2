import { Data } from '../../core/config/data';
import { MAX_AFFIX_BOOK_RARE, MIN_LIMIT_AFFIX_CONF_ID } from '../../core/define';
import { Affix } from '../../equipment/equip/affix';
import { PreviewAffix } from '../../equipment/equip/preview_affix';
import { Color } from '../../framework/geometry';
import { ObservableModel, observable } from '../../framework/model';
import type { AffixBook as AffixBookMsg } from '../../messages/affbook_pb';

const SPECIAL = '[color=#ffcc00]- 特效符文 -[/color]';
const BASIC = '[color=#999999]- 基础符文 -[/color]';
const NOT_REFINED = '[color=#999999]镶嵌效果[/color]\n待重铸';
const PREVIEW_LEVEL = 100;

const iconColors: Readonly<Record<number, string | undefined>> = {
  1: 'ffffff',
  2: '0066ff',
  3: 'ff33ff',
  4: 'ff9900',
};

function under(heading: string, text: string): string {
  return text && `${heading}\n${text}\n`;
}

/** The book's affix; with a change, what a refine would make of it. */
function makeAffix(book: AffixBookMsg, change: Partial<AffixBookMsg> = {}): Affix {
  const { ConfigId, Float, Level, Rare, EqType } = { ...book, ...change };
  const options = { level: Level, rare: Rare, etype: EqType, isBookAffix: true };
  return new Affix({ ConfigId, Float, Idx: 0, RefineCnt: 0, UpgradeCnt: 0 }, null, options);
}

/** A rune: one affix, made for one type of equipment, that can be set into a piece. */
export class AffixBook extends ObservableModel {
  static getIconColor(rare: number): Color {
    return Color.fromHex(iconColors[rare] ?? 'e33c64');
  }

  readonly id: number;
  affix: Affix;
  /** The type of equipment that it is made for. */
  etype = 0;
  curConfId = 0;
  rare = 0;
  /** The piece that it is set into, 0 while it is free. */
  eqId = 0;
  /** What a refine of its value, and one of its type, offers until the player takes or drops it. */
  refineAffix1: Affix | null = null;
  refineAffix2: Affix | null = null;
  @observable accessor isNew = false;
  @observable accessor isLock = false;
  /** Rises whenever the server has told of it. */
  @observable accessor refreshSig = 0;

  constructor(message: AffixBookMsg) {
    super();
    this.id = message.Id;
    this.affix = makeAffix(message);
    this.update(message);
  }

  update(message: AffixBookMsg): void {
    const { ConfigId, Float, MinFloat, MaxFloat, LastFloat, LastConfId, LastEqType } = message;
    this.affix = makeAffix(message);
    this.affix.updateConfId(ConfigId, Float, MinFloat, MaxFloat);
    this.curConfId = ConfigId;
    this.etype = message.EqType;
    this.rare = message.Rare;
    this.eqId = message.EqId;
    this.refineAffix1 = LastFloat > 0 ? makeAffix(message, { Float: LastFloat }) : null;
    const hasNewType = LastConfId > 0 && LastEqType > 0;
    this.refineAffix2 = hasNewType ? makeAffix(message, { ConfigId: LastConfId, EqType: LastEqType }) : null;
    this.isNew = message.IsNew;
    this.isLock = message.IsLock;
    this.refreshSig++;
  }

  /** A special rune: only a few of them can be worn at a time. */
  get isLimit(): boolean {
    return this.curConfId > MIN_LIMIT_AFFIX_CONF_ID;
  }

  /** The only career that can wear it; 0 for all. */
  get career(): number {
    return Data.equip_type.get(this.etype)?.clast[0] ?? 0;
  }

  /** The group of positions by which runes and pieces are matched. */
  get posNumber(): number {
    return Data.equip_type.get(this.etype)?.posNameNu ?? 0;
  }

  get posName(): string {
    return Data.equip_type.get(this.etype)?.posName ?? '';
  }

  get lastPosName(): string {
    return Data.equip_type.get(this.refineAffix2?.etype ?? 0)?.posName ?? '';
  }

  isPosesFit(poses: readonly number[]): boolean {
    return Data.equip_type.get(this.etype)?.pos.some(pos => poses.includes(pos)) ?? false;
  }

  isMaxRare(): boolean {
    return this.rare >= MAX_AFFIX_BOOK_RARE;
  }

  get desc(): string {
    return under(this.heading, this.affix.desc);
  }

  get refineDesc1(): string {
    return this.refineAffix1 ? under(this.heading, this.refineAffix1.desc) : NOT_REFINED;
  }

  get refineDesc2(): string {
    return this.refineAffix2 ? under(BASIC, this.refineAffix2.desc) : NOT_REFINED;
  }

  private get heading(): string {
    return this.isLimit ? SPECIAL : BASIC;
  }

  /** As reward strings. */
  getRefineNeeds(): string[] {
    return Data.rune_refine.get(this.rare)?.refine.map(cost => cost.join(':')) ?? [];
  }
}

/** A rune that a reward promises: its affix is known, its value and its type of equipment are not. */
export class PreviewAffixBook {
  readonly eqId = 0;
  readonly isLock = false;
  readonly career = 0;
  readonly posName = '随机';
  readonly affix: PreviewAffix;

  constructor(
    confId: number,
    readonly rare: number,
  ) {
    this.affix = new PreviewAffix(confId);
  }

  get desc(): string {
    return under('[color=#999999]- 符文效果 -[/color]', this.affix.getDesc(PREVIEW_LEVEL, this.rare, 0));
  }
}
