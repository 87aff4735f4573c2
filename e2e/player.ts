import { join } from 'node:path';
import type { PointData } from 'pixi.js';
import type { Browser, BrowserContext, Page, ViewportSize } from 'playwright-core';
import { expect } from 'vitest';
import { ENDED } from '../src/core/network/calls';
import { root } from '../tools/generators/generator';
import { openEyes } from './eyes';
import { paintOnDemand } from './paint';
import { watchSecondTaps } from './second_taps';

/** A busy machine takes its time. */
const PATIENCE_MS = 30_000;
/** Between two taps on one place, so that the game does not take them for a double tap. */
const PAUSE_MS = 400;
/** What is logged of a line that is down, of a request that was lost with it, and of a battle that ends for that. */
const LINE_TROUBLE = new RegExp(`^WebSocket connection|errcode = ${ENDED}\\b|report result error`);
const FINGER_WIDTH = 40;
const phone = { width: 480, height: 800 };
export const tallPhone = { width: 1080, height: 2340 };
export const desktop = { width: 1440, height: 900 };

/** Someone at a phone: sees what the canvas shows, and has nothing but fingers and a keyboard. */
export class Player {
  /** What has gone wrong on the page. */
  readonly errors: string[] = [];
  private hasBadLine = false;
  private lastTap = { x: 0, y: 0, at: 0 };

  private constructor(readonly page: Page) {
    page.on('pageerror', error => this.errors.push(String(error)));
    page.on('console', message => {
      const isExcused = this.hasBadLine && LINE_TROUBLE.test(message.text());
      if (message.type() === 'error' && !isExcused) this.errors.push(message.text());
    });
  }

  /** The test is going to cut the line or to restart the server: what is logged of that is no fault of the game. */
  expectsLineTrouble(): void {
    this.hasBadLine = true;
  }

  /** Opens the game on a phone that keeps nothing of it but `stored`; `prepare` gives the page a host. */
  static async open(
    browser: Browser,
    address: string,
    stored: Record<string, string> = {},
    prepare?: (context: BrowserContext) => Promise<void>,
  ): Promise<Player> {
    const localStorage = Object.entries(stored).map(([name, value]) => ({ name, value }));
    const storageState = { cookies: [], origins: [{ origin: new URL(address).origin, localStorage }] };
    const context = await browser.newContext({ viewport: phone, hasTouch: true, storageState });
    context.setDefaultTimeout(PATIENCE_MS);
    await context.addInitScript(openEyes);
    await context.addInitScript(paintOnDemand);
    await context.addInitScript(watchSecondTaps);
    await prepare?.(context);
    const player = new Player(await context.newPage());
    await player.page.goto(address);
    return player;
  }

  /** Waits for an object with this name or text. */
  async sees(wanted: string): Promise<PointData> {
    try {
      const place = await this.page.waitForFunction(name => findOnScreen(name), wanted);
      return (await place.jsonValue()) as PointData;
    } catch (error) {
      throw new Error(`"${wanted}" is not to be seen, but: ${await this.screen}`, { cause: error });
    }
  }

  /** All texts of the screen. */
  get screen(): Promise<string> {
    return this.page.evaluate(() => readScreen());
  }

  /** Waits until the screen says what it said before. */
  async seesAgain(screen: string): Promise<void> {
    await expect.poll(() => this.screen, { timeout: PATIENCE_MS }).toBe(screen);
  }

  async taps(...wanted: string[]): Promise<void> {
    for (const name of wanted) {
      const { x, y } = await this.sees(name);
      const { lastTap } = this;
      if (Math.hypot(x - lastTap.x, y - lastTap.y) < FINGER_WIDTH) {
        await this.page.waitForTimeout(Math.max(lastTap.at + PAUSE_MS - performance.now(), 0));
      }
      await this.page.touchscreen.tap(x, y);
      this.lastTap = { x, y, at: performance.now() };
    }
  }

  /** Taps all of them as fast as fingers can, without looking what happens. */
  async hammers(...wanted: string[]): Promise<void> {
    const places = [];
    for (const name of wanted) places.push(await this.sees(name));
    for (const { x, y } of places) await this.page.touchscreen.tap(x, y);
  }

  async drags(wanted: string, distance: number): Promise<void> {
    const { x, y } = await this.sees(wanted);
    const { mouse } = this.page;
    await mouse.move(x, y);
    await mouse.down();
    await mouse.move(x + distance, y, { steps: 4 });
    await mouse.up();
  }

  async types(field: string, text: string): Promise<void> {
    await this.taps(field);
    await this.page.waitForSelector('input:focus');
    await this.page.keyboard.press('Control+A');
    await this.page.keyboard.type(text);
    await this.page.keyboard.press('Enter');
  }

  async reloads(): Promise<void> {
    await this.page.reload();
  }

  /** Keeps what is on the screen in shots/e2e; with `size`, as it looks on another screen. */
  async takesPicture(name: string, size?: ViewportSize): Promise<void> {
    const { page } = this;
    if (size) await page.setViewportSize(size);
    await page.evaluate(() => paint());
    const suffix = size ? `-${size.width}x${size.height}` : '';
    await page.screenshot({ path: join(root, 'shots/e2e', `${name}${suffix}.png`) });
    if (size) await page.setViewportSize(phone);
  }

  async leaves(): Promise<void> {
    await this.page.context().close();
  }
}
