/*
 * Keeps three things in step: whether a button is selected, the page of its own "button"
 * controller, and pages of its parent that it is linked to. Taps and code change the selection and
 * push it out to the controllers; page changes come back in through pageChanged. In push mode the
 * look shows only that a finger is down, while in check and radio mode it is the selection itself.
 */
import type { Finger, PressEvent } from '../input/press';
import type { Component } from '../objects/component';
import { Root } from '../objects/root';
import type { Line } from '../packages/line';
import type { Controller, PageFollower } from '../pages/controller';
import { Label } from './label';

interface Link {
  readonly controller: Controller;
  readonly page: number;
}

/** Page 1 of the controller "button" is the look of a pressed or selected button. */
const chosenPage = 1;

export class Button extends Label implements PageFollower {
  declare mode: 'push' | 'check' | 'radio';
  /** What a tap plays; nothing when empty. */
  declare sound: string;
  declare soundVolume: number;

  #selected = false;
  #look: Controller | null = null;
  /** The page that stood before the button was pressed. */
  #pageBefore: number | null = null;
  /** Pages of the parent that a tap selects. The first one also tells whether the button is selected. */
  #links: readonly Link[] = [];

  constructor() {
    super();
    this.solid = true;
  }

  get selected(): boolean {
    return this.#selected;
  }

  set selected(selected: boolean) {
    // Stopping at an equal value also ends the circle in which a page set here is reported back to
    // this button.
    if (this.disposed || selected === this.#selected) return;
    this.#mark(selected);
    // Deselecting turns the parent's page back only in check mode, and only while the button's own
    // page is still showing.
    const [first] = this.#links;
    if (selected) this.#selectPages();
    else if (this.mode === 'check' && first?.controller.selectedIndex === first?.page) this.#leavePage();
  }

  #mark(selected: boolean): void {
    // Stored before the page is set, so that pageChanged finds nothing left to do.
    this.#selected = selected;
    const page = selected ? chosenPage : 0;
    // While the button is held down its look stays pressed, and the new page is kept for the
    // release.
    if (this.#pageBefore !== null) this.#pageBefore = page;
    else if (this.#look) this.#look.selectedIndex = page;
  }

  #selectPages(): void {
    for (const { controller, page } of this.#links) controller.selectedIndex = page;
  }

  #leavePage(): void {
    const first = this.#links[0];
    if (first) first.controller.selectedIndex = 0;
  }

  pageChanged(controller: Controller): void {
    if (controller === this.#look) {
      // Goes through the setter, so that the linked pages of the parent follow the look.
      if (this.mode !== 'push') this.selected = controller.selectedIndex === chosenPage;
      return;
    }
    // Only marks the button: the parent's page has already turned, and selecting pages again could
    // move the other links.
    const selected = controller.selectedIndex === this.#links[0]?.page;
    if (selected !== this.#selected) this.#mark(selected);
  }

  override respond(event: PressEvent, press: Finger): void {
    super.respond(event, press);
    if (event === 'touchBegin') this.#pressIn();
    else if (event === 'touchEnd') this.#springBack();
    else if (event === 'click') this.#clicked(press);
  }

  override dropPress(): void {
    this.#springBack();
  }

  #pressIn(): void {
    // A second press while one is held must not store the pressed page as the one to return to, or
    // the button would stay down.
    if (this.mode !== 'push' || !this.#look || this.#pageBefore !== null) return;
    this.#pageBefore = this.#look.selectedIndex;
    this.#look.selectedIndex = chosenPage;
  }

  #springBack(): void {
    if (this.#pageBefore === null || !this.#look) return;
    this.#look.selectedIndex = this.#pageBefore;
    this.#pageBefore = null;
  }

  #clicked(press: Finger): void {
    // The flag on the press keeps it from sounding twice when more than one button gets the click.
    // Presses with a negative id are silent.
    if (press.id >= 0 && !press.heard && this.sound) {
      press.heard = true;
      Root.inst.playSoundAsync(this.sound, this.soundVolume);
    }
    if (this.mode === 'check') {
      this.selected = !this.#selected;
      return;
    }
    if (this.mode === 'radio') this.selected = true;
    // Also when it is selected already: a tab may have other pages to put back.
    this.#selectPages();
  }

  override findParts(): void {
    super.findParts();
    this.#look = this.controller('button');
    this.#look?.linked.push(this);
    this.#readLook();
  }

  /** Outside push mode, being selected and showing the chosen page are the same. */
  #readLook(): void {
    if (this.mode !== 'push' && this.#look) this.#selected = this.#look.selectedIndex === chosenPage;
  }

  override setup(line: Line): void {
    if (line.mode) this.mode = line.mode;
    if (line.sound !== undefined) this.sound = line.sound;
    super.setup(line);
    // The mode decides whether the look means selection, so a newly set mode calls for another
    // reading.
    if (line.mode) this.#readLook();
  }

  override join(parent: Component, line: Line): void {
    super.join(parent, line);
    if (!line.link) return;
    // Links to controllers that the parent lacks are dropped. Of a link's pages the first counts,
    // or 0 if there is none.
    this.#links = line.link.flatMap(({ controller: name, pages: [page = 0] }) => {
      const controller = parent.controller(name);
      return controller ? { controller, page } : [];
    });
    const first = this.#links[0];
    if (!first) return;
    first.controller.linked.push(this);
    // Takes over the parent's present page: a button linked to page 2 starts selected if the
    // parent shows page 2.
    this.pageChanged(first.controller);
  }
}

// The defaults sit on the prototype, and the fields are only declared in the class so that no own
// undefined value hides them.
Object.assign(Button.prototype, { mode: 'push', sound: 'click', soundVolume: 1 });
