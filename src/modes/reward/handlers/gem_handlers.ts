// Gems and runes: each of them is one of its own, so none are summed.
import { create, fromBinary } from '@bufbuild/protobuf';
import { Data } from '../../../core/config/data';
import { AffixBook, PreviewAffixBook } from '../../../gems_crafting/affbook/affix_book';
import { Gem } from '../../../gems_crafting/gem/gem';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import { AffixBookSchema } from '../../../messages/affbook_pb';
import { GemSchema } from '../../../messages/gem_pb';
import { BaseHandler, idNumbers, type RewardSource } from './base_handler';

/** The cell shows the best runes one rarity higher. */
export function runeCellRare(runeRare: number): number {
  // Only 5 is raised; a rune of rarity 4 stays at 4.
  return runeRare === 5 ? 6 : runeRare;
}

/**
 * Without a record the id is read: "1200_7" makes a gem of configuration 1200 with affix 7, and
 * "1200" one with no affix. With a record, neither the id nor the amount is used.
 */
function gemOf({ id, amount, args }: RewardSource): Gem {
  const [ConfigId, affixId] = idNumbers(id);
  const Affixs = affixId ? [{ ConfigId: affixId, Idx: 1 }] : [];
  const record = args.data
    ? fromBinary(GemSchema, args.data)
    : create(GemSchema, { ConfigId, Level: 1, OriginLevel: 1, Amount: amount, Affixs });
  if (!Data.gem_config.get(record.ConfigId)) throw new Error('no such gem');
  return Gem.from(record);
}

/** A gem that the server has made, or a new one of a configuration, which may name its affix. */
export class GemHandler extends BaseHandler {
  override isGem = true;
  override canMerge = false;
  readonly gem: Gem;

  constructor(source: RewardSource) {
    super(source);
    const gem = gemOf(source);
    this.gem = gem;
    this.icon = gem.url;
    this.name = gem.affixName;
    this.desc = gem.desc;
    this.rare = gem.rare;
    // Rarity outweighs the configuration, and the lower configuration stands first. On the base of
    // 8,000,000, rarity 3 and configuration 1200 give 11,998,800.
    this.priority += 1_000_000 * gem.rare + (1_000_000 - gem.configId);
  }

  override get ownAmount(): number {
    // Looked up at each reading, so it follows the player's holding; 0 for a gem that is not
    // there.
    return GemMgr.inst.getGem(this.gem.id)?.amount ?? 0;
  }

  protected override get heading(): string {
    return `${this.gem.name}·${this.name}`;
  }
}

function runeOf({ id, args }: RewardSource): AffixBook | PreviewAffixBook {
  const record = args.data && fromBinary(AffixBookSchema, args.data);
  // The record goes before the id, which otherwise reads as affix and rarity: "305_4" is affix 305
  // at rarity 4. An id without a rarity throws below.
  const [affixId, rare] = record ? [record.ConfigId, record.Rare] : idNumbers(id);
  if (!Data.equip_random_affix.get(affixId) || !rare) throw new Error('no such rune');
  return record ? new AffixBook(record) : new PreviewAffixBook(affixId, rare);
}

export class AffixBookHandler extends BaseHandler {
  override canMerge = false;
  readonly book: AffixBook | PreviewAffixBook;

  constructor(source: RewardSource) {
    super(source);
    const book = runeOf(source);
    this.book = book;
    this.icon = book.affix.url;
    this.iconColor = AffixBook.getIconColor(book.rare).toNumber();
    this.name = `${book.affix.name}·${book.posName}`;
    this.desc = book.desc;
    this.rare = runeCellRare(book.rare);
    // Reckoned with the rune's own rarity, not the raised one of the cell: rarity 5 adds 50,000,
    // though `rare` is 6.
    this.priority += 10_000 * book.rare;
  }

  protected override get heading(): string {
    return `#cy${this.name}#n`;
  }
}
