// Writes the binding class of every screen item, and the binder of every package.
import { join } from 'node:path';
import type { Child, Item, ItemBase } from '../../src/kit/packages/format';
import { root } from '../generators/generator';
import registered from './registered.json';
import { findItem, isBound, isPlaced, source, splitAddress } from './sources';

/**
 * The module paths in this file are relative to this folder: "../kit/" leads to src/kit.
 */
export const bindingsFolder = join(root, 'src/screen_bindings');

/** The classes that the game builds for items in place of their binding classes; `file` is relative to src. */
const handWritten: Readonly<Record<string, { class: string; file: string } | undefined>> = registered;

/** Class and module, seen from the binding files. */
type Origin = [name: string, file: string];

const kit = (name: string, file: string): Origin => [name, `../kit/${file}`];

/**
 * What a binding class extends, by the item's base. A placed item without a binding class of its
 * own gets its member type from here too.
 */
const bases: Record<ItemBase, Origin> = {
  component: kit('Component', 'objects/component'),
  window: ['BaseWindow', '../screens/base_window'],
  view: ['BaseView', '../screens/base_view'],
  button: kit('Button', 'controls/button'),
  label: kit('Label', 'controls/label'),
  'progress bar': kit('ProgressBar', 'controls/progress_bar'),
  'scroll bar': kit('Component', 'objects/component'),
  slider: kit('Slider', 'controls/slider'),
  'combo box': kit('ComboBox', 'controls/combo_box'),
};

/**
 * Member types for children that are not placed items, by their "is". They are imported as types
 * only, unless the same name is also needed as a value.
 */
const kinds: Record<string, Origin> = {
  text: kit('TextField', 'text/text'),
  'rich text': kit('RichText', 'text/text'),
  loader: kit('Loader', 'pictures/loader'),
  list: kit('List', 'lists/list'),
  graph: kit('Graph', 'objects/graph'),
  'movie clip': kit('MovieClip', 'pictures/clip'),
  image: kit('Image', 'pictures/image'),
  group: kit('Group', 'objects/group'),
};

/** Collects what a file needs; a name may be imported as a value, else only its type is. */
class Imports {
  /**
   * Module path, then imported name, then whether it is needed as a value.
   */
  private readonly names = new Map<string, Map<string, boolean>>();
  /** Packages whose binding classes are named, as "basic.UI_redhint": class names repeat across packages. */
  readonly packages = new Set<string>();

  /**
   * Returns the name, so that a call can stand inside the text that uses it. A value stays a
   * value: if Component is first asked for as a member's type and later as a base class, false
   * becomes true and one plain import serves both.
   */
  add([name, file]: Origin, value = false): string {
    const names = this.names.get(file) ?? new Map<string, boolean>();
    this.names.set(file, names.set(name, value || names.get(name) === true));
    return name;
  }

  /**
   * Call this once all classes are written, since writing them is what fills the collection.
   * Sorting makes the result independent of the order in which names were asked for.
   */
  lines(): string[] {
    const packages = [...this.packages].sort().map(name => `import type * as ${name} from './${name}';`);
    const files = [...this.names]
      .sort(([a], [b]) => a.localeCompare(b))
      .flatMap(([file, names]) => {
        // One module can give two lines, values before types; a group without names gives no line.
        const line = (value: boolean) => {
          const wanted = [...names].filter(([, asValue]) => asValue === value).map(([name]) => name);
          return wanted.length > 0
            ? [`import ${value ? '' : 'type '}{ ${wanted.sort().join(', ')} } from '${file}';`]
            : [];
        };
        return [...line(true), ...line(false)];
      });
    return [...files, ...packages];
  }
}

/** The class that will stand in a placed item's member: hand-written where there is one. */
function placedClass(address: string, own: string, imports: Imports): string {
  // A hand-written class wins over everything below, even for an item of the same package. Its
  // file is relative to src, hence the one step up.
  const written = handWritten[address];
  if (written) return imports.add([written.class, `../${written.file}`]);
  const [pack, item] = splitAddress(address);
  // No binding class is written for such an item, so its member gets the class of its base, or
  // plain Component if the item is not found.
  if (!isBound(item)) return imports.add(bases[findItem(address)?.base ?? 'component']);
  // A class of the same package stands in the same file and needs no import. Others are reached
  // through a type-only import, which vanishes at run time, so packages that place each other's
  // items do not load each other in a circle.
  if (pack === own) return `UI_${item}`;
  imports.packages.add(pack);
  return `${pack}.UI_${item}`;
}

