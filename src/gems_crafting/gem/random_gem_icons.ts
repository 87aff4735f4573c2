/** How a reward looks that becomes some gem of this rarity. */
export const randomGemLv2Icon: Readonly<Record<number, string | undefined>> = Object.fromEntries(
  Array.from({ length: 10 }, (_, i) => [i + 1, `icon/item/ge100${i + 1}`]),
);
