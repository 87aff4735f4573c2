import type { Renderer } from 'pixi.js';
import type { KitObject } from '../objects/object';

/** A place on the page, in its own pixels. */
interface PageArea {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** Pixels for one unit of the object. */
  readonly scale: number;
}

export interface InputOptions {
  readonly value: string;
  readonly password: boolean;
  /** 0: no limit. */
  readonly maxLength: number;
  readonly align: string;
  readonly color: string;
  area(): PageArea;
  fontAt(scale: number): string;
  onInput(value: string): void;
  onEnd(): void;
}

/** Where the page shows an object that this renderer draws. */
export function areaOnPage(renderer: Renderer, object: KitObject): PageArea {
  const canvas = (renderer.canvas as HTMLCanvasElement).getBoundingClientRect();
  const zoom = canvas.width / renderer.screen.width;
  const start = object.node.toGlobal({ x: 0, y: 0 });
  const end = object.node.toGlobal({ x: object.width, y: object.height });
  const height = (end.y - start.y) * zoom;
  return {
    left: canvas.left + start.x * zoom,
    top: canvas.top + start.y * zoom,
    width: (end.x - start.x) * zoom,
    height,
    scale: height / object.height,
  };
}

const style =
  'position:fixed;box-sizing:border-box;margin:0;padding:0;border:0;outline:0;background:transparent;z-index:1';

/** Lets the player edit a text with the keyboard of the page, until Enter or a press elsewhere. Gives its end. */
export function editOnPage(options: InputOptions): () => void {
  const input = document.createElement('input');
  input.type = options.password ? 'password' : 'text';
  input.autocomplete = 'off';
  input.style.cssText = style;
  input.style.color = options.color;
  input.style.textAlign = options.align;
  input.value = options.value;
  if (options.maxLength > 0) input.maxLength = options.maxLength;

  const place = () => {
    const { scale, ...area } = options.area();
    for (const [side, length] of Object.entries(area)) input.style.setProperty(side, `${length}px`);
    input.style.font = options.fontAt(scale);
  };
  // The canvas takes its new size in the same event; the place is right afterwards.
  const placeLater = () => requestAnimationFrame(place);
  const pressed = (event: Event) => {
    if (event.target !== input) end();
  };
  const end = () => {
    if (!input.isConnected) return;
    window.removeEventListener('resize', placeLater);
    document.removeEventListener('pointerdown', pressed, true);
    input.onblur = null;
    input.remove();
    options.onEnd();
  };

  input.oninput = () => options.onInput(input.value);
  input.onblur = end;
  input.onkeydown = event => {
    event.stopPropagation();
    // Enter that only accepts a word of the input method is no end.
    if (event.key === 'Enter' && !event.isComposing) end();
  };
  window.addEventListener('resize', placeLater);
  document.addEventListener('pointerdown', pressed, true);
  place();
  document.body.append(input);
  input.focus();
  return end;
}
