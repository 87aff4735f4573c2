import { type Canvas, createCanvas } from '@napi-rs/canvas';

/** The longest side of any picture: old phones take no more. */
export const MAX_SIDE = 2048;

/** Every picture of the game begins here. */
export function newCanvas(width: number, height: number): Canvas {
  if (Math.max(width, height) > MAX_SIDE) {
    throw new Error(`a picture of ${width} x ${height} is larger than ${MAX_SIDE} pixels`);
  }
  return createCanvas(width, height);
}
