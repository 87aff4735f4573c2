import { ColorMatrixFilter } from 'pixi.js';

let shared: ColorMatrixFilter | null = null;

/** The one filter that takes the colours out of whatever is greyed. Greying what is grey changes nothing. */
export function greyFilter(): ColorMatrixFilter {
  if (!shared) {
    shared = new ColorMatrixFilter({ resolution: 'inherit', antialias: 'inherit' });
    // Blue counts most: by its true brightness a greyed gold button would be the lightest thing on the screen.
    const grey = [0.15, 0.25, 0.6, 0, 0] as const;
    shared.matrix = [...grey, ...grey, ...grey, 0, 0, 0, 1, 0];
  }
  return shared;
}
