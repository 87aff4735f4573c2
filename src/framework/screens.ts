import { Deferred } from './async';
import { callSafely, logError } from './callbacks';
import { singleton } from './singleton';
import { TipToaster } from './tips';

/** What every window and view offers. */
export interface Screen {
  name: string;
  readonly isConcernBackKey: boolean;
  readonly disposed: boolean;
  /** Windows only. */
  modal?: boolean;
  /** Windows only: a press outside sends "outside". */
  popup?: boolean;
  /** Out of sight for a while, though it stays open. */
  hidden?: boolean;
  isInit(): boolean;
  initUI(): void;
  isShow(): boolean;
  addToParent(parent?: object): void;
  removeFromParent(): void;
  // biome-ignore lint/suspicious/noExplicitAny: each screen is opened with values of its own
  open(...args: any[]): Promise<unknown>;
  // biome-ignore lint/suspicious/noExplicitAny: as above
  close(...args: any[]): Promise<unknown>;
  handleBackKey(): boolean;
  /** False keeps the closed screen for its next opening. */
  destroyWhileClose(): boolean;
  dispose(): void;
  on?(event: 'outside', callback: () => void, owner?: object): void;
}

/** A class of screens, with its address. */
export interface ScreenClass<S extends Screen = Screen> {
  readonly URL: string;
  readonly prototype: S;
}

/** One opening of an address, from the request until the screen is closed. */
class Opening {
  screen: Screen | null = null;
  /** Whether the screen's own `open` has ended. */
  opened = false;
  /** Ends when the screen's `open` has been called, or when there will be no screen. */
  readonly started = new Deferred();
  readonly closed = new Deferred();
  closing = false;

  constructor(readonly url: string) {}
}

/** Opens and closes the screens of the game, each known by its "ui://" address. */
export class ScreenManager {
  @singleton static accessor inst: ScreenManager;

  private readonly creators = new Map<string, () => Promise<Screen>>();
  /** At most one for an address, in the order of opening. */
  private readonly openings = new Map<string, Opening>();
  /** Closed screens that are opened again. */
  private readonly kept = new Map<string, Screen>();

  register(url: string, creator: () => Promise<Screen>): void {
    this.creators.set(url, creator);
  }

  /** All that can be opened. */
  get addresses(): string[] {
    return [...this.creators.keys()];
  }

  /**
   * Makes a new screen and hands the arguments to its `open`. Ends with the screen when that has ended, or when
   * the screen has been closed meanwhile. A screen that is open under this address is closed first.
   */
  open<S extends Screen>(cls: ScreenClass<S>, ...args: Parameters<S['open']>): Promise<S> {
    return this.start(cls, args, () => {}) as Promise<S>;
  }

  /** Opens a small window beside its anchor, the last argument; unless it is modal, a press outside closes it. */
  openPopup<S extends Screen>(cls: ScreenClass<S>, ...args: Parameters<S['open']>): Promise<S> {
    return this.start(cls, args, screen => {
      if (screen.modal) return;
      screen.popup = true;
      screen.on?.('outside', closeOutside, screen);
    }) as Promise<S>;
  }

  async close(url: string): Promise<void> {
    const opening = this.openings.get(url);
    if (!opening) return;
    if (!opening.started.settled) await opening.started.promise;
    if (!opening.screen) return;
    if (!opening.closing) void this.finish(opening, opening.screen);
    await opening.closed.promise;
  }

  async closeView(screen: Screen): Promise<void> {
    if (this.getView(screen.name) === screen) await this.close(screen.name);
  }

  async closeAllExcept(url: string): Promise<void> {
    const others = [...this.openings.keys()].filter(other => other !== url);
    await Promise.all(others.map(other => this.close(other)));
  }

  /** The screen of this address, from the moment it is made until its closing has ended. */
  getView<T extends Screen>(url: string): T | null {
    return (this.openings.get(url)?.screen as T | null | undefined) ?? null;
  }

  /** Whether the screen is being opened or closed. */
  isBusy(name: string): boolean {
    const opening = this.openings.get(name);
    return opening !== undefined && (!opening.opened || opening.closing);
  }

  isClosing(name: string): boolean {
    return this.openings.get(name)?.closing ?? false;
  }

  /** Asks the screen that lies on top, and no other. */
  handleBackKey(): boolean {
    if (TipToaster.inst.isAsking) return false;
    const shown = [...this.openings.values()].flatMap(({ screen }) =>
      screen?.isShow() && !screen.hidden ? screen : [],
    );
    const top = shown.filter(isWindow).at(-1) ?? shown.at(-1);
    return top?.isConcernBackKey ? top.handleBackKey() : false;
  }

  private start(cls: ScreenClass, args: unknown[], prepare: (screen: Screen) => void): Promise<Screen> {
    const opening = this.openWhenFree(cls, args, prepare);
    // Written once, also when nobody waits for the screen.
    opening.catch(logError);
    return opening;
  }

  private async openWhenFree(
    { URL: url, prototype }: ScreenClass,
    args: unknown[],
    prepare: (screen: Screen) => void,
  ): Promise<Screen> {
    const creator = this.creators.get(url);
    if (!creator)
      throw new Error(`No loaded area registers the screen ${prototype?.constructor.name} (${url})`);
    while (this.openings.has(url)) await this.close(url);
    const opening = new Opening(url);
    this.openings.set(url, opening);
    try {
      return await this.show(opening, creator, args, prepare);
    } catch (error) {
      this.openings.delete(url);
      if (opening.screen) callSafely(logError, opening.screen.dispose, opening.screen);
      opening.screen = null;
      throw error;
    } finally {
      opening.started.resolve();
    }
  }

  private async show(
    opening: Opening,
    creator: () => Promise<Screen>,
    args: unknown[],
    prepare: (screen: Screen) => void,
  ): Promise<Screen> {
    const screen = this.takeKept(opening.url) ?? (await creator());
    opening.screen = screen;
    screen.name = opening.url;
    if (!screen.isInit()) screen.initUI();
    prepare(screen);
    screen.addToParent();
    const opened = screen.open(...args).catch(error => {
      if (!opening.closing) throw error;
      // The screen has gone already: its opener gets it as any that is closed while it opens.
      logError(error);
    });
    opening.started.resolve();
    await Promise.race([opened, opening.closed.promise]);
    opening.opened = true;
    return screen;
  }

  private takeKept(url: string): Screen | undefined {
    const screen = this.kept.get(url);
    this.kept.delete(url);
    return screen;
  }

  private async finish(opening: Opening, screen: Screen): Promise<void> {
    // Marked first: the screen may ask to be closed again while it closes.
    opening.closing = true;
    let keep = !screen.destroyWhileClose();
    try {
      await screen.close();
      screen.removeFromParent();
    } catch (error) {
      logError(error);
      keep = false;
    }
    if (keep) this.kept.set(opening.url, screen);
    else callSafely(logError, screen.dispose, screen);
    this.openings.delete(opening.url);
    opening.closed.resolve();
  }
}

function isWindow(screen: Screen): boolean {
  return screen.modal !== undefined;
}

function closeOutside(this: Screen): void {
  void ScreenManager.inst.closeView(this);
}
