/*
 * Plays the shared runs as a mage, and then one more stage with mage skills on the bar, in which
 * beams, falling objects, a used shield and a summon must appear.
 */
import '../../testing';
import { expect, test } from 'vitest';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { testWholeRuns } from './careers';
import { learn, witness } from './witness';

testWholeRuns(Career.MAGE, 10401);

test('fights with lines, falling objects, a shield and a summon', async () => {
  await learn(31000, 33000, 34000, 35000, 36000);

  const met = await witness(Leader.inst.stage.beginCombat(40));

  expect(met).toEqual(expect.arrayContaining(['LO_P2P', 'bounce', 'FO_ENTER', 'shield', 'own summon']));
});
