// What previews promise: something of a rarity, which is the reward's id.
import { getEquipRareName, getRuneRareName, getServitorRareName } from '../../../equipment/equip/rarities';
import { AffixBook } from '../../../gems_crafting/affbook/affix_book';
import { randomGemLv2Icon } from '../../../gems_crafting/gem/random_gem_icons';
import { BaseHandler, inRareColor, type RewardSource } from './base_handler';
import { runeCellRare } from './gem_handlers';

export class RandomEquipHandler extends BaseHandler {
  override isEquip = true;
  override icon = 'icon/item/eq0001';

  constructor(source: RewardSource) {
    super(source);
    // The id is a rarity in text form: `randomEquip:4:1` passes 4.
    describeRandom(this, Number(source.id), '装备');
  }
}

export class RandomGemHandler extends BaseHandler {
  override isGem = true;

  constructor(source: RewardSource) {
    super(source);
    describeRandom(this, Number(source.id), '宝石');
    // Has to come after `describeRandom`, which sets the `rare` that picks the icon.
    this.icon = randomGemLv2Icon[this.rare] ?? '';
  }
}

/**
 * Fills the handler in place. The name comes before the description, which quotes it with its
 * colour, and each step of rarity adds 10,000 to the priority, so rarity 4 adds 40,000.
 */
function describeRandom(handler: BaseHandler, rare: number, noun: string): void {
  handler.rare = rare;
  handler.name = inRareColor(rare, getEquipRareName(rare) + noun);
  handler.desc = `1个随机的${handler.name}`;
  handler.priority += 10_000 * rare;
}

export class RandomAffixBookHandler extends BaseHandler {
  override canMerge = false;
  override icon = 'icon/rune/r1';

  constructor(source: RewardSource) {
    super(source);
    const runeRare = Number(source.id);
    // Two rarities are in play: id 5 becomes cell rarity 6, which sets the colours and the
    // priority, while the wording of the name is still looked up with 5.
    this.rare = runeCellRare(runeRare);
    this.iconColor = AffixBook.getIconColor(this.rare).toNumber();
    this.name = inRareColor(this.rare, getRuneRareName(runeRare));
    this.desc = `1个随机${this.name}基础符文`;
    this.priority += 10_000 * this.rare;
  }
}

/**
 * Servitor rarities that their cells show as another one: 5 as 6, and 6 as 9. The rest are used
 * unchanged.
 */
const servitorCellRares: Readonly<Record<number, number | undefined>> = { 5: 6, 6: 9 };

export class RandomServitorHandler extends BaseHandler {
  override icon = 'icon/item/sv0001';
  override desc = '随机1个使魔';

  constructor(source: RewardSource) {
    super(source);
    const rare = Number(source.id);
    this.rare = servitorCellRares[rare] ?? rare;
    this.name = `${getServitorRareName(rare)}使魔`;
    // Counts the rarity from the id, not that of the cell: id 6 adds 60,000 although `rare` is 9.
    this.priority += 10_000 * rare;
  }

  protected override get heading(): string {
    return `#cy${this.name}#n`;
  }
}
