/*
 * Checks what the bar holds after one change of a slot, with the server's reply and the player's
 * answer mocked. Each case starts from the same two skills, a basic one in slot 3 and another in
 * slot 4.
 */
import { expect, test, vi } from 'vitest';
import { fillData } from '../../core/config/data';
import * as rpc from '../../core/network/rpc';
import { TipToaster } from '../../framework/tips';
import { SkillBar } from './skill_bar';

const [BASIC, OTHER_BASIC, SHOT, TRAP] = [21000, 27000, 22000, 23000];

fillData(
  {
    skill: {
      [BASIC]: { name: '射击', stype: 1 },
      [OTHER_BASIC]: { name: '连射', stype: 1 },
      [SHOT]: { stype: 2 },
      [TRAP]: { stype: 2 },
    },
  },
  null,
);

test.each([
  ['fills an empty slot', 6, TRAP, 0, { 3: BASIC, 4: SHOT, 6: TRAP }],
  ['replaces what the slot holds', 4, TRAP, 0, { 3: BASIC, 4: TRAP }],
  ['moves to another slot', 5, SHOT, 0, { 3: BASIC, 5: SHOT }],
  ['is taken off', 4, 0, 0, { 3: BASIC }],
  ['that is refused changes nothing', 6, TRAP, 1, { 3: BASIC, 4: SHOT }],
  ['takes the place of the other basic skill', 6, OTHER_BASIC, 0, { 3: OTHER_BASIC, 4: SHOT }],
])('a skill %s', async (_what, pos, skillId, errcode, result) => {
  const bar = new SkillBar();
  bar.slots = new Map([
    [3, BASIC],
    [4, SHOT],
  ]);
  vi.spyOn(rpc, 'rpcCall').mockResolvedValue({ errcode, reply: null, payload: null });
  // Only the second basic skill leads to this question. The yes then sends 27000 to slot 3, where
  // 21000 sits, and not to the wanted slot 6.
  vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  await bar.changeSkill(pos, skillId);
  expect(Object.fromEntries(bar.slots)).toEqual(result);
});
