/*
 * Checks how server records move the frontier of a new stage manager over a small config table.
 * The table must be filled first, because the manager builds its stages from it when constructed.
 */
import { create } from '@bufbuild/protobuf';
import { beforeEach, expect, test } from 'vitest';
import { fillData } from '../../core/config/data';
import { StageDataSchema } from '../../messages/stage_pb';
import { StageMgr } from './stage_mgr';

const world_config = Object.fromEntries(
  [1, 2, 3, 4, 9999].map(id => [id, { _id_: id, name: `关卡${id}`, map: 1 }]),
);

beforeEach(() => fillData({ world_config, map_config: { 1: { res: 'map/1' } } }, null));

const passed = (CurStageId: number, ...ids: number[]) =>
  create(StageDataSchema, { CurStageId, Stages: ids.map(StageId => ({ StageId, Passed: true })) });

test('a stage opens when the one before it is passed', () => {
  const manager = new StageMgr();
  manager.update(passed(1));
  expect(manager).toMatchObject({ maxUnlockStageId: 1, maxPassedStageId: 1, showStageId: 1 });
  // Passing 1 and 2 opens 3, hence a passed maximum of 3 - 1 = 2. The unknown 77 is ignored, and
  // the stage on show stays 1 because it was already set.
  manager.update(passed(3, 1, 2, 77));
  expect(manager).toMatchObject({ maxUnlockStageId: 3, maxPassedStageId: 2, showStageId: 1 });
  // No stage 5 exists to open after 4, and 9999, which has no stage 9998 before it, must not
  // become the frontier.
  manager.update(passed(4, 3, 4));
  expect(manager.maxUnlockStageId).toBe(4);
  expect(manager.getStage(2)).toMatchObject({ titleWithId: '2.关卡2', map: 'map/1' });
});
