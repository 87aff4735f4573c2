/*
 * Turns the player's page and the test server into the phone of a walk: touches, mouse and
 * keyboard go to the page, while trouble with the line goes to the service.
 */
import type { Player } from '../player';
import type { Service } from '../service';
import { type Survey, survey } from './survey';
import type { Phone } from './walk';

/** The player's page has the size of the stage, so their points are the same. */
export function phoneOf({ page, errors }: Player, service: Service, losesAnswers: boolean): Phone {
  const { keyboard, mouse, touchscreen } = page;
  return {
    errors,
    async look() {
      try {
        return await page.evaluate<Survey>(`(${survey})(layersOnStage(), innerWidth, innerHeight)`);
      } catch (error) {
        // A page that navigates during the look takes its script context along. That counts as an
        // empty screen, and any other error goes on to the caller.
        if (!String(error).includes('Execution context was destroyed')) throw error;
        return { targets: [], writings: [] };
      }
    },
    tap: ({ x, y }) => touchscreen.tap(x, y),
    async drag(from, to) {
      await mouse.move(from.x, from.y);
      await mouse.down();
      await mouse.move(to.x, to.y, { steps: 3 });
      await mouse.up();
    },
    async type({ x, y }, text) {
      await touchscreen.tap(x, y);
      // The old text is removed first, so that an empty word clears the field as well.
      await keyboard.press('Control+A');
      await keyboard.press('Delete');
      await keyboard.insertText(text);
      await keyboard.press('Enter');
    },
    wait: ms => page.waitForTimeout(ms),
    cutLine: async () => (losesAnswers ? service.cutLine() : service.fadeLine()),
    async mendLine(hoursAway) {
      if (hoursAway) {
        // The clock counts seconds: 5 hours are 18,000.
        service.world.pass(hoursAway * 3600);
        await service.restartServer();
      }
      service.mendLine();
    },
  };
}
