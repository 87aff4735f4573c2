import '../../../testing';
import { beforeAll, expect, test } from 'vitest';
import { ScreenManager } from '../../../framework/screens';
import { Leader } from '../../../hero/role/leader';
import { DescTipsWnd } from '../../../screens/common/desc_tips_wnd';
import { ended, enterGame, readTips, screenOf, waitFor } from '../../../testing';
import { AdventureDungeonInfoWnd } from '../../adventure/screens/adventure_dungeon_info_wnd';
import type { StageBtn } from './stage_btn';
import { StageChooseWnd } from './stage_choose_wnd';
import { StageInfoWnd } from './stage_info_wnd';

beforeAll(() => enterGame({ commands: ['pass 2'] }));

test('the map reaches ten stages beyond the open ones, and leads only to those', async () => {
  const tips = readTips();
  await ended(ScreenManager.inst.open(StageChooseWnd.URL));
  const map = await screenOf(StageChooseWnd);
  const strip = (id: number) => map.m_list_stage.cellAt(id);
  const states = [2, 3, 4].map(id => (strip(id) as StageBtn).ctr_status.selectedIndex);
  expect([map.m_list_stage.itemCount, states]).toEqual([1 + 13, [2, 1, 0]]);

  const [, gold, dungeon] = map.m_list_more.children;
  strip(4)?.click();
  gold.click();
  dungeon.click();
  (await screenOf(AdventureDungeonInfoWnd)).m_btn_cancel.click();
  expect(tips).toEqual(['该关卡未解锁', '通过第30关开启']);

  strip(2)?.click();
  await waitFor(() => map.disposed);
  expect(Leader.inst.stage.showStageId).toBe(2);
});

test('the details of a stage turn as far as the open ones, and explain each monster', async () => {
  await ended(ScreenManager.inst.open(StageInfoWnd.URL, 2));
  const info = await screenOf(StageInfoWnd);
  info.m_btn_right.click();
  expect([info.m_name.text, info.m_btn_left.enabled, info.m_btn_right.enabled]).toEqual([
    '3.青草原野',
    true,
    false,
  ]);
  info.m_list_npc.childAt(0)?.click();
  expect((await screenOf(DescTipsWnd)).m_text.text).toMatch(/^种族：.+\n元素：.+\n生命：[1-9]\d*\n/);
});
