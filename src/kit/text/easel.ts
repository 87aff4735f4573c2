// A canvas costs more than the text on it, in time and in memory. So all texts and shapes are painted on the same
// one, each at the moment when the renderer takes its picture to the graphics card.
import { DOMAdapter, type ICanvas, type ICanvasRenderingContext2D, ImageSource } from 'pixi.js';

let easel: ICanvas | undefined;
/** Whose picture the easel holds. */
let shown: ImageSource | undefined;

/** Sizes are in pixels. `paint` runs again whenever the card has lost the picture, and has to paint the same. */
export function paintedSource(
  width: number,
  height: number,
  resolution: number,
  paint: (context: ICanvasRenderingContext2D) => void,
): ImageSource {
  // The resolution comes second, so that no fraction of a pixel comes of the division.
  const source = new ImageSource({ width, height });
  source.resolution = resolution;
  const picture = (): ICanvas => {
    easel ??= DOMAdapter.get().createCanvas();
    if (shown === source) return easel;
    shown = source;
    // Also wipes it.
    easel.width = width;
    easel.height = height;
    // Keeps the canvas in plain memory: one on the graphics card is made anew there for each size.
    paint(easel.getContext('2d', { willReadFrequently: true }) as ICanvasRenderingContext2D);
    return easel;
  };
  // A source that is destroyed clears its resource.
  Object.defineProperty(source, 'resource', { get: picture, set: () => {} });
  return source;
}
