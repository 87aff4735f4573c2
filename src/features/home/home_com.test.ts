import '../../kit/headless';
import { create } from '@bufbuild/protobuf';
import { beforeAll, expect, test, vi } from 'vitest';
import { fillData } from '../../core/config/data';
import { readTips } from '../../core/login/testing';
import { Player } from '../../core/player/player';
import { runFrames, settle } from '../../engine/testing';
import { testClock } from '../../framework/testing';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import type { TextField } from '../../kit/text/text';
import { StageDataSchema } from '../../messages/stage_pb';
import { loadScreens } from '../../screens/testing';
import { homeButtonKinds } from './home_buttons';
import { HomeCom } from './home_com';
import { load } from './package';
import { UnlockFuncId } from './unlock_func_id';

const stages = [1, 2, 3, 4];

beforeAll(async () => {
  await settle(loadScreens('basic', 'common', 'char', 'skill'));
  await settle(load());
  const world_config = Object.fromEntries(stages.map(id => [id, { _id_: id, name: `关卡${id}`, map: id }]));
  const map_config = Object.fromEntries(stages.map(id => [id, { res: `map/${id}` }]));
  const function_unlock = { 5: { page: 1 } };
  fillData({ world_config, map_config, function_unlock, career_level: {} }, null);
});

function pass(...ids: number[]): void {
  const Stages = ids.map(StageId => ({ StageId, Passed: true }));
  Leader.inst.stage.update(create(StageDataSchema, { CurStageId: 1, Stages }));
}

test('the page shows the newest stage, and the one that the player looks at last', async () => {
  Leader.inst.career = Career.HUNTER;
  pass(1);
  const page = HomeCom.create();
  page.init();
  const shown = () => [page.m_btn_map.m_title.m_title1.text, page.m_map.m_map.url, page.m_map.m_map.alpha];
  await runFrames(testClock, 1);
  expect(shown()).toEqual(['2.关卡2', 'map/2', 1]);
  expect(page.m_btn_map.m_unlock.text).toBe('还有4关开启新功能');

  pass(2, 3);
  for (const arrow of [page.m_btn_left, page.m_btn_left, page.m_btn_right]) {
    await runFrames(testClock, 0.1);
    arrow.click();
  }
  await runFrames(testClock, 1);
  expect(shown()).toEqual(['3.关卡3', 'map/3', 1]);

  page.m_btn_right.click();
  page.m_btn_right.click();
  await runFrames(testClock, 1);
  expect(shown()).toEqual(['4.关卡4', 'map/4', 1]);
  expect([page.m_btn_left.alpha, page.m_btn_right.alpha]).toEqual([1, 0.5]);
});

test('buttons lead on once their function is open, and answer before', () => {
  const tips = readTips();
  const open = vi.fn();
  homeButtonKinds.btn_explore = { func: UnlockFuncId.SHOP, open };
  const page = HomeCom.create();
  page.init();
  const locks = () => [page.m_btn_mail, page.m_btn_explore].map(it => it.controller('lock')?.selectedIndex);
  page.m_btn_mail.click();
  page.m_btn_explore.click();
  expect(tips).toEqual(['暂未开放', '通过第5关开启']);
  expect([locks(), open.mock.calls.length]).toEqual([[0, 0], 0]);
  Leader.inst.stage.maxPassedStageId = 5;
  page.m_btn_explore.click();
  expect([locks(), open.mock.calls.length]).toEqual([[0, 1], 1]);
});

test.each([
  ['name10001', '冒险者10001'],
  ['nameless', 'nameless'],
])('the player "%s" reads "%s"', (name, shown) => {
  Player.inst.name = name;
  const page = HomeCom.create();
  page.init();
  expect(page.child<TextField>('_name')?.text).toBe(shown);
});
