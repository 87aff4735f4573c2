// What players call the rarities.

export const EPIC = 4;
/** The lowest rarity that counts as legendary. */
export const LEGENDARY = 5;

const names = ['', '普通', '魔法', '稀有', '史诗', '传奇'];

/** "" for a rarity without a word. */
export function getEquipRareName(rare: number): string {
  return names[rare] ?? '';
}

export const getServitorRareName = getEquipRareName;

export function getRuneRareName(rare: number): string {
  const name = getEquipRareName(rare);
  return name && `${name}符文`;
}
