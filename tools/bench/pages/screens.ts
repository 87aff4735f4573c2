// Runs in the page of the game: opens every registered screen, every page of the main window and all their tabs.

import * as combat from '../../../src/battle/views/package';
import { stage } from '../../../src/engine/stage';
import * as bag from '../../../src/equipment/bag';
import * as activity from '../../../src/features/activity';
import * as battlepass from '../../../src/features/battlepass';
import { HomeCom } from '../../../src/features/home/home_com';
import { closeAllAndShowHome, toggleHomeView } from '../../../src/features/home/home_mgr';
import { Tab } from '../../../src/features/home/home_pages';
import { HomeView } from '../../../src/features/home/home_view';
import * as mail from '../../../src/features/mail';
import * as rank from '../../../src/features/rank';
import * as shop from '../../../src/features/shop/package';
import { Logger, LogLevel } from '../../../src/framework/logger';
import { type Screen, ScreenManager } from '../../../src/framework/screens';
import * as affbook from '../../../src/gems_crafting/affbook';
import * as camp from '../../../src/gems_crafting/camp/package';
import * as talent from '../../../src/hero/talent/package';
import { Button } from '../../../src/kit/controls/button';
import { List } from '../../../src/kit/lists/list';
import { Component } from '../../../src/kit/objects/component';
import type { KitObject } from '../../../src/kit/objects/object';
import { packages } from '../../../src/kit/packages/packages';
import * as adventure from '../../../src/modes/adventure/package';
import * as rift from '../../../src/modes/rift/package';
import * as stages from '../../../src/modes/stage/package';
import { enter, step } from './driven_game';
import { occasions, outOfReach } from './screen_occasions';

/** The processor's time for this thread so far, in ms; the benchmark gives it to the page. */
declare function worked(): Promise<number>;

/** Enough for a window to come in, and for the server's answers and the pictures to follow. */
const FRAMES = 20;
const FRAME_GAP_MS = 4;
/** A look at the home page. Meanwhile the game fills its pools, and builds the role page and the battle's ahead. */
const REST_FRAMES = 120;

const areas = [
  activity,
  adventure,
  affbook,
  bag,
  battlepass,
  camp,
  combat,
  mail,
  rank,
  rift,
  shop,
  stages,
  talent,
];

/** In ms: all of it, and the part that the first drawing takes, with its pictures' way to the graphics card. */
interface Cost {
  ms: number;
  drawing: number;
}

const costs: (Cost & { name: string })[] = [];

async function frames(count: number): Promise<void> {
  for (let frame = 0; frame < count; frame++) {
    await new Promise(resolve => setTimeout(resolve, FRAME_GAP_MS));
    step();
  }
}

async function finish<T>(work: Promise<T>): Promise<T> {
  while ((await Promise.race([work.then(() => true), frames(1)])) !== true);
  return work;
}

/** All that the thread does from the tap until the screen stands, and its first drawing. */
async function costOf(open: () => unknown): Promise<Cost> {
  stage.app.render();
  const before = await worked();
  open();
  await frames(FRAMES);
  const stands = await worked();
  stage.app.render();
  const drawn = await worked();
  return { ms: drawn - before, drawing: drawn - stands };
}

/** What the frames, the drawing and the reading of the clock cost without any tap: the least of a few tries. */
async function idleCost(): Promise<number> {
  let least = Number.POSITIVE_INFINITY;
  for (let tries = 0; tries < 3; tries++) least = Math.min(least, (await costOf(() => {})).ms);
  return least;
}

function tabsIn(object: KitObject): Button[] {
  if (!object.visible || object.hidden) return [];
  if (object instanceof Button) return object.mode === 'radio' && !object.selected ? [object] : [];
  return object instanceof Component && !(object instanceof List && object.virtual)
    ? object.children.flatMap(tabsIn)
    : [];
}

async function visit(open: () => unknown, find: () => KitObject | null | undefined): Promise<boolean> {
  const cost = await costOf(open);
  const shown = find();
  if (!shown) return false;
  const { name } = shown.constructor;
  costs.push({ name, ...cost });
  for (const tab of tabsIn(shown)) {
    if (!tab.disposed)
      costs.push({ name: `${name}: ${tab.title || tab.name}`, ...(await costOf(() => tab.click())) });
  }
  return true;
}

function viewAt(url: string): (KitObject & Screen) | null {
  return ScreenManager.inst.getView(url);
}

const home = () => ScreenManager.inst.getView<HomeView>(HomeView.URL);

async function visitPages(): Promise<void> {
  for (const tab of [Tab.Shop, Tab.Role, Tab.Trainer, Tab.Camp, Tab.Home]) {
    let page: KitObject | null | undefined;
    const turn = async () => {
      page = await home()?.turnTo(tab);
    };
    await visit(turn, () => page);
    await finish(closeAllAndShowHome());
  }
}

/** A tap on 出战 starts a battle and opens its page. Behind another tab the two come apart, and are timed apart. */
async function visitBattle(): Promise<boolean> {
  const fight = home()?.children.find(page => page instanceof HomeCom)?.m_btn_fight;
  await finish(Promise.resolve(home()?.turnTo(Tab.Trainer)));
  costs.push({ name: 'the start of a battle, without its page', ...(await costOf(() => fight?.click())) });
  return visit(
    () => home()?.turnTo(Tab.Home),
    () => home()?.battleCom,
  );
}

export async function measure(): Promise<{ costs: typeof costs; idle: number; leftOut: string[] }> {
  await enter();
  // A release logs nothing, and a console that is listened to is slow.
  Logger.level = LogLevel.ERROR;
  for (const area of areas) await finish<unknown>(area.load());
  await frames(REST_FRAMES);
  const idle = await idleCost();
  await visitPages();

  const given = await finish(occasions());
  const leftOut = outOfReach.map(screen => screen.name);
  const passedOver = [HomeView, ...outOfReach].map(screen => screen.URL);
  // The launch has taken the login's package away again.
  const others = ScreenManager.inst.addresses.filter(
    url => !passedOver.includes(url) && (given.has(url) || packages.has(url)),
  );
  for (const url of others) {
    const open = () => ScreenManager.inst.open(url, ...(given.get(url) ?? []));
    if (!(await visit(open, () => viewAt(url)))) leftOut.push(url);
    await finish(closeAllAndShowHome());
  }

  await finish(ScreenManager.inst.close(HomeView.URL));
  costs.push({
    name: 'HomeView with its first page, built anew',
    ...(await costOf(() => toggleHomeView(true))),
  });
  await frames(REST_FRAMES);
  if (!(await visitBattle())) leftOut.push('BattleCom');
  return { costs: costs.map(cost => ({ ...cost, ms: cost.ms - idle })), idle, leftOut };
}
