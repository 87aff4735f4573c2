// Which gems can be worn together, where a gem goes, and which gems are worth a red dot.
import type { Gem } from './gem';
import { gemType2Pos, type Place } from './gem_places';
import type { GemWear } from './gem_wear';
import { SlotMgr } from './slot_mgr';

/** Of each type only one legendary effect can be worn. */
function hasLegendaryRival(wear: GemWear, gem: Gem): boolean {
  const isRival = (worn: Gem) => worn.isLegendary && worn.getAffixId() !== gem.getAffixId();
  return gem.isLegendary && wear.getAllGems(gem.type).some(isRival);
}

/** The worn gem of the same type and effect. */
function twinOf(wear: GemWear, gem: Gem): Gem | undefined {
  return wear.getAllGems(gem.type).find(worn => worn.getAffixId() === gem.getAffixId());
}

/** The slot for a gem, or the reason why it has none. A position or an index of 0 leaves the choice open. */
export function choosePlace(wear: GemWear, gem: Gem, wish: Place): Place | string {
  if (hasLegendaryRival(wear, gem)) return '已镶嵌当前类型的传奇宝石，不能同时镶嵌其它传奇宝石';
  const twin = twinOf(wear, gem);
  if (twin && twin.level >= gem.level) return '当前已镶嵌同效果宝石';
  const { pos, idx } = twin ? { pos: twin.wearPos, idx: twin.wearIdx } : wish;
  const poses = gemType2Pos(gem.type);
  if (pos === 0) return poses.length > 0 ? firstFreePlace(wear, poses) : '当前不能镶嵌该类型宝石';
  if (!poses.includes(pos)) return '当前部位不能镶嵌该类型宝石';
  if (idx === 0) return firstFreePlace(wear, [pos]);
  return SlotMgr.inst.isSlotUnlock(pos, idx) ? { pos, idx } : '当前孔位未开启';
}

function firstFreePlace(wear: GemWear, poses: readonly number[]): Place | string {
  const pos = poses.find(pos => wear.getEmpySlotIdx(pos) > 0);
  return pos ? { pos, idx: wear.getEmpySlotIdx(pos) } : '没有可镶嵌的孔位';
}

/** The loose gems that could go into an empty slot; of those with the same effects only the best. */
export function worthWearing(wear: GemWear, loose: Iterable<Gem>, freePoses: ReadonlySet<number>): Set<Gem> {
  const best = new Map<string, Gem>();
  for (const gem of loose) {
    const effects = gem.sortedAffixs.map(affix => affix.confId).join();
    // What a gem without affixes will do is unknown, so it is like no other.
    const key = effects ? `${gem.type}:${effects}` : `#${gem.id}`;
    const rival = best.get(key);
    if (!rival || (gem.level - rival.level || gem.rare - rival.rare || rival.id - gem.id) > 0)
      best.set(key, gem);
  }
  const canGoIn = (gem: Gem) =>
    gem.poses.some(pos => freePoses.has(pos)) && !twinOf(wear, gem) && !hasLegendaryRival(wear, gem);
  return new Set([...best.values()].filter(canGoIn));
}
