// Begins missing packages and items: everything that code asks for is there and has a place, for a person to finish.
import type { Child, Item, ItemBase, PackSource, TransitionFile, XY } from '../../src/kit/packages/format';
import { manifest, type WantedChild, type WantedItem } from './manifest';
import { findItem, packageNames, saveSource, source, splitAddress } from './sources';

/**
 * Width and height for an item whose size the manifest leaves open.
 */
const sizes: Record<ItemBase, XY> = {
  component: [440, 160],
  window: [440, 640],
  view: [480, 800],
  button: [120, 44],
  label: [200, 28],
  'progress bar': [160, 16],
  'scroll bar': [12, 200],
  slider: [240, 40],
  'combo box': [240, 44],
};

/**
 * `flow` takes width and height from here for a child that places no item, so each kind needs a
 * row.
 */
const kindSizes: Record<string, XY> = {
  text: [200, 24],
  'rich text': [400, 48],
  loader: [48, 48],
  list: [400, 160],
  graph: [48, 48],
  'movie clip': [96, 96],
  image: [48, 48],
  group: [0, 0],
};

/**
 * The margin that screens keep around their children; `gap` is the space between neighbours and
 * between rows.
 */
const edge = 20;
const gap = 8;

function draftSize({ base, size }: WantedItem): XY {
  const usual = sizes[base];
  // `||` and not `??`, because 0 in a wanted size leaves that side free: a button that wants [300,
  // 0] becomes [300, 44].
  return size ? [size[0] || usual[0], size[1] || usual[1]] : usual;
}

function itemSize(address: string): XY {
  const [pack, name] = splitAddress(address);
  const wanted = manifest[pack]?.items[name];
  // A size that stands in a source goes before that of the manifest. The address must be known to
  // one of the two, since `draftSize` cannot read an item that is undefined.
  return findItem(address)?.size ?? draftSize(wanted);
}

/** What the child needs besides its place. */
function content(wanted: WantedChild): Partial<Child> {
  const { name, is, cells, data, mode, link } = wanted;
  // A slash marks the address of an item, in contrast to a kind. Only a child whose item is a
  // button in the manifest gets its name as title.
  const button =
    is.includes('/') && manifest[splitAddress(is)[0]]?.items[splitAddress(is)[1]]?.base === 'button';
  // Spreading false or undefined adds nothing, so a key that is not wanted is absent and not
  // undefined. Three fixed cells of "tab" get the titles "tab1", "tab2" and "tab3".
  return {
    ...(is === 'text' || is === 'rich text' ? { text: name } : {}),
    ...(button && { title: name }),
    ...(wanted.input && { input: 'text' as const }),
    ...(cells && { cells }),
    ...(wanted.fixed && {
      fixed: Array.from({ length: wanted.fixed }, (_, n) => ({ title: `${name}${n + 1}` })),
    }),
    ...(data && { data }),
    ...(mode && { mode }),
    ...(link && { link }),
  };
}

/** In small items everything fills the item, but a red dot, which sits on the corner, and a picture. */
function fill(wanted: WantedChild, [width, height]: XY): Child {
  const { name, is } = wanted;
  // This test must come before the one for a slash, which would match the red dot too and put it
  // at [0, 0].
  if (is === 'basic/redhint') return { name, is, at: [width - 12, -4], hide: true, rel: 'r' };
  if (is.includes('/')) return { name, is, at: [0, 0], ...content(wanted) };
  // The picture is centred in the height: in an item 44 high it stands at 10, with 24 for itself
  // and 10 below.
  if (is === 'loader' && name.includes('icon')) return { name, is, at: [8, (height - 24) / 2, 24, 24] };
  return { name, is, at: [0, 0, width, height], rel: 'wh', ...content(wanted) };
}

