/*
 * Plays the shared runs as a hunter, and then five more, four stages and a rift, one after the
 * other. What was seen in them is gathered in one list, which has to hold every kind that is asked
 * for.
 */
import '../../testing';
import { expect, test } from 'vitest';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { give } from '../../testing';
import { testWholeRuns } from './careers';
import { learn, witness } from './witness';

testWholeRuns(Career.HUNTER, 10701);

test('meets every projectile, ray, telegraph and displacement on the road and in the rift', async () => {
  const { stage, rift } = Leader.inst;
  await learn(21000, 22000, 23000, 25000, 26000);
  await give('pass 60');
  const met: string[] = [];

  for (const id of [1, 9, 17, 25]) met.push(...(await witness(stage.beginCombat(id))));
  met.push(...(await witness(rift.beginCombat(1))));

  const projectiles = ['FO_P2P', 'FO_DYNAMIC', 'FO_ENTER', 'FO_INTERVAL', 'FO_DYNAMIC_RETURN'];
  const directions = [1, 2, 3, 4, 5, 6, 7].map(direction => `displacement ${direction}`);
  const others = ['LO_RAY', 'ARROW', 'CYCLE', 'stacks', 'stun', 'own summon', 'hostile summon'];
  // Filters down to the kinds that were not met, so that a failure names just those.
  expect([...projectiles, ...directions, ...others].filter(kind => !met.includes(kind))).toEqual([]);
});
