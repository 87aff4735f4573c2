/*
 * Tests the opening and closing of screens by address, and the queues of questions and tips. Fake
 * screens write each step to a shared log and add themselves to a shared list; both are emptied
 * before each test, together with a new manager, so ids start at 1 again. Promises that a test
 * holds back keep a screen in the middle of opening or closing, which makes overlapping requests
 * repeatable. The toaster tests use fake panels and move the clock by hand.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Deferred } from './async';
import { type Layer, LayerHost } from './layers';
import { Logger } from './logger';
import { type Screen, ScreenManager } from './screens';
import { testClock } from './testing';
import { TimerService } from './timers';
import { type AlertPanel, type ConfirmPanel, TipToaster } from './tips';

let log: string[];
let made: FakeScreen[];
let screens: ScreenManager;

class FakeScreen implements Screen {
  name = '';
  isConcernBackKey = true;
  disposed = false;
  modal?: boolean;
  popup?: boolean;
  private ready = false;
  private parent = false;
  keeps = false;
  answer: ((text: string) => void) | null = null;
  /**
   * A test puts a pending promise here, or in the next field, to hold the screen halfway.
   */
  whileOpening: Promise<unknown> = Promise.resolve();
  whileClosing: Promise<unknown> = Promise.resolve();

  /**
   * The default is worked out before the screen joins the list, so the first one gets 1.
   */
  constructor(readonly id = made.length + 1) {
    made.push(this);
  }
  isInit(): boolean {
    return this.ready;
  }
  initUI(): void {
    this.ready = true;
    log.push(`init ${this.id}`);
  }
  isShow(): boolean {
    return this.parent;
  }
  addToParent(): void {
    this.parent = true;
  }
  removeFromParent(): void {
    this.parent = false;
  }
  async open(answer?: (text: string) => void): Promise<void> {
    log.push(`open ${this.id}`);
    this.answer = answer ?? null;
    await this.whileOpening;
  }
  async close(): Promise<void> {
    log.push(`close ${this.id}`);
    // Called before the wait below, so a callback can ask for another close while this one is
    // still running.
    this.answer?.(`closed ${this.id}`);
    await this.whileClosing;
  }
  handleBackKey(): boolean {
    log.push(`back ${this.id}`);
    return true;
  }
  destroyWhileClose(): boolean {
    return !this.keeps;
  }
  dispose(): void {
    this.disposed = true;
    log.push(`dispose ${this.id}`);
  }
}

/**
 * The manager finds the creator by URL alone; the prototype gives open its types and supplies a
 * name for the error about an unregistered address.
 */
const [A, B] = ['ui://a', 'ui://b'].map(URL => ({ URL, prototype: FakeScreen.prototype }));

beforeEach(() => {
  log = [];
  made = [];
  screens = new ScreenManager();
  screens.register('ui://a', async () => new FakeScreen());
  screens.register('ui://b', async () => new FakeScreen());
});

describe('ScreenManager', () => {
  test('each opening makes a new screen, and one that is open answers and goes first', async () => {
    const answer = vi.fn();
    const first = await screens.open(A, answer);
    expect(screens.getView('ui://a')).toBe(first);
    // Both requests wait for screen 1 to close. One then takes the address, and the other finds it
    // taken again and closes screen 2 before making screen 3.
    const [second, third] = await Promise.all([screens.open(A), screens.open(A)]);
    expect(answer.mock.calls).toEqual([['closed 1']]);
    expect(screens.getView('ui://a')).toBe(third);
    expect([first, second, third].map(screen => screen.disposed)).toEqual([true, true, false]);
  });

  test('a second close waits for the first, also when the screen asks for it itself', async () => {
    const screen = await screens.open(A);
    const gate = new Deferred();
    screen.whileClosing = gate.promise;
    // The inner close must not be awaited by the screen's own close: it ends only when that
    // closing has ended, so each would wait for the other.
    screen.answer = () => void screens.closeView(screen);
    const closings = [screens.close('ui://a'), screens.close('ui://a')];
    expect(screens.isBusy('ui://a')).toBe(true);
    expect(screens.getView('ui://a')).toBe(screen);
    gate.resolve();
    await Promise.all(closings);
    // Nothing is open under the address now, so this returns at once and the log gains no second
    // close.
    await screens.close('ui://a');
    expect(log).toEqual(['init 1', 'open 1', 'close 1', 'dispose 1']);
    expect(screens.getView('ui://a')).toBeNull();
  });

  test('a screen that is closed while it opens is handed to its opener', async () => {
    screens.register('ui://a', async () => {
      const screen = new FakeScreen();
      // Never settles, so the opener can get its screen only through the closing. The close itself
      // can go ahead as soon as open has been called.
      screen.whileOpening = new Promise(() => {});
      return screen;
    });
    const opening = screens.open(A);
    await screens.close('ui://a');
    expect((await opening).disposed).toBe(true);
  });

  // The first case fails before there is a screen, the second when one is already made and placed,
  // which then has to be disposed.
  test.each<[string, () => Promise<Screen>]>([
    ['cannot be made', () => Promise.reject(new Error('no package'))],
    [
      'fails while it opens',
      async () => Object.assign(new FakeScreen(), { open: () => Promise.reject(new Error('no data')) }),
    ],
  ])('a screen that %s leaves nothing behind', async (_, creator) => {
    const logged = vi.spyOn(Logger, 'error').mockImplementation(() => {});
    screens.register('ui://a', creator);
    await expect(screens.open(A)).rejects.toThrow('no');
    // The opener receives the error as a rejection, and it is also logged, but only once.
    expect(logged).toHaveBeenCalledOnce();
    expect([screens.getView('ui://a'), screens.isBusy('ui://a')]).toEqual([null, false]);
    expect(made.every(screen => screen.disposed)).toBe(true);
    logged.mockRestore();
  });

  test('a screen that is kept is opened again', async () => {
    const first = await screens.open(A);
    first.keeps = true;
    await screens.close('ui://a');
    expect(await screens.open(A)).toBe(first);
    // The second opening has no init, since the kept screen is ready already, and no dispose
    // stands between the two.
    expect(log).toEqual(['init 1', 'open 1', 'close 1', 'open 1']);
  });

  test('the back key goes to the window on top, and everything but one screen can be closed', async () => {
    const below = await screens.open(A);
    // Any defined modal value marks a window, and windows go before plain views. So screen 1 gets
    // the key although screen 2 was opened later.
    below.modal = true;
    await screens.open(B);
    log = [];
    expect(screens.handleBackKey()).toBe(true);
    // The top window now declines the key, and the view below it is not asked in its place. It
    // gets the key only once the window is closed.
    below.isConcernBackKey = false;
    expect(screens.handleBackKey()).toBe(false);
    await screens.closeAllExcept('ui://b');
    expect(screens.handleBackKey()).toBe(true);
    expect(log).toEqual(['back 1', 'close 1', 'dispose 1', 'back 2']);
  });
});

