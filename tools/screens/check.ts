// Finds what is wrong with a package source, before the game or its player does.
import type { Child, ChildSource, Item, PackSource, Step } from '../../src/kit/packages/format';
import { formProblems } from './schema';
import { canShow, findItem, hasPicture, hasStyle, isPlaced, source } from './sources';

/**
 * Reports are nested: a caller wraps the one it was given and adds a prefix, so a complaint
 * gathers its path from the inside outwards, as in `on "more=1": icon: nothing at ...`.
 */
type Report = (complaint: string) => void;

/**
 * What `is` may say in a child that places no item. `kindSizes` in draft.ts has the same eight as
 * keys, so a new kind belongs in both.
 */
const kinds = ['text', 'rich text', 'loader', 'list', 'graph', 'movie clip', 'image', 'group'];

/**
 * A count of 3 becomes '0', '1', '2', so counted and named pages are both compared as texts.
 */
const pageNames = (pages: number | string[]) =>
  Array.isArray(pages) ? pages : Array.from({ length: pages }, (_, index) => String(index));

/**
 * A page may be given by its name or by its index: with the pages "up" and "down" both "down" and
 * "1" are found, while "2" is not. A name that is not in the list becomes NaN, which is less than
 * nothing, so it fails the second test as well.
 */
const hasPage = (item: Item, controller: string, page: string) => {
  // A controller that the item lacks counts as one with 0 pages, so no index from 0 up is found in
  // it.
  const pages = pageNames(item.controllers?.[controller] ?? 0);
  return pages.includes(page) || Number(page) < pages.length;
};

/** "page=0,2 more=1" names controllers and pages that the item has. */
function checkCondition(item: Item, key: string, condition: string, report: Report): void {
  for (const term of condition.split(' ')) {
    const [controller, pages = ''] = term.split('=');
    // An unknown controller is told once; its pages are passed over, since each of them would only
    // repeat the same fault.
    if (!item.controllers?.[controller]) report(`${key}: no controller "${controller}"`);
    else {
      for (const page of pages.split(',')) {
        if (!hasPage(item, controller, page)) report(`${key}: no page "${page}" of "${controller}"`);
      }
    }
  }
}

function checkItemNamed(key: string, address: string, report: Report): void {
  if (!findItem(address)) report(`${key}: no item "${address}"`);
}

/** What a line of a child, of a page or of a fixed cell may name. */
function checkLook(pack: PackSource, item: Item, look: Partial<Child>, report: Report): void {
  const { icon, style, title } = look;
  if (icon?.startsWith('ui://') && !canShow(icon)) report(`icon: nothing at "${icon}"`);
  if (style !== undefined && !hasStyle(pack, style)) report(`style: no style "${style}"`);
  if (title?.startsWith('ui://')) report('title: wants a text');
  // The values under a condition are again part of a child, so the same function checks them, with
  // the condition as prefix. The condition itself is about the controllers of the item that holds
  // the child.
  for (const [condition, values] of Object.entries(look.on ?? {})) {
    checkCondition(item, 'on', condition, report);
    checkLook(pack, item, values, complaint => report(`on "${condition}": ${complaint}`));
  }
}

function checkPlaced(child: Child, report: Report): void {
  const placed = findItem(child.is);
  if (!placed) report(`is: no item "${child.is}"`);
  // These pages belong to the placed item's own controllers, unlike `show` and `on`, which ask
  // those of the item around it. If the placed item is missing, that one complaint is enough and
  // its pages are not checked.
  for (const [controller, page] of Object.entries(child.pages ?? {})) {
    if (placed && !hasPage(placed, controller, String(page))) {
      report(`pages: "${child.is}" has no page ${page} of "${controller}"`);
    }
  }
}

function checkRelations(item: Item, child: Child, report: Report): void {
  // Relations are parted by spaces, each with letters and perhaps a target: "wh r:list" gives "wh"
  // without a target and "r" with the child "list". Without a target there is no child to look
  // for.
  for (const relation of child.rel?.split(' ') ?? []) {
    const [letters, target] = relation.split(':');
    if (!/^[whlcrtmb]+$/.test(letters)) report(`rel: cannot read "${relation}"`);
    if (target !== undefined && !named(item, target)) report(`rel: no child "${target}"`);
  }
}

/**
 * The functions above may call this although it is declared after them, because they run only once
 * the module has been loaded.
 */
const named = (item: Item, name: string) => item.children.find(child => child.name === name);

