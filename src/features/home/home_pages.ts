import { callSafely, logError } from '../../framework/callbacks';
import type { KitObject } from '../../kit/objects/object';
import type { UnlockFuncId } from './unlock_func_id';

/** What the page area of the main window can show: the first five as the pages of its controller. */
export enum Tab {
  Shop,
  Role,
  Home,
  Trainer,
  Camp,
  /** Takes the place of the home page while a battle runs. */
  Battle,
}

/** What the main window shows in its page area. Out of view a page is `hidden`, and goes on. */
export interface HomePage extends KitObject {
  /** Runs once, before the page is placed. */
  init(): void;
  /** Runs each time the page comes into view. */
  onFocus?(): unknown;
}

export interface HomePageKind {
  /** Brings everything that the page is built of; false when that fails. */
  load(): Promise<boolean>;
  create(): HomePage;
  /** The function that has to be open. */
  readonly func?: UnlockFuncId;
  /** What the tab's red dot tells of; asked once. */
  hintTypes?(): readonly number[];
}

/** Builds each page when it is first chosen, and shows the one that was chosen last. */
export class HomePages {
  /** The page in view, with its kind; nothing before the first. */
  shown: { readonly kind: Tab; readonly page: HomePage } | null = null;
  private readonly pages = new Map<Tab, Promise<HomePage | null>>();
  private request = 0;

  /** `place` disposes a page for which there is no place any more. */
  constructor(
    private readonly kinds: Readonly<Record<Tab, HomePageKind>>,
    private readonly place: (page: HomePage) => void,
  ) {}

  /** False when the page cannot be had. Whoever has been overtaken by a newer choice gets true. */
  async show(kind: Tab): Promise<boolean> {
    const request = ++this.request;
    const page = await this.getPage(kind);
    if (request !== this.request) return true;
    if (!page) return false;
    if (this.shown) this.shown.page.hidden = true;
    page.hidden = false;
    this.shown = { kind, page };
    // The home page comes into view only when no battle runs.
    if (kind === Tab.Home) this.drop(Tab.Battle);
    if (page.onFocus) callSafely(logError, page.onFocus, page);
    return true;
  }

  /** The next choice builds it anew. */
  drop(kind: Tab): void {
    void this.pages.get(kind)?.then(page => page?.dispose());
    this.pages.delete(kind);
  }

  /** A page is built once, however often it is chosen meanwhile; after a failure the next choice tries again. */
  private async getPage(kind: Tab): Promise<HomePage | null> {
    const building = this.pages.get(kind) ?? this.build(kind);
    this.pages.set(kind, building);
    const page = await building;
    if (!page && this.pages.get(kind) === building) this.pages.delete(kind);
    return page;
  }

  private async build(tab: Tab): Promise<HomePage | null> {
    try {
      const kind = this.kinds[tab];
      if (!(await kind.load())) return null;
      const page = kind.create();
      page.hidden = true;
      page.init();
      this.place(page);
      return page.disposed ? null : page;
    } catch (error) {
      logError(error);
      return null;
    }
  }
}
