/*
 * Lets real red dots from the basic package follow the counts of HintMgr and the hero's stages.
 * `init` has to run before `factory.create`, which makes a RedHintCom only once that class is
 * registered for the URL.
 */
import '../../kit/headless';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { useTables } from '../../core/config/testing';
import { UnlockFuncId } from '../../features/home/unlock_func_id';
import { Leader } from '../../hero/role/leader';
import { factory } from '../../kit/packages/factory';
import { packages } from '../../kit/packages/packages';
import { UI_redhint } from '../../screen_bindings/basic';
import { init } from '.';
import { HintMgr } from './hint_mgr';
import type { RedHintCom } from './red_hint_com';

let dot: RedHintCom;

beforeAll(async () => packages.add(await packages.load('ui/basic')));

beforeEach(() => {
  HintMgr.inst = new HintMgr();
  init();
  dot = factory.create<RedHintCom>(UI_redhint.URL) as RedHintCom;
});

test('a dot shows while one of its hints counts something, and forgets those of its last record', () => {
  const told: boolean[] = [];
  dot.hookOnStatusChange(shown => told.push(shown));
  dot.addHintTypes([1, 2]);
  HintMgr.inst.setHint(2, 1);
  expect(dot.visible).toBe(true);
  HintMgr.inst.setHint(2, 0);
  expect(dot.visible).toBe(false);
  // The first false comes from adding the ids, which looks at the counts at once.
  expect(told).toEqual([false, true, false]);

  dot.removeAllHint();
  dot.addHintType(3);
  HintMgr.inst.setHint(1, 1);
  expect(dot.visible).toBe(false);
  HintMgr.inst.setHint(3, 1);
  expect(dot.visible).toBe(true);
  dot.removeHintType(3);
  expect(dot.visible).toBe(false);

  // Emptied before the dot goes, so this also shows that going itself tells nothing.
  told.length = 0;
  dot.dispose();
  dot.addHintType(1);
  expect(told).toEqual([]);
});

test('a dot stays unseen until its function opens, and is free of it afterwards', () => {
  useTables();
  const stages = Leader.inst.stage;
  stages.maxPassedStageId = 29;
  HintMgr.inst.setHint(1, 1);
  dot.addHintType(1, UnlockFuncId.ADVENTURE_GOLD);
  // The count alone makes it visible; alpha 0 hides it until stage 30 is passed.
  expect([dot.visible, dot.alpha]).toEqual([true, 0]);
  stages.maxPassedStageId = 30;
  expect(dot.alpha).toBe(1);
  // The new function replaces the one waited for, so falling back to 29 no longer matters.
  dot.addHintType(1, UnlockFuncId.EQ_AUTO_SPLIT);
  stages.maxPassedStageId = 29;
  expect(dot.alpha).toBe(1);
});
