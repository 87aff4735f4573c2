import { callSafely, logError } from '../../framework/callbacks';
import type { KitObject } from '../../kit/object';
import type { UnlockFuncId } from './unlock_func_id';

/** What the main window shows in its page area. */
export interface HomePage extends KitObject {
  /** Runs once, before the page is placed. */
  init(): void;
  /** Runs each time the page's tab is chosen. */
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

/** By tab, from 0. Each area puts its page here in its `init`; a tab without a page cannot be chosen. */
export const homePageKinds: Partial<Record<number, HomePageKind>> = {};

/** Builds each page when it is first chosen, and shows the one that was chosen last. */
export class HomePages {
  /** The tab of the page in view, -1 before the first. */
  shownIndex = -1;
  private readonly pages = new Map<number, Promise<HomePage | null>>();
  private shown: HomePage | null = null;
  private request = 0;

  /** `place` disposes a page for which there is no place any more. */
  constructor(private readonly place: (page: HomePage) => void) {}

  /** False when the page cannot be had. Whoever has been overtaken by a newer choice gets true. */
  async show(index: number): Promise<boolean> {
    const request = ++this.request;
    const page = await this.getPage(index);
    if (request !== this.request) return true;
    if (!page) return false;
    if (this.shown) this.shown.hidden = true;
    page.hidden = false;
    this.shown = page;
    this.shownIndex = index;
    if (page.onFocus) callSafely(logError, page.onFocus, page);
    return true;
  }

  /** A page is built once, however often it is chosen meanwhile; after a failure the next choice tries again. */
  private async getPage(index: number): Promise<HomePage | null> {
    const building = this.pages.get(index) ?? this.build(index);
    this.pages.set(index, building);
    const page = await building;
    if (!page && this.pages.get(index) === building) this.pages.delete(index);
    return page;
  }

  private async build(index: number): Promise<HomePage | null> {
    try {
      const kind = homePageKinds[index];
      if (!kind || !(await kind.load())) return null;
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
