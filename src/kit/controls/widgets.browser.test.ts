/*
 * Tries text input and list scrolling in a real browser, with clicks, keys, drags and a wheel
 * event on the canvas. The ticker is stopped at the start, so the tests draw and let time pass by
 * hand where they need it. Each test builds its own screen and disposes of it at the end.
 */
import { beforeAll, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { stage } from '../../engine/stage';
import type { List } from '../lists/list';
import { Root } from '../objects/root';
import { startKit } from '../start';
import { addItems, buildChildren } from '../testing';
import type { TextField } from '../text/text';
import { kit } from '../update';

beforeAll(async () => {
  await page.viewport(480, 800);
  await stage.init();
  stage.app.ticker.stop();
  startKit();
  addItems({ row: { size: [200, 40], children: [{ name: 'title', is: 'text', at: [0, 0, 200, 40] }] } });
});

test('the player types into a text until Enter or a press elsewhere', async () => {
  const screen = Root.inst.addChild(
    buildChildren({ name: 'field', is: 'text', at: [100, 100, 200, 40], input: 'text', length: 6 }),
  );
  const field = screen.child<TextField>('field') as TextField;
  const canvas = page.elementLocator(stage.app.canvas);
  const pageInput = () => document.querySelector('input');
  stage.app.render();

  await canvas.click({ position: { x: 150, y: 120 } });
  const area = pageInput()?.getBoundingClientRect();
  const canvasArea = stage.app.canvas.getBoundingClientRect();
  // Measured from the canvas, so its place on the page does not matter: the page's input has to
  // lie exactly over the drawn field.
  expect([(area?.x ?? 0) - canvasArea.x, (area?.y ?? 0) - canvasArea.y]).toEqual([100, 100]);
  expect([area?.width, area?.height]).toEqual([200, 40]);
  await userEvent.keyboard('hero2000{Enter}');
  // The length of 6 cuts the eight typed characters, and Enter takes the input off the page.
  expect([field.text, pageInput()]).toEqual(['hero20', null]);

  await canvas.click({ position: { x: 150, y: 120 } });
  await userEvent.keyboard('{Backspace}');
  // This point is outside the field; the press ends the editing and keeps what the Backspace has
  // left.
  await canvas.click({ position: { x: 20, y: 700 } });
  expect([field.text, pageInput()]).toEqual(['hero2', null]);

  await canvas.click({ position: { x: 150, y: 120 } });
  // Taken away in the middle of editing: the input belongs to the page, not to the screen, and
  // must not stay behind.
  Root.inst.removeChild(screen);
  expect(pageInput()).toBeNull();
  screen.dispose();
});

test('a list that is dragged or wheeled shows the rows that come into view', async () => {
  const screen = Root.inst.addChild(
    buildChildren({ name: 'list', is: 'list', at: [0, 0, 200, 400], scroll: 'v', cells: 'test/row' }),
  );
  const list = screen.child<List>('list') as List;
  list.virtual = true;
  list.renderItem = (index, cell) => {
    cell.child('title').text = `${index}`;
  };
  list.itemCount = 10_000;
  const canvas = page.elementLocator(stage.app.canvas);
  await userEvent.dragAndDrop(canvas, canvas, {
    sourcePosition: { x: 50, y: 350 },
    targetPosition: { x: 50, y: 50 },
    steps: 10,
  });
  // The finger travels 300 up; the check leaves room for the part that is used up before scrolling
  // begins. Rows are 40 high, so beyond 200 row 0 is out of view and row 12, at 480, is in it.
  expect(list.scroll?.y).toBeGreaterThan(200);
  expect(list.cellAt(12)).not.toBeNull();
  expect(list.cellAt(0)).toBeNull();

  list.scroll?.setPosition(0, 0);
  const { x, y } = stage.app.canvas.getBoundingClientRect();
  // Client coordinates count from the browser's window, hence the canvas's own offset is added.
  const turn = { clientX: x + 50, clientY: y + 50, deltaY: 1000 };
  stage.app.canvas.dispatchEvent(new WheelEvent('wheel', turn));
  kit.update(1);
  expect(list.scroll?.y).toBe(1000);
  // Row 25 begins at 25 x 40 = 1000, just where the wheel has brought the view.
  expect(list.cellAt(25)).not.toBeNull();
  screen.dispose();
});
