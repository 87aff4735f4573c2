import type { ResType } from '../../core/player/res_type';
import { Logger } from '../../framework/logger';
import type { BaseHandler, RewardArgs } from './handlers/base_handler';
import { newHandler } from './handlers/new_handler';
import { RKey } from './reward_kinds';

/** Something that is given, promised or asked as a price. The handler of its kind knows what it looks like. */
export class RewardItem {
  /** For whatever comes from the server or a table: null, and logged, when the client does not know it. */
  static read(type: string, id: string, amount: number, args?: RewardArgs): RewardItem | null {
    try {
      return new RewardItem(type, id, amount, args);
    } catch (error) {
      Logger.error(`[RewardItem] ${type}:${id} is left out:`, error);
      return null;
    }
  }

  static resource(kind: ResType, amount: number): RewardItem {
    return new RewardItem(RKey.K_RESOURCE, String(kind), amount);
  }

  readonly handler: BaseHandler;
  amount: number;
  /** Granted on top of the amount. */
  bonus = 0;
  /** What it was dismantled into as soon as it was won. */
  transItems: readonly RewardItem[] = [];
  /** Its place in the reward table that it was read from, counted from 1 with the entries that are not shown. */
  tableIndex = 0;

  constructor(
    readonly type: string,
    readonly id: string,
    /** As it is written down: for a card, how long it lasts. */
    private readonly written: number,
    readonly args: RewardArgs = {},
  ) {
    this.handler = newHandler({ type, id, amount: written, args });
    this.amount = this.handler.amount;
  }

  get key(): string {
    return this.handler.key;
  }

  get priority(): number {
    return this.handler.priority;
  }

  /** With colour markup. */
  get name(): string {
    return this.handler.name;
  }

  get rare(): number {
    return this.handler.rare;
  }

  /** How many the player holds now; -1 for kinds that are not counted. */
  get ownAmount(): number {
    return this.handler.ownAmount;
  }

  get hidden(): boolean {
    return this.handler.hidden;
  }

  get canMerge(): boolean {
    return this.handler.canMerge;
  }

  get selectable(): boolean {
    return this.handler.isSelectable;
  }

  get isResource(): boolean {
    return this.handler.isResource;
  }

  get isItem(): boolean {
    return this.handler.isItem;
  }

  get isEquip(): boolean {
    return this.handler.isEquip;
  }

  get isGem(): boolean {
    return this.handler.isGem;
  }

  isResourceOf(kind: ResType): boolean {
    return this.isResource && Number(this.id) === kind;
  }

  getIconUrl(): string {
    return this.handler.icon;
  }

  getName(): string {
    return this.name;
  }

  getDesc(): string {
    return this.handler.getDescWithBonus();
  }

  /** Name and description. */
  getDetail(): string {
    return this.handler.detail;
  }

  /** The sum of this and another one of its key. Both stay as they are: some lists are kept and shown again. */
  merge(other: RewardItem): RewardItem {
    const sum = new RewardItem(this.type, this.id, this.written, this.args);
    sum.amount = this.amount + other.amount;
    sum.bonus = this.bonus + other.bonus;
    sum.transItems = [...this.transItems, ...other.transItems];
    return sum;
  }
}
