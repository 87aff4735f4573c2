/*
 * Drives the stage screens with a test login in which stages 1 and 2 are passed, so that 3 is the
 * last open one. The cases open a window through the screen manager, wait until it shows, then
 * click its parts and read texts, states and tips. The last case needs no window and feeds a
 * monster cell directly.
 */
import '../../../testing';
import { beforeAll, expect, test } from 'vitest';
import { EnhanceArg } from '../../../battle/combat_arg';
import { ScreenManager } from '../../../framework/screens';
import { Leader } from '../../../hero/role/leader';
import { DescTipsWnd } from '../../../screens/common/desc_tips_wnd';
import { ended, enterGame, readTips, screenOf, waitFor } from '../../../testing';
import { AdventureDungeonInfoWnd } from '../../adventure/screens/adventure_dungeon_info_wnd';
import { NpcInfoCom } from './npc_info_com';
import { StageBtn } from './stage_btn';
import { StageChooseWnd } from './stage_choose_wnd';
import { StageInfoWnd } from './stage_info_wnd';

beforeAll(() => enterGame({ commands: ['pass 2'] }));

test('the map reaches ten stages beyond the open ones, and leads only to those', async () => {
  const tips = readTips();
  await ended(ScreenManager.inst.open(StageChooseWnd));
  const map = await screenOf(StageChooseWnd);
  // A stage's cell is found by its index in the list, which equals the stage id.
  const strip = (id: number) =>
    map.m_list_stage.children
      .filter(cell => cell instanceof StageBtn)
      .find(cell => map.m_list_stage.indexOf(cell) === id);
  expect(strip(2)?.m_reward_pro.text).toBe('1/3');
  const states = [2, 3, 4].map(id => strip(id)?.ctr_status.selectedIndex);
  // Stage 3 is the last open one, so 3 + 10 = 13 stages show, beside one further cell. The states
  // are 2 for passed, 1 for open and 0 for locked.
  expect([map.m_list_stage.itemCount, states]).toEqual([1 + 13, [2, 1, 0]]);

  const [, gold, dungeon] = map.m_list_more.children;
  strip(4)?.click();
  gold.click();
  dungeon.click();
  (await screenOf(AdventureDungeonInfoWnd)).m_btn_cancel.click();
  // The first tip answers the locked stage 4, the second the gold entry; the dungeon entry opens
  // its window without a tip.
  expect(tips).toEqual(['该关卡未解锁', '通过第30关开启']);

  strip(2)?.click();
  await waitFor(() => map.disposed);
  expect(Leader.inst.stage.showStageId).toBe(2);
});

test('the details of a stage turn as far as the open ones, and explain each monster', async () => {
  await ended(ScreenManager.inst.open(StageInfoWnd, 2));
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

test('a boss names the affixes that are known, and counts the others', () => {
  const cell = NpcInfoCom.create();
  // Three affixes with two ids given leave 3 - 2 = 1 to be counted as random.
  cell.showFoe({ id: 1101, level: 1, strength: new EnhanceArg(), affixIds: [1, 2], affixCnt: 3 });
  expect(cell.m_affix.text).toBe('迅捷/狂暴/1个随机词条');
});
