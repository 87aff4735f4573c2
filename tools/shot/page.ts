// Runs in the browser: builds screens with the kit and shows them, without the game around them.

import { AssetType, ResourceLoader } from '../../src/engine/loader';
import { stage, view } from '../../src/engine/stage';
import { LayerHost } from '../../src/framework/layers';
import { List } from '../../src/kit/lists/list';
import { Component } from '../../src/kit/objects/component';
import type { KitObject } from '../../src/kit/objects/object';
import { Root } from '../../src/kit/objects/root';
import { Window } from '../../src/kit/objects/window';
import { factory } from '../../src/kit/packages/factory';
import { packages } from '../../src/kit/packages/packages';
import { Loader } from '../../src/kit/pictures/loader';
import { settings } from '../../src/kit/settings';
import { startKit } from '../../src/kit/start';
import { TextField } from '../../src/kit/text/text';
import { kit } from '../../src/kit/update';
import { createDisplay } from '../../src/loading/display';
import { setTemplateExtension } from '../../src/screen_bindings/ui_template';
import { type Cut, caption, type ShotRequest, type Shown } from './request';

const margin = 16;

async function start(packageNames: string[]): Promise<void> {
  await stage.init();
  startKit();
  Root.inst.playSoundHandler = () => {};
  settings.registerFont('font', await ResourceLoader.inst.load('fonts/font', AssetType.Font));
  settings.defaultFont = 'font';
  await Promise.all(packageNames.map(async name => packages.add(await packages.load(`ui/${name}`))));
  // The game lets some clips come later.
  const sheets = packages.sheetsOf(packageNames.flatMap(packages.clipsIn));
  await Promise.all(sheets.map(sheet => sheet.load()));
  setTemplateExtension();
}

/** What the launch shows lies over the loading display. */
const launchPackages = /^(loading|login)\//;

async function showLoadingDisplay(): Promise<void> {
  await Promise.all(
    ['early', 'title'].map(name => ResourceLoader.inst.load(`fonts/${name}`, AssetType.Font)),
  );
  const { bgSprite } = createDisplay(stage.loading);
  for (let frame = 0; frame < 120 && bgSprite.alpha < 1; frame++) await new Promise(requestAnimationFrame);
}

/** As many cells as the package has them as find room, six at most. */
function fillList(list: List): void {
  list.itemCount = 6;
  const overflows = (cell: KitObject | undefined) =>
    cell && (cell.x + cell.width > list.width + 1 || cell.y + cell.height > list.height + 1);
  while (!list.scroll && list.itemCount > 1 && overflows(list.children.at(-1))) list.itemCount--;
}

/** Code fills the lists of the game; here some cells give an impression. */
function fillLists(object: KitObject): void {
  if (!(object instanceof Component)) return;
  if (object instanceof List && object.defaultItem && object.children.length === 0) fillList(object);
  for (const child of object.children) fillLists(child);
}

/** The battle puts the moving picture of a monster into its figure. */
function showFigure(address: string, figure: KitObject): void {
  const clip = factory.create(`ui://${address}_idle`);
  const holder = figure instanceof Component ? figure.child<Component>('eff_holder') : null;
  if (!clip || !holder) return;
  clip.setPivot(0.5, 0.5, true);
  holder.addChild(clip);
}

function buildClip(url: string): KitObject {
  const loader = new Loader();
  loader.autoSize = true;
  loader.url = url;
  // The first frame of an effect is little more than a dot.
  loader.playing = false;
  loader.frame = 2;
  return loader;
}

function build(address: string): KitObject {
  if (packages.find(`ui://${address}`)?.kind === 'clip') return buildClip(`ui://${address}`);
  const object = factory.create(`ui://${address}`);
  if (!object) throw new Error(`There is no item ${address}`);
  if ('initUI' in object) (object as { initUI(): void }).initUI();
  fillLists(object);
  showFigure(address, object);
  return object;
}

/** "button=1", or "title.page=2" for a child's controller. */
function selectPage(object: KitObject, setting: string): void {
  const [path, page] = setting.split('=');
  const names = path.split('.');
  const name = names.pop() ?? '';
  let owner: KitObject | null = object;
  for (const child of names) owner = owner instanceof Component ? owner.child(child) : null;
  const controller = owner instanceof Component ? owner.controller(name) : null;
  if (!controller) throw new Error(`There is no controller ${path}`);
  if (Number.isNaN(Number(page))) controller.selectedPage = page;
  else controller.selectedIndex = Number(page);
}

/** Lets opening transitions come to their end. */
function finishMoves(): void {
  for (let time = 0; time < 1; time += 0.05) kit.update(0.05);
}

/** Shows one item: a screen on its layer, anything else by itself. */
function show({ item, pages }: Shown): Cut {
  const object = build(item);
  let cut = { x: 0, y: 0, width: innerWidth, height: innerHeight };
  if (object instanceof Window) LayerHost.inst.window.showWindow(object);
  else {
    Root.inst.addChild(object);
    const width = object.width + 2 * margin;
    const height = object.height + 2 * margin;
    if (width <= view.visibleWidth && height <= view.visibleHeight) {
      const pixels = innerWidth / view.visibleWidth;
      object.setPosition(margin, margin);
      cut = { x: 0, y: 0, width: width * pixels, height: height * pixels };
    }
  }
  for (const page of pages) selectPage(object, page);
  finishMoves();
  return cut;
}

/** A ground is as large as the screen, where it would cover other items of a sheet. */
function cropGround(object: KitObject): void {
  const ground = object instanceof Component ? (object.child('bg') ?? object.child('_bg')) : null;
  ground?.setPosition(0, 0);
  ground?.setSize(object.width, object.height);
}

/** Shows items side by side with their names. */
function showSheet(shown: Shown[]): Cut {
  const sheet = stage.top;
  sheet.scale.set(1 / view.scaleX);
  for (const { item, pages, x, y, scale } of shown) {
    const holder = new Component();
    const object = build(item);
    cropGround(object);
    holder.setScale(scale);
    holder.setPosition(x, y + caption);
    holder.addChild(object);
    object.setPosition(0, 0);
    for (const page of pages) selectPage(object, page);
    const name = new TextField();
    name.auto = 'both';
    name.fontSize = 13;
    name.color = 0xd9b46a;
    name.text = [item.slice(item.indexOf('/') + 1), ...pages].join(' ');
    name.setPosition(x, y);
    sheet.addChild(holder.node, name.node);
  }
  finishMoves();
  return { x: 0, y: 0, width: innerWidth, height: innerHeight };
}

async function shot({ packages: names, shown, sheet }: ShotRequest): Promise<Cut> {
  await start(names);
  if (!sheet && launchPackages.test(shown[0].item)) await showLoadingDisplay();
  return sheet ? showSheet(shown) : show(shown[0]);
}

Object.assign(window, { shot });
