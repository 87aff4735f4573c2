import '../../testing';
import { Container, Texture, uid } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { runFrames } from '../../engine/testing';
import { HomeView } from '../../features/home/home_view';
import { CallbackList } from '../../framework/callbacks';
import { testClock } from '../../framework/testing';
import { TimerService } from '../../framework/timers';
import { movers } from '../../kit/update';
import { enterGame, screenOf, waitFor } from '../../testing';
import { endBrawl, startBrawl } from './testing';

/** Counts those that have been made and not destroyed; the renderer numbers them as they are made. */
function counter(
  kind: 'renderable' | 'texture',
  prototype: { destroyed: boolean; destroy(): void },
): () => number {
  const { destroy } = prototype;
  let gone = 0;
  prototype.destroy = function (...options) {
    if (!this.destroyed) gone++;
    destroy.apply(this, options);
  };
  // Asking takes a number too.
  return () => uid(kind) - gone++;
}

test('after 50 battles there is no more of anything than after five', async () => {
  await enterGame({ commands: ['pass 20'] });
  const home = await screenOf(HomeView);
  const displayObjects = counter('renderable', Container.prototype);
  const textures = counter('texture', Texture.prototype);
  const adding = vi.spyOn(CallbackList.prototype, 'add');

  async function fight(battles: number): Promise<void> {
    for (let battle = 0; battle < battles; battle++) {
      // With summons, statuses, rays, telegraphs and projectiles of every kind; it ends in the midst of them.
      startBrawl({ monsters: [1001, 1003, 1004, 1102, 1103, 1104, 1105], life: 0.3, distance: 120 });
      await waitFor(() => home.battleCom);
      await runFrames(testClock, 4, 1 / 20);
      expect(home.battleCom?.mapCom.m_layer2.children.length).toBeGreaterThan(1);
      endBrawl();
    }
    await runFrames(testClock, 5, 1 / 20);
  }

  // A clip gets its textures when it is first shown, and a summoned archer seldom has to walk.
  startBrawl({ monsters: [1007], distance: 300 });
  await waitFor(() => home.battleCom);
  await runFrames(testClock, 2, 1 / 20);
  endBrawl();

  await fight(5);
  // Whatever outlives a battle has been listened to by now.
  const lists = [...new Set(adding.mock.contexts as CallbackList[])];
  adding.mockRestore();
  const count = () => ({
    displayObjects: displayObjects(),
    textures: textures(),
    timers: TimerService.inst.size,
    observers: lists.reduce((sum, list) => sum + list.entries.length, 0),
    movers: movers.clips.size + movers.transitions.size,
  });
  const early = count();
  await fight(45);
  expect(count()).toEqual(early);
});
