import { CallbackList, callSafely, logError } from '../../framework/callbacks';
import { Logger } from '../../framework/logger';

type ChangeListener = (previous: number) => void;

/** Something that shows the page of a controller: a child's page values, a linked button or list. */
export interface PageFollower {
  pageChanged(controller: Controller): void;
}

/** A choice among pages; the item's children look different on each. */
export class Controller {
  /** Children that change with the page. They come before `linked`. */
  readonly children: PageFollower[] = [];
  /** Buttons and lists that show which page it is. */
  readonly linked: PageFollower[] = [];

  #index: number;
  #listeners: CallbackList | null = null;

  constructor(
    readonly name: string,
    readonly pageNames: readonly string[],
    start = 0,
  ) {
    this.#index = start;
  }

  get pageCount(): number {
    return this.pageNames.length;
  }

  /** -1: no page. */
  get selectedIndex(): number {
    return this.#index;
  }

  set selectedIndex(index: number) {
    let page = index;
    if (index >= this.pageCount) {
      page = this.pageCount - 1;
      Logger.warn(`Controller "${this.name}" has no page ${index}; it takes page ${page}`);
    }
    if (page === this.#index) return;
    const previous = this.#index;
    this.#index = page;
    for (const follower of [...this.children, ...this.linked]) follower.pageChanged(this);
    this.#emit(previous);
  }

  get selectedPage(): string {
    return this.pageNames[this.#index] ?? '';
  }

  set selectedPage(name: string) {
    const page = this.pageNames.indexOf(name);
    if (page < 0) Logger.warn(`Controller "${this.name}" has no page "${name}"`);
    else this.selectedIndex = page;
  }

  on(_event: 'change', fn: ChangeListener, owner?: object): void {
    this.#listeners ??= new CallbackList();
    this.#listeners.add(fn, owner);
  }

  off(_event: 'change', fn?: ChangeListener, owner?: object): void {
    for (const entry of this.#listeners?.entries ?? []) {
      if (fn && entry.callback !== fn) continue;
      if (owner && entry.owner !== owner) continue;
      this.#listeners?.remove(entry.callback, entry.owner);
    }
  }

  #emit(previous: number): void {
    const list = this.#listeners;
    for (const entry of list?.entries ?? []) {
      if (list?.isLive(entry)) callSafely(logError, entry.callback, entry.owner, previous);
    }
  }
}
