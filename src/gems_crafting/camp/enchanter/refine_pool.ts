/*
 * Works out the affix ids that refining may offer. Ids tied to the piece's kind come first, then
 * those from the whole table that canRoll admits, and one filter then sifts them all.
 */
import { Data } from '../../../core/config/data';
import type { EquipRandomAffixRow } from '../../../core/config/rows';
import type { Affix } from '../../../equipment/equip/affix';
import type { Equip } from '../../../equipment/equip/equip';
import { readAffixIds } from '../../../equipment/equip/equip_tables';

/** Whether any piece like this one can roll it. */
function canRoll(row: EquipRandomAffixRow, piece: Equip, career: number): boolean {
  if (row.class.length > 0 && !row.class.includes(career)) return false;
  if (row.equip_level > piece.level) return false;
  // The column goes by rarity: rarity 3 reads affix3. An empty or missing list admits every type,
  // a leading -1 admits none, and [1, 4] admits types 1 and 4.
  const types = row[`affix${piece.rare}`] ?? [];
  return types.length === 0 || (types[0] !== -1 && types.includes(piece.type));
}

/** The ids of what refining can make of an affix: itself, what is special to the piece's kind, then all others. */
export function refinePoolOf(affix: Affix, piece: Equip, career: number): number[] {
  const affixes = Data.equip_random_affix;
  const kind = Data.equip_config.get(piece.confId);
  // Rarity 3 gathers affix1, affix2 and affix3.
  const ofKind = Array.from({ length: piece.rare }, (_, tier) =>
    readAffixIds(kind?.[`affix${tier + 1}`], career),
  );
  const common = affixes.keys.filter(id => {
    const row = affixes.get(id);
    return row && canRoll(row, piece, career);
  });
  const taken = new Set(piece.affixs.map(({ confId }) => confId));
  // The affix's own group stays open, since its place is the one being refilled.
  const barred = new Set(piece.affixs.map(({ group }) => group).filter(group => group !== affix.group));
  const offered = [...new Set([...ofKind.flat(), ...common])].filter(id => {
    const row = affixes.get(id);
    return row?.refine === 1 && !taken.has(id) && !barred.has(row.group);
  });
  // Its own id was sifted out as taken, so it is put back in front here.
  return affix.canRefine ? [affix.confId, ...offered] : offered;
}
