import { EventDispatcher } from './events';
import { singleton } from './singleton';

/** A layer of the screen kit. */
export interface Layer {
  // biome-ignore lint/suspicious/noExplicitAny: the kit's objects, which this layer does not know
  addChild(child: any): any;
  // biome-ignore lint/suspicious/noExplicitAny: the kit's objects, which this layer does not know
  removeChild(child: any): void;
  /** Puts the window on top and calls its `requestFocus` exactly once. */
  // biome-ignore lint/suspicious/noExplicitAny: the kit's objects, which this layer does not know
  showWindow(window: any): void;
  /** Takes the window off through its `hide`. */
  // biome-ignore lint/suspicious/noExplicitAny: the kit's objects, which this layer does not know
  hideWindow(window: any): void;
  /** Has a parent exactly while a modal window is shown on this layer. */
  readonly modalLayer: { readonly parent: object | null; color: number; alpha: number };
}

/** The layers of the screen, from back to front. Dispatches "resize" after every fitting of the root. */
export class LayerHost extends EventDispatcher {
  @singleton static accessor inst: LayerHost;

  // Filled when the kit's root is made.
  /** Full-screen views; the kit's root. */
  main!: Layer & { setDesignSize(width: number, height: number): void };
  window!: Layer;
  /** Alerts, confirms and tips. */
  top!: Layer;
  /** The network mask. */
  mask!: Layer;

  /** The whole visible screen, in units of the root. */
  screenWidth = 0;
  screenHeight = 0;

  setDesignSize(width: number, height: number): void {
    this.main.setDesignSize(width, height);
  }
}

export enum FitKind {
  Exact,
  /** Leaves out what the device covers at the top. */
  ExactLessMargin,
}

interface Sized {
  readonly width: number;
  readonly height: number;
}

/** What the helper asks of a screen object. */
interface Fitted {
  readonly parent: Sized | null;
  readonly pivotX: number;
  readonly pivotY: number;
  readonly pivotIsAnchor: boolean;
  setSize(width: number, height: number): void;
  setPosition(x: number, y: number): void;
}

/** What the helper asks of the screen itself. */
interface HelpedScreen {
  on(event: 'resize', callback: () => void, owner?: object): void;
}

function topMargin(): number {
  const { support } = globalThis as { support?: { topMargin?: number } };
  return support?.topMargin ?? 0;
}

/** Gives the object the size of the visible screen, centred on its parent. */
function fitToScreen(object: Fitted, kind: FitKind): void {
  const { screenWidth, screenHeight } = LayerHost.inst;
  const margin = kind === FitKind.ExactLessMargin ? topMargin() : 0;
  const height = screenHeight - margin;
  const parent = object.parent ?? { width: screenWidth, height: screenHeight };
  const x = (parent.width - screenWidth) / 2;
  const y = (parent.height - screenHeight) / 2 + margin;
  object.setSize(screenWidth, height);
  if (object.pivotIsAnchor) object.setPosition(x + object.pivotX * screenWidth, y + object.pivotY * height);
  else object.setPosition(x, y);
}

/** Fits the backgrounds of one screen, also when the screen's size changes. */
export class ScreenHelper {
  private readonly fitted = new Map<Fitted, FitKind>();
  private readonly refit = () => this.fitted.forEach((kind, object) => void fitToScreen(object, kind));

  constructor(private readonly screen: HelpedScreen) {}

  fit(object: Fitted, kind = FitKind.Exact): void {
    this.fitted.set(object, kind);
    fitToScreen(object, kind);
    LayerHost.inst.addEventListener('resize', this.refit, this.screen);
    // A full-screen view gets its size only when it is placed.
    this.screen.on('resize', this.refit, this.screen);
  }

  destroy(): void {
    LayerHost.inst.removeEventListener('resize', this.refit, this.screen);
  }
}