describe('TipToaster', () => {
  class FakeButton {
    press = (_again = false) => {};
    constructor(public title: string) {}
    on(_: 'click', callback: (press: { again: boolean }) => void): void {
      // Replaces the callback set before, so a press reaches just the one registered last.
      this.press = (again = false) => callback({ again });
    }
  }

  function fakePanel() {
    const title = { text: '' };
    const ok = new FakeButton('OK');
    const cancel = new FakeButton('Cancel');
    const parts = { getTitle: () => title, getAcceptBtn: () => ok, getCancelBtn: () => cancel, setFont() {} };
    return { panel: Object.assign(new FakeScreen(), parts) as AlertPanel & ConfirmPanel, title, ok, cancel };
  }

  // Lets the promise callbacks that are already queued run first, so the toaster has moved on
  // before the next check.
  const nextTask = () => new Promise(resolve => setImmediate(resolve));

  beforeEach(() => {
    const shown: unknown[] = [];
    LayerHost.inst = new LayerHost();
    LayerHost.inst.top = {
      addChild: () => {},
      removeChild: () => {},
      showWindow: window => void shown.push(window),
      hideWindow: window => void shown.splice(shown.indexOf(window), 1),
      modalLayer: { parent: null, color: 0, alpha: 0 },
    } as Layer;
  });

  test('questions stand one after another, each with its own labels and answer', async () => {
    const toaster = new TipToaster();
    const first = toaster.confirm('first?', 'yes');
    const second = toaster.confirm('second?');
    const { panel, title, ok, cancel } = fakePanel();
    // Both questions were asked before there was a panel; they wait for it.
    toaster.setConfirmPanel(panel);
    await nextTask();
    expect([title.text, ok.title, cancel.title, toaster.isAsking]).toEqual(['first?', 'yes', 'Cancel', true]);
    ok.press();
    // The question is answered already, so this press must not change its result: the first
    // promise still gives true.
    cancel.press();
    await nextTask();
    expect([title.text, ok.title]).toEqual(['second?', 'OK']);
    // A press marked as again leaves the question open. The cancel after it gives the answer,
    // hence false.
    ok.press(true);
    cancel.press();
    expect(await Promise.all([first, second])).toEqual([true, false]);
    expect(toaster.isAsking).toBe(false);
  });

  test('tips follow each other so that each can be read, and equal ones do not queue', async () => {
    const toaster = new TipToaster();
    const shown: string[] = [];
    toaster.setTipFactory(() => ({ show: async text => void shown.push(text), dispose() {} }));
    // The empty text is never shown, and the three equal ones give a single tip.
    for (const text of ['one', '', 'two', 'two', 'two']) toaster.tip(text);
    await nextTask();
    expect(shown).toEqual(['one']);
    // The second tip appears after the first advance of 250; the two further turns show that no
    // repeat of it was waiting.
    for (let turn = 0; turn < 3; turn++) {
      testClock.advance(250);
      TimerService.inst.update();
      await nextTask();
      expect(shown).toEqual(['one', 'two']);
    }
  });
});
