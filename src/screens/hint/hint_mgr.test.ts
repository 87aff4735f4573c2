/*
 * Checks HintMgr alone: whom it tells of a change, and whose counts it keeps. Each test has a new
 * player without counts.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Player } from '../../core/player/player';
import { Logger } from '../../framework/logger';
import { HintMgr } from './hint_mgr';

let hints: HintMgr;

beforeEach(() => {
  Player.inst = new Player();
  hints = new HintMgr();
});

test('listeners hear each change once, in order, whatever one of them does', () => {
  const heard: unknown[] = [];
  const logged = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const listen = (...values: unknown[]) => heard.push(values);
  hints.addHintListener(3, () => {
    throw new Error('no');
  });
  hints.addHintListener(3, listen);
  // The same listener a second time is not added, nor called at once again.
  hints.addHintListener(3, listen);
  for (const count of [0, 0, 2]) hints.setHint(3, count);
  // 2 - 5 stops at 0, which is a change; the next call finds 0 again and tells nobody.
  hints.modifyHint(3, -5);
  hints.modifyHint(3, -1);
  hints.removeHintListener(3, listen);
  hints.setHint(3, 9);
  expect(heard).toEqual([
    [3, 0, 0],
    [3, 0, undefined],
    [3, 2, 0],
    [3, 0, 2],
  ]);
  // Once on being added, then for the counts 0, 2, 0 and 9.
  expect(logged).toHaveBeenCalledTimes(5);
});

test("the server's records set counts, which stay through a relogin and go with the player", () => {
  Player.inst.uid = 1n;
  hints.setHints([
    { Type: 1, SetType: 0, Count: 4 },
    { Type: 0, SetType: 105, Count: 1 },
  ]);
  Player.inst.dispatch(Player.LogoutEvt);
  expect([1, 105, 2].map(id => hints.getHint(id))).toEqual([4, 1, 0]);
  Player.inst.uid = 2n;
  hints.setHint(2, 1);
  expect([1, 105, 2].map(id => hints.getHint(id))).toEqual([0, 0, 1]);
});
