import { rare2ColorStr } from '../../../core/misc/values';
import { RKey } from '../reward_kinds';

export interface RewardArgs {
  /** The server's record of the one piece, gem or rune that is given. */
  readonly data?: Uint8Array;
  /** The fourth field of a reward string. */
  readonly ext?: string;
}

/** A reward as it is written down. */
export interface RewardSource {
  readonly type: string;
  readonly id: string;
  readonly amount: number;
  readonly args: RewardArgs;
}

const basePriorities: Readonly<Record<string, number | undefined>> = {
  [RKey.K_AFF_BOOK]: 20_000_000,
  [RKey.K_EQUIP]: 10_000_000,
  [RKey.K_BUFF]: 10_000_000,
  [RKey.K_GEM]: 8_000_000,
  [RKey.K_ITEM]: 7_000_000,
  [RKey.K_RESOURCE]: 6_000_000,
};

/** The text in the colour of a rarity. */
export function inRareColor(rare: number, text: string): string {
  return `#c${rare2ColorStr(rare)}${text}#n`;
}

/** The numbers of an id such as "10701_5_3". */
export function idNumbers(id: string): number[] {
  return id.split('_').map(Number);
}

/** What a reward of one kind looks like and where it stands in a list. A handler throws for an id that it does not know. */
export class BaseHandler {
  /** Rewards with the same key can be summed. */
  key: string;
  /** Higher ones stand first. */
  priority: number;
  amount: number;
  isResource = false;
  isEquip = false;
  isGem = false;
  isItem = false;
  isSelectable = false;
  /** Left out of the server's lists and of tables. */
  hidden = false;
  canMerge = true;
  icon = '';
  iconColor = 0xffffff;
  rare = 1;
  /** With colour markup, as `desc`. */
  name = '';
  desc = '';

  constructor({ type, id, amount }: RewardSource) {
    this.key = `${type}#${id}`;
    this.priority = basePriorities[type] ?? 0;
    this.amount = amount;
  }

  /** How many the player holds now; -1 for kinds that are not counted. */
  get ownAmount(): number {
    return -1;
  }

  get detail(): string {
    return `${this.heading}\n${this.desc}`;
  }

  /** The first line of `detail`. */
  protected get heading(): string {
    return this.name;
  }

  getDescWithBonus(): string {
    return this.desc;
  }
}
