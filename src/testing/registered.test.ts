/*
 * Checks in one running game that listed items are built as their classes, that the screens found
 * by file name are registered, and that registered screens open with readable text. A late player
 * enters and the areas are loaded before the tests, which all share that client. The last test
 * opens each address with its arguments from `occasions`, taps through the tabs and gathers the
 * faults, so that one run reports them together.
 */
import '.';
import { beforeAll, expect, test } from 'vitest';
import { slipIn } from '../../e2e/fingers/proofreading';
import { survey } from '../../e2e/fingers/survey';
import { latePlayer } from '../../server/testing/late_player';
import { HUNTER } from '../../server/testing/world';
import registered from '../../tools/screens/registered.json';
import { isAnswerDue } from '../core/network/calls';
import { runFrames } from '../engine/testing';
import { closeAllAndShowHome } from '../features/home/home_mgr';
import { ScreenManager } from '../framework/screens';
import { testClock } from '../framework/testing';
import { List } from '../kit/lists/list';
import { Component } from '../kit/objects/component';
import type { KitObject } from '../kit/objects/object';
import { scene } from '../kit/objects/scene';
import { factory } from '../kit/packages/factory';
import { ended, enterGame, takeErrors, waitFor } from '.';
import { loadAreas, occasions, openAt, screenClasses, tapTabs } from './every_screen';

beforeAll(async () => {
  await enterGame(latePlayer(HUNTER));
  expect(await ended(loadAreas())).toBe(true);
});

/** Lists with cells that are there to be tapped, and that no finger would meet. */
function deafLists(object: KitObject): List[] {
  if (!(object instanceof Component)) return [];
  // One cell that is not solid is enough, while an empty list passes.
  const isDeaf =
    object instanceof List && object.listens('clickItem') && object.children.some(cell => !cell.solid);
  return [...(isDeaf ? [object] : []), ...object.children.flatMap(deafLists)];
}

// The binding classes promise these classes to the compiler, which cannot see what the areas register.
test('each listed item is built as its listed class', () => {
  for (const [item, { class: name }] of Object.entries(registered)) {
    const built = factory.create(`ui://${item}`);
    expect([item, built?.constructor.name]).toEqual([item, name]);
    built?.dispose();
  }
});

test('each window and view is registered', async () => {
  const { addresses } = ScreenManager.inst;
  const unknown = (await screenClasses()).filter(({ URL }) => !addresses.includes(URL));
  expect(
    unknown.map(({ prototype }) => prototype.constructor.name),
    'The package.ts of their area has to call registerView for these',
  ).toEqual([]);
});

test('each registered screen opens, and every tab of it, and all that it writes can be read', async () => {
  const screens = ScreenManager.inst;
  const given = await ended(occasions());
  const faults: string[] = [];
  const look = async (place: string) => {
    // Answers come first, then half a second of frames in which the screen can show them.
    await waitFor(() => !isAnswerDue());
    await runFrames(testClock, 0.5);
    const { writings } = survey(scene.layers, 480, 800);
    const slips = writings.flatMap(writing => {
      const slip = slipIn(writing);
      return slip ? `${slip} in "${writing.text}"` : [];
    });
    const deaf = scene.layers
      .flatMap(deafLists)
      .map(({ name }) => `the cells of "${name}" have to be "solid"`);
    // takeErrors empties the log, so each error is told with the place just looked at, and the
    // check after the test does not meet it again.
    faults.push(...[...takeErrors(), ...slips, ...deaf].map(fault => `${place}: ${fault}`));
  };
  for (const url of screens.addresses) {
    // A failed opening becomes null and is noted as a fault below, so the loop goes on to the next
    // address.
    const screen = await ended(openAt(url, given.get(url))).catch(() => null);
    if (screen instanceof Component) {
      const { name } = screen.constructor;
      await look(name);
      await tapTabs(screen, tab => {
        tab.click();
        return look(`${name} > ${tab.title}`);
      });
    } else await look('This does not open; does every_screen.ts tell what it is opened with?');
    // Closes what this round opened, so that the next screen starts from home.
    await ended(closeAllAndShowHome());
  }
  expect(faults).toEqual([]);
});