function members(pack: string, item: Item, imports: Imports): string[] {
  const child = ({ name, is, ...rest }: Child) => {
    // A placed item is named by its address in "is", any other child by its kind.
    const type = isPlaced({ is, ...rest }) ? placedClass(is, pack, imports) : imports.add(kinds[is]);
    return `  declare m_${name}: ${type};`;
  };
  const controllers = Object.keys(item.controllers ?? {}).filter(isBound);
  const transitions = Object.keys(item.transitions ?? {}).filter(isBound);
  const children = item.children.filter(({ name }) => isBound(name));
  // With nothing to bind, the class inherits onConstruct and the import of bind is spared.
  if (controllers.length + transitions.length + children.length === 0) return [];
  imports.add(kit('bind', 'packages/binding'), true);
  // Three texts in a fixed order: controllers, transitions, children. An empty list still gives
  // '', which keeps the others in place: a controller "page" and the children "bg" and "title"
  // become 'page', '', 'bg title'.
  const names = [controllers, transitions, children.map(({ name }) => name)].map(
    list => `'${list.join(' ')}'`,
  );
  // "declare" gives members a type but emits no field, so no field initialiser can reset them
  // after the base constructor has run.
  return [
    ...controllers.map(
      name => `  declare ctr_${name}: ${imports.add(kit('Controller', 'pages/controller'))};`,
    ),
    ...transitions.map(
      name => `  declare tra_${name}: ${imports.add(kit('Transition', 'transitions/transition'))};`,
    ),
    ...children.map(child),
    '  override onConstruct(): void {',
    '    super.onConstruct();',
    `    bind(this, ${names.join(', ')});`,
    '  }',
  ];
}

/** Windows and views fit their ground to the screen; windows also become modal and take the middle. */
function layout(item: Item): string[] {
  // Relies on members() having declared m_bg for a child of exactly this name.
  const fit = item.children.some(({ name }) => name === 'bg') ? ['    this.adjust(this.m_bg);'] : [];
  // A view without a ground falls through to the empty list and keeps the inherited initUI; a
  // window gets its own in either case.
  if (item.base === 'view' && fit.length > 0) {
    return ['  override initUI(): void {', '    super.initUI();', ...fit, '  }'];
  }
  if (item.base !== 'window') return [];
  return [
    '  override initUI(center = true): void {',
    '    super.initUI();',
    ...fit,
    '    this.modal = true;',
    '    if (center) this.center();',
    '  }',
  ];
}

function bindingClass(pack: string, id: string, name: string, item: Item, imports: Imports): string[] {
  const type = `UI_${name}`;
  return [
    '',
    `export class ${type} extends ${imports.add(bases[item.base], true)} {`,
    `  static URL = 'ui://${id}${item.id}';`,
    `  static create(): ${type} {`,
    `    return ${imports.add(kit('build', 'packages/binding'), true)}(${type}.URL, ${type});`,
    '  }',
    `  static createAsync(): Promise<${type}> {`,
    `    return ${imports.add(kit('buildAsync', 'packages/binding'), true)}(${type}.URL, ${type});`,
    '  }',
    ...members(pack, item, imports),
    ...layout(item),
    '}',
  ];
}

const heading = (name: string) => `// Generated from assets/ui/${name}.json.`;

/** The bindings of a package that has passed the check. */
export function bindings(name: string): string {
  const pack = source(name);
  if (!pack) throw new Error(`assets/ui/${name}.json is missing`);
  const wanted = Object.keys(pack.items).filter(isBound);
  const imports = new Imports();
  // A package without bound items needs no factory, but still gets an empty bindUI, because the
  // template calls that function on every package it is given.
  if (wanted.length > 0) imports.add(kit('factory', 'packages/factory'), true);
  // Has to come before imports.lines() below: writing the classes is what collects their imports.
  const classes = wanted.flatMap(item => bindingClass(name, pack.id, item, pack.items[item], imports));
  return [
    heading(name),
    ...imports.lines(),
    ...classes,
    '',
    'export function bindUI(): void {',
    ...wanted.map(item => `  factory.register(UI_${item}.URL, UI_${item});`),
    '}',
    '',
  ].join('\n');
}

/**
 * Each name becomes both a file and an identifier in the generated code, so it has to be valid as
 * both. The binders run in the order of the names.
 */
export function uiTemplate(names: readonly string[]): string {
  return [
    '// Generated. Runs the binders of all packages.',
    ...names.map(name => `import * as ${name} from './${name}';`),
    '',
    'export function setTemplateExtension(): void {',
    ...names.map(name => `  ${name}.bindUI();`),
    '}',
    '',
  ].join('\n');
}