function checkChild(pack: PackSource, item: Item, child: ChildSource, report: Report): void {
  if (isPlaced(child)) checkPlaced(child, report);
  else if (!kinds.includes(child.is)) report(`is: no kind "${child.is}"`);
  checkLook(pack, item, child, report);
  checkRelations(item, child, report);
  // `withRarityColors` in rarity.ts turns a rarity into conditions `rare=0`, `rare=1` and so on,
  // one for each page of the item's controller `rare`. Without that controller, or with no page in
  // it, no colour would follow the rarity.
  if (child.rarity) checkCondition(item, 'rarity', 'rare=0', report);
  if (child.show) checkCondition(item, 'show', child.show, report);
  // The link of a list is the bare name of a controller; that of other children is a condition
  // with controller and page. Hence the two separate checks.
  if (child.link && child.is !== 'list') checkCondition(item, 'link', child.link, report);
  if (child.link && child.is === 'list' && !item.controllers?.[child.link]) {
    report(`link: no controller "${child.link}"`);
  }
  if (child.cells) checkItemNamed('cells', child.cells, report);
  if (child.drop) checkItemNamed('drop', child.drop, report);
  for (const member of child.members ?? []) {
    if (!named(item, member)) report(`members: no child "${member}"`);
  }
  // Cells are counted from 1 in complaints, as unnamed children and steps are.
  child.fixed?.forEach((cell, index) => {
    const cellReport: Report = complaint => report(`fixed #${index + 1}: ${complaint}`);
    // A cell's own `is` goes before the `cells` of its list. The `at` of [0, 0] below only
    // completes the type, as `checkPlaced` reads nothing but `is` and `pages`.
    const address = cell.is ?? child.cells;
    if (!address) cellReport('neither "is" nor "cells" names its item');
    else checkPlaced({ at: [0, 0], ...cell, is: address }, cellReport);
    checkLook(pack, item, cell, cellReport);
    // The condition of a cell asks the controllers of the item that holds the list, not those of
    // the cell's item.
    if (cell.show) checkCondition(item, 'show', cell.show, cellReport);
  });
}

function checkStep(item: Item, step: Step, report: Report): void {
  if (step.of !== undefined && !named(item, step.of)) report(`of: no child "${step.of}"`);
  if (step.icon?.startsWith('ui://') && !canShow(step.icon)) report(`icon: nothing at "${step.icon}"`);
  if (step.play) {
    // "door.open" means the transition "open" of the item that the child "door" places. Without a
    // dot there is only a child, which is enough by itself.
    const [name, transition] = step.play.split('.');
    const child = named(item, name);
    const known = !transition || (child && findItem(child.is)?.transitions?.[transition]);
    if (!child || !known) report(`play: nothing to play at "${step.play}"`);
  }
}

function checkItem(pack: PackSource, item: Item, report: Report): void {
  for (const [index, child] of item.children.entries()) {
    const name = child.name ? `"${child.name}"` : `#${index + 1}`;
    checkChild(pack, item, child, complaint => report(`${name}: ${complaint}`));
  }
  for (const [name, { steps }] of Object.entries(item.transitions ?? {})) {
    steps.forEach((step, index) => {
      checkStep(item, step, complaint => report(`transition "${name}": #${index + 1}: ${complaint}`));
    });
  }
  for (const [controller, page] of Object.entries(item.start ?? {})) {
    if (!hasPage(item, controller, String(page))) report(`start: no page ${page} of "${controller}"`);
  }
  if (item.grow && !named(item, item.grow)) report(`grow: no child "${item.grow}"`);
  if (item.drop) checkItemNamed('drop', item.drop, report);
}

/** The way back to an item that contains itself, which could never be built. */
function circle(address: string, path: string[] = []): string[] | null {
  // `path` holds the addresses from the start down to here. With the path a, b, c and the address
  // b the answer is b, c, b: what leads to the circle is cut off.
  if (path.includes(address)) return [...path.slice(path.indexOf(address)), address];
  // An address at which no item is found has no children, so the walk ends there.
  for (const child of findItem(address)?.children ?? []) {
    // What gets built along with a child: the item it places, the items of its fixed cells and
    // what its icon shows. `cells` alone does not count, since a list without fixed cells builds
    // none from it here.
    const inside = [
      ...(isPlaced(child) ? [child.is] : []),
      ...(child.fixed ?? []).map(c => c.is ?? child.cells),
      ...(child.icon?.startsWith('ui://') ? [child.icon.slice('ui://'.length)] : []),
    ];
    for (const next of inside) {
      // Each call gets its own copy of the path, so the same item twice side by side is no circle;
      // only an item beneath itself is. A fixed cell that names no item gives undefined here and
      // is skipped.
      const found = next && circle(next, [...path, address]);
      if (found) return found;
    }
  }
  return null;
}

/** Everything wrong with a package, each complaint one line with package, item, child and key. */
export function problems(name: string): string[] {
  const pack = source(name);
  if (!pack) return [`assets/ui/${name}.json is missing`];
  // The checks after this read children, steps and controllers without asking for their form, so a
  // source of the wrong form is turned back first and only its form is told.
  const form = formProblems(pack);
  if (form.length > 0) return form.map(problem => `${name}: ${problem}`);

  const found: string[] = [];
  if (pack.package !== name) found.push(`${name}: package: wants "${name}"`);
  const ids = new Set<string>();
  for (const [itemName, item] of Object.entries(pack.items)) {
    const report: Report = complaint => found.push(`${name}/${itemName}: ${complaint}`);
    // The first item with an id passes and each later one with the same id is reported. Ids are
    // compared within this package only.
    if (ids.has(item.id)) report(`id: another item has "${item.id}" too`);
    ids.add(item.id);
    checkItem(pack, item, report);
    if (hasPicture(pack, itemName)) report('a picture has this name too, and nothing could show it');
    const round = circle(`${name}/${itemName}`);
    if (round) report(`contains itself: ${round.join(' > ')}`);
  }
  return found;
}
