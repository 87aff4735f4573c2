import { ColorMatrixFilter } from 'pixi.js';

let shared: ColorMatrixFilter | null = null;

/** The one filter that takes the colours out of whatever is greyed. Greying what is grey changes nothing. */
export function greyFilter(): ColorMatrixFilter {
  if (!shared) {
    shared = new ColorMatrixFilter({ resolution: 'inherit', antialias: 'inherit' });
    const grey = [0.299, 0.587, 0.114, 0, 0] as const;
    shared.matrix = [...grey, ...grey, ...grey, 0, 0, 0, 1, 0];
  }
  return shared;
}
