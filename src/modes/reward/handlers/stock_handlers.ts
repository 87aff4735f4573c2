// Rewards that the player holds in numbers: resources, bag items and cards.
import { Data } from '../../../core/config/data';
import { formatStr } from '../../../core/misc/values';
import { ResType, ResType2Info } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { BagMgr } from '../../../equipment/bag/bag_mgr';
import { Item } from '../../../equipment/bag/item';
import { RewardCenter } from '../reward_center';
import { BaseHandler, inRareColor, type RewardSource } from './base_handler';

export class ResHandler extends BaseHandler {
  override isResource = true;
  readonly kind: ResType;

  constructor(source: RewardSource) {
    super(source);
    const kind = Number(source.id) as ResType;
    // Also stops ids that are no numbers: `Number` turns them into NaN, which has no entry.
    if (!ResType2Info[kind]) throw new Error('no such resource');
    this.kind = kind;
    this.hidden = kind === ResType.T_LUCK;
    this.rare = ResourceMgr.resType2Rare(kind);
    this.icon = ResourceMgr.resType2Icon(kind);
    this.name = inRareColor(this.rare, ResourceMgr.resType2Name(kind));
    this.desc = ResourceMgr.resType2Desc(kind);
    // Ranks by rarity first and by kind within a rarity: gold, kind 1 of rarity 2, adds 20,001.
    this.priority += 10_000 * this.rare + kind;
  }

  /**
   * Asked anew on each access, so the value follows the player's holding.
   */
  override get ownAmount(): number {
    return ResourceMgr.inst.getResource(this.kind);
  }
}

export class ItemHandler extends BaseHandler {
  override isItem = true;
  readonly item: Item;

  constructor(source: RewardSource) {
    super(source);
    // Checked before the `Item` is built, so that an unknown id ends in a plain error.
    if (!Data.item_config.get(source.id)) throw new Error('no such item');
    const item = new Item(source.id);
    this.item = item;
    this.rare = item.rare;
    this.icon = item.url;
    this.name = inRareColor(item.rare, item.name);
    this.desc = item.desc;
    this.isSelectable = item.selectable;
    this.priority += item.rare;
  }

  override get ownAmount(): number {
    // An item without an entry in the bag counts as 0.
    return BagMgr.inst.getItem(this.item.id)?.amount ?? 0;
  }

  /** Some boxes are sure to give a certain reward after a number of uses: tells how far off that is. */
  override getDescWithBonus(): string {
    const uses = BagMgr.inst.getItemUseInfo(this.item.id);
    const table = uses?.getBonusRwdTbl();
    // Without use info, a positive `bonusCnt` and a table there is nothing to promise, and the
    // plain description stands.
    if (!uses || uses.bonusCnt <= 0 || !table) return this.desc;
    // The promise names the first reward of the table and ignores further ones.
    const [bonus] = RewardCenter.inst.rewardTbl2RewardItem(table);
    if (!bonus) return this.desc;
    // With a `bonusCnt` of 10, 3 uses leave 7. After 9 uses 1 is left, which is the very next use
    // and gets its own wording.
    const left = uses.bonusCnt - uses.useCnt;
    const promise =
      left === 1 ? formatStr('\n本次必出{0}', bonus.name) : formatStr('\n还有{0}次必出{1}', left, bonus.name);
    return this.desc + promise;
  }
}

const monthlyCard = { name: '月卡', desc: '持续时间内，每日赠送奖励，未领取可累积。' };
const privilegeCard = {
  name: '特权卡',
  desc: '持续时间获得特权，包括免广告、背包自动回收、关卡扫荡不限次数。',
};

/** One card; the amount that is written down is how many seconds it lasts. */
export class BuffHandler extends BaseHandler {
  override rare = 4;
  /**
   * Field initialisers run after `super(source)`, so this 1 replaces whatever amount the base
   * constructor has set. The constructor body then takes the seconds from the source itself.
   */
  override amount = 1;

  constructor(source: RewardSource) {
    super(source);
    const { id, amount: seconds } = source;
    // No id is refused here: whatever is not `vip` becomes the privilege card.
    const card = id === 'vip' ? monthlyCard : privilegeCard;
    // Cards of different lengths are different things.
    this.key += `#${seconds}`;
    this.icon = `icon/item/${id}`;
    // 7200 seconds read as 2.0 hours.
    this.name = `${card.name}(${(seconds / 3600).toFixed(1)}小时)`;
    this.desc = card.desc;
  }

  override get ownAmount(): number {
    // Cards are not looked up in the bag or among the resources, so the holding is a constant 0.
    return 0;
  }

  protected override get heading(): string {
    return `#co${this.name}#n`;
  }
}
