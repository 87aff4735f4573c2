// Runs in the page of the game: taps through every registered screen with all its tabs, and begins a battle at last.

import { stage } from '../../../src/engine/stage';
import { HomeCom } from '../../../src/features/home/home_com';
import { closeAllAndShowHome, pageToHomeCom } from '../../../src/features/home/home_mgr';
import { HomeView } from '../../../src/features/home/home_view';
import { ScreenManager } from '../../../src/framework/screens';
import { Component } from '../../../src/kit/objects/component';
import { loadAreas, occasions, openAt, tapTabs } from '../../../src/testing/every_screen';
import { enter, play, step } from './driven_game';

/** The processor's time for this thread so far, in ms; the benchmark gives it to the page. */
declare function worked(): Promise<number>;

/** Enough for a window to come in, and for the server's answers and the pictures to follow. */
const FRAMES = 20;
const FRAME_GAP_MS = 4;
/** Before the next tap the player looks at what he has opened, and the game may fill its pools. */
const REST_S = 0.7;

/** In ms: all of it, and the part that the first drawing takes, with its pictures' way to the graphics card. */
interface Cost {
  name: string;
  ms: number;
  drawing: number;
}

const costs: Cost[] = [];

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

/** Notes all that the thread does from the tap until the screen stands and is drawn. */
async function time(name: string, tap: () => unknown): Promise<void> {
  stage.app.render();
  const before = await worked();
  tap();
  await frames(FRAMES);
  const stands = await worked();
  stage.app.render();
  const drawn = await worked();
  costs.push({ name, ms: drawn - before, drawing: drawn - stands });
  await play(REST_S, Number.POSITIVE_INFINITY);
}

async function visit(url: string, args: unknown[]): Promise<void> {
  const screens = ScreenManager.inst;
  // The main window is open.
  await finish(screens.close(url));
  await time(url, () => openAt(url, args));
  const screen = screens.getView(url);
  if (!(screen instanceof Component)) throw new Error(`${url} does not open`);
  const { name } = screen.constructor;
  costs[costs.length - 1].name = name;
  await tapTabs(screen, tab => time(`${name} > ${tab.title}`, () => tab.click()));
  await finish(closeAllAndShowHome());
}

async function visitBattle(): Promise<void> {
  await finish(pageToHomeCom());
  const home = ScreenManager.inst.getView<HomeView>(HomeView.URL);
  const page = home?.children.find(child => child instanceof HomeCom);
  await time('出战', () => page?.m_btn_fight.click());
  if (!home?.battleCom) throw new Error('The battle does not begin');
}

export async function measure(): Promise<Cost[]> {
  await enter();
  await finish(loadAreas());
  const given = await finish(occasions());
  // The main window is what a player sees first.
  for (const url of new Set([HomeView.URL, ...ScreenManager.inst.addresses])) {
    await visit(url, given.get(url) ?? []);
  }
  await visitBattle();
  return costs;
}
