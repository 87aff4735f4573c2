/*
 * Opens small windows through a fresh screen manager and checks how they are parked, brought back
 * and closed. A counting backdrop stands in for the real one, so its number shows how many windows
 * hold it at any moment. Transitions and promises run on a simulated clock, which is why opening
 * and closing are wrapped in `settle`; the closing test leaves that out on purpose to look at the
 * state halfway through.
 */
import '../kit/headless';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { settle } from '../engine/testing';
import { LayerHost } from '../framework/layers';
import { ScreenManager } from '../framework/screens';
import { testClock } from '../framework/testing';
import { Button } from '../kit/controls/button';
import { touch } from '../kit/input/touch';
import { build } from '../kit/packages/binding';
import type { Item, TransitionFile } from '../kit/packages/format';
import { addItems } from '../kit/testing';
import { BaseView } from './base_view';
import { BaseWindow } from './base_window';

const url = 'ui://test/';

/** Notes what it is opened with. */
class TestWindow extends BaseWindow {
  readonly opened: unknown[] = [];

  override initUI(): void {
    super.initUI();
    this.modal = true;
    this.center();
  }

  /**
   * Since `reopen` goes through `open` again with the stored arguments, a window that was parked
   * once and came back has two equal entries here.
   */
  override async open(...args: unknown[]): Promise<void> {
    await super.open(...args);
    this.opened.push(args);
  }
}

/**
 * Stays when a view opens, where its parent class would be closed by `onViewOpened`.
 */
class LastingWindow extends TestWindow {
  override closeOnViewOpen = false;
}

const fade: TransitionFile = { steps: [{ for: 0.2, alpha: [null, 0] }] };
const items: Record<string, Partial<Item>> = {
  plain: {},
  other: {},
  button: { base: 'button' },
  lasting: {},
  moving: {
    children: [{ name: 'pay', is: 'test/button', at: [0, 0] }],
    transitions: {
      open: { auto: true, steps: [{ for: 0.2, alpha: [0, 1] }] },
      hide: fade,
      show: { steps: [{ for: 0.2, label: 'show', xy: [null, [0, 0]] }] },
      close: fade,
    },
  },
  view: {},
};

const classes: Record<string, new () => TestWindow | BaseView> = { lasting: LastingWindow, view: BaseView };

/**
 * Goes up with each `show` and down with each `hide`, so a window that took the backdrop twice or
 * gave it back twice would leave a wrong number.
 */
let held = 0;

beforeEach(() => {
  addItems(items);
  ScreenManager.inst = new ScreenManager();
  for (const name of Object.keys(items)) {
    ScreenManager.inst.register(url + name, async () => build(url + name, classes[name] ?? TestWindow));
  }
  held = 0;
  BaseWindow.backdrop = {
    show: async () => void held++,
    hide: () => void held--,
    tweenTransparent: vi.fn(async () => {}),
  };
});

/**
 * The manager gets a plain object with a URL and a prototype in place of a class. The prototype
 * serves the types alone: for "view" a `BaseView` comes back, and the caller has to cast it.
 */
function open(name: string, ...args: unknown[]): Promise<TestWindow> {
  return settle(ScreenManager.inst.open({ URL: url + name, prototype: TestWindow.prototype }, ...args));
}

test('the backdrop is held exactly by the windows on the screen', async () => {
  const [first, second] = [await open('plain'), await open('other')];
  expect(held).toBe(2);
  // Focus makes the window check its backdrop again. It holds one already, so the count stays at 2
  // and parking takes it to 1, not to 2.
  first.requestFocus();
  await settle(first.temprorilyClose());
  expect(held).toBe(1);
  second.setVisible(false);
  expect(held).toBe(0);
  second.setVisible(true);
  await settle(first.reopen());
  expect(held).toBe(2);
  await settle(first.temprorilyClose());
  // The window is parked and has given its backdrop back. Closing it must not give back another,
  // or the one of `second` would be missing from the count.
  await settle(ScreenManager.inst.closeView(first));
  second.dispose();
  expect(held).toBe(0);
});