/** In screens children stand side by side, and in the next row where there is no more room. */
function flow(wanted: WantedChild[], width: number, top: number): Child[] {
  // `x` and `y` are the place for the next child, and `row` is the height of the tallest child in
  // the current row. With a width of 440 a text of 200 stands at x 20; a second one at 228 would
  // reach 428, past 420, and so goes to x 20 and y 20 + 24 + 8 = 52.
  let x = edge;
  let y = top;
  let row = 0;
  return wanted.map(child => {
    const { name, is } = child;
    // The background returns before the running place is touched, so it takes no room from the
    // others.
    if (name === 'bg') return { name, is, at: [0, 0], ...content(child) };
    const [w, h] = is.includes('/') ? itemSize(is) : kindSizes[is];
    // A child that begins a row stays there even if it is too wide, since another row would give
    // it no more room.
    if (x > edge && x + w > width - edge) {
      x = edge;
      y += row + gap;
      row = 0;
    }
    const at: Child['at'] = is.includes('/') ? [x, y] : [x, y, w, h];
    x += w + gap;
    row = Math.max(row, h);
    return { name, is, at, ...content(child) };
  });
}

function transition(name: string, label?: string): TransitionFile {
  if (name === 'open') {
    return {
      auto: true,
      steps: [
        {
          for: 0.15,
          ease: 'backOut',
          scale: [
            [0.8, 0.8],
            [1, 1],
          ],
        },
        { for: 0.1, alpha: [0, 1] },
      ],
    };
  }
  // Transitions with these four names fade from the present alpha, which null stands for, down to
  // 0; others fade from 0 to 1. A label is put at 0.2, where the fade ends.
  const appears = name !== 'close' && name !== 'leave' && name !== 'die' && name !== 'hide';
  return {
    steps: [{ for: 0.2, alpha: appears ? [0, 1] : [null, 0] }, ...(label ? [{ at: 0.2, label }] : [])],
  };
}

const ground = (size: XY, color: Child['color']): Child => ({
  is: 'graph',
  at: [0, 0, ...size],
  rel: 'wh',
  shape: 'round 8',
  color,
});

function children(wanted: WantedItem, size: XY): Child[] {
  const unnamed = (wanted.unnamed ?? []).map((child, index): Child => {
    // The index counts all unnamed children: in a window 640 high the third one stands at [148,
    // 580].
    const place: XY = child.is === 'basic/close_bg' ? [0, 0] : [edge + index * 64, size[1] - 60];
    // What the manifest says of the child comes last and so wins over the default `is` and place.
    return { is: 'basic/chk_function1', at: place, ...child } as Child;
  });
  const behind = unnamed.filter(({ is }) => is === 'basic/close_bg');
  const above = unnamed.filter(({ is }) => is !== 'basic/close_bg');
  const large = wanted.base === 'window' || wanted.base === 'view' || wanted.base === 'component';
  if (!large) return [ground(size, '#343144'), ...wanted.children.map(child => fill(child, size))];
  const placed = flow(wanted.children, size[0], edge);
  // A leading "bg" is taken out of `placed`, so that in a window it comes before the ground and
  // not after it.
  const first = placed[0]?.name === 'bg' ? placed.splice(0, 1) : [];
  return [
    ...behind,
    ...first,
    ...(wanted.base === 'window' ? [ground(size, '#23222e')] : []),
    ...placed,
    ...above,
  ];
}

function draftItem(wanted: WantedItem): Item {
  const size = draftSize(wanted);
  const { id, base, controllers, transitions = [], labels = {} } = wanted;
  // Optional keys are spread only where they apply. A button with a controller `lock` starts on
  // page 1 of it.
  return {
    id,
    base,
    size,
    ...(controllers && { controllers }),
    ...(base === 'button' && controllers?.lock && { start: { lock: 1 } }),
    ...(base === 'window' && { pivot: [0.5, 0.5] as XY }),
    ...(base === 'view' && { full: true as const }),
    children: children(wanted, size),
    ...(transitions.length > 0 && {
      transitions: Object.fromEntries(transitions.map(name => [name, transition(name, labels[name])])),
    }),
  };
}

export function draftMissing(): void {
  for (const name of packageNames) {
    const wanted = manifest[name]?.items ?? {};
    const found = source(name);
    const missing = Object.keys(wanted).filter(item => !found?.items[item]);
    // A complete source is not written again. A package without a source is written even if no
    // item is wanted of it.
    if (found && missing.length === 0) continue;
    const id = manifest[name]?.id ?? name;
    // An existing source is extended itself: its items stay as they are and only missing ones are
    // added.
    const pack: PackSource = found ?? { package: name, id, items: {} };
    for (const item of missing) pack.items[item] = draftItem(wanted[item]);
    saveSource(name, pack);
    console.log(`assets/ui/${name}.json: begun ${missing.length} items`);
  }
}
