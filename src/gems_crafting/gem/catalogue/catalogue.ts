// Every gem that can exist, made from the tables.
import { Data } from '../../../core/config/data';
import { EquipPos } from '../../../equipment/equip/positions';
import { Gem } from '../gem';
import { gemType2Pos, gemTypeOf } from '../gem_places';

const PREVIEW_LEVEL = 20;

/** The first of these columns that the row has; each holds a number or a list of them. */
function numbersOf(row: object, ...columns: string[]): number[] {
  const cell: unknown = columns.map(column => Reflect.get(row, column)).find(value => value != null);
  return [cell].flat().filter(value => typeof value === 'number');
}

/** An affix that comes in several rarities is of no particular quality. */
function qualityOf(affixId: number): number {
  const rares = numbersOf(Data.gem_random_affix.get(affixId) ?? {}, 'gem_rare', 'rare', 'quality', 'color');
  return rares.length === 1 ? rares[0] : 0;
}

function previewsOf(affixId: number, isUsable: (type: number) => boolean): Gem[] {
  const row = Data.gem_random_affix.get(affixId) ?? {};
  const types = numbersOf(row, 'gem_type', 'type', 'group').filter(isUsable);
  const kindOf = (rare: number, type: number) =>
    Data.gem_config.keys.find(id => gemTypeOf(id) === type && Data.gem_config.get(id)?.rare === rare) ?? [];
  const Affixs = [{ ConfigId: affixId, Float: 1, Idx: 1 }];
  return numbersOf(row, 'gem_rare', 'rare')
    .flatMap(rare => types.flatMap(type => kindOf(rare, type)))
    .map(ConfigId => Gem.from({ ConfigId, Level: PREVIEW_LEVEL, Affixs }));
}

/** One preview for each affix, rarity and type, the best affixes first. Types that fit only a taken hand are left out. */
export function buildCatalogue(hasOffHand: boolean): Gem[] {
  const isUsable = (type: number) => gemType2Pos(type).some(pos => hasOffHand || pos !== EquipPos.OffHand);
  return [...Data.gem_random_affix.keys]
    .sort((a, b) => qualityOf(b) - qualityOf(a) || a - b)
    .flatMap(id => previewsOf(id, isUsable).sort((a, b) => a.rare - b.rare || a.type - b.type));
}