test('a window without the backdrop, or that lets touches through, leaves it alone', async () => {
  const window = build(`${url}plain`, TestWindow);
  window.initUI();
  // Has to come after `initUI`, which sets `modal` to true in this class.
  window.modal = false;
  await settle(window.open());
  expect([window.isShow(), held]).toEqual([true, 0]);
  window.dispose();
});

describe('a parked window', () => {
  test('comes back to its place with what it was opened with', async () => {
    const window = await open('moving', 'sword', 3);
    await settle(window.assureTransFinish('open'));
    window.setPosition(70, 90);
    // The second call returns at once, because the first sets `parked` before it waits for
    // anything.
    await settle(Promise.all([window.temprorilyClose(), window.temprorilyClose()]));
    expect(window.isShow()).toBe(false);
    await settle(window.reopen());
    // The package lets "show" end at 0, 0. Parking writes the current place into that end, so the
    // window returns to 70, 90.
    expect([window.isShow(), window.x, window.y]).toEqual([true, 70, 90]);
    expect(window.opened).toEqual([
      ['sword', 3],
      ['sword', 3],
    ]);
    // The window is not parked now, so this call does nothing and no third entry appears.
    await settle(window.reopen());
    expect(window.opened).toHaveLength(2);
  });

  test('can be seen when it comes back without its transition', async () => {
    const window = await open('moving');
    await settle(window.temprorilyClose());
    await settle(window.reopen(false));
    // "hide" has faded the window to 0. Without "show" to undo that, `reopen` itself has to set
    // the alpha back to 1.
    expect([window.isShow(), window.alpha]).toEqual([true, 1]);
  });

  test('stands in the middle when nothing moves it', async () => {
    const window = await open('plain');
    await settle(window.temprorilyClose());
    // This place is lost: the package has no "show" to carry it, so `reopen` centres the window.
    window.setPosition(0, 0);
    await settle(window.reopen());
    expect([window.x, window.y]).toEqual([190, 350]);
  });
});

test('a view that opens closes the windows, parked ones as well', async () => {
  const windows = [await open('plain'), await open('other'), await open('lasting')];
  // A parked window has left the layer but still listens for views that open; it stops listening
  // when it is cleaned up.
  await settle(windows[1].temprorilyClose());
  const view = await open('view');
  expect(windows.map(window => window.disposed)).toEqual([true, true, false]);
  await open('plain');
  // A view that comes back is expected to close the windows just as one that opens for the first
  // time.
  await settle((view as unknown as BaseView).reopen());
  expect(ScreenManager.inst.getView(`${url}plain`)).toBeNull();
});

test('closing waits for its transition, during which the backdrop clears and nothing can be pressed', async () => {
  const window = await open('moving');
  const pay = window.child('pay') as Button;
  expect(touch.tap(pay)).toBe(pay);
  testClock.advance(1000);
  const closing = ScreenManager.inst.closeView(window);
  // Lets the closing begin without moving the clock, so the 0.2 seconds of "close" are still
  // ahead.
  await Promise.resolve();
  // The backdrop is still held, as it is given back when the window leaves the layer after the
  // transition. The tap reaches the window itself and not the button.
  expect([window.isShow(), held, touch.tap(pay)]).toEqual([true, 1, window]);
  expect(BaseWindow.backdrop?.tweenTransparent).toHaveBeenCalledOnce();
  await settle(closing);
  expect([window.disposed, held]).toEqual([true, 0]);

  // The tap on the closing window was none: the next one is not taken for its second half.
  const next = new Button();
  next.setSize(480, 800);
  LayerHost.inst.top.addChild(next);
  const pressed = vi.fn();
  next.on('click', pressed);
  touch.tap(next);
  expect(pressed).toHaveBeenCalledOnce();
  next.dispose();
});
