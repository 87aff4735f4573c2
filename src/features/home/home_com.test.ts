/*
 * Drives the real home page through its buttons, with game commands that change the player's
 * state, and checks what the page shows and which requests reach the server handlers. One page,
 * built once, serves all tests, and progress carries over: stages passed, tickets given and the
 * stage in view are what earlier tests left. The tests therefore depend on their order, while
 * spies are undone after each. Most changes show after some frames, so the test clock is run on
 * before looking.
 */
import '../../testing';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Player } from '../../core/player/player';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { runFrames } from '../../engine/testing';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import type { Button } from '../../kit/controls/button';
import type { TextField } from '../../kit/text/text';
import { MessageID } from '../../messages/message_id_pb';
import { RewardTipsWnd } from '../../modes/reward/results/reward_tips_wnd';
import { RewardView } from '../../modes/reward/results/reward_view';
import { StageRewardView } from '../../modes/reward/results/stage_reward_view';
import {
  ended,
  enterGame,
  give,
  owned,
  readTips,
  refuseNext,
  screenOf,
  serverHandlers,
  takeErrors,
  waitFor,
} from '../../testing';
import { BattlePassView } from '../battlepass/battle_pass_view';
import { HomeCom } from './home_com';
import { Tab } from './home_pages';
import { HomeView } from './home_view';

let page: HomeCom;

// Otherwise a mocked confirmation or a full bag would reach into the next test.
afterEach(() => vi.restoreAllMocks());

beforeAll(async () => {
  // With stage 1 passed, stage 2 is the newest, which the first test expects to see.
  await enterGame({ commands: ['pass 1'] });
  const home = await ended((await screenOf(HomeView)).turnTo(Tab.Home));
  // Also narrows the type, since `turnTo` can yield other pages as well.
  if (!(home instanceof HomeCom)) throw new Error('no home page');
  page = home;
});

test('the page shows the newest stage, and the one that the player looks at last', async () => {
  // The picture's alpha is read too: 1 means that it is fully in view again after a change of
  // stage.
  const shown = () => [page.m_btn_map.m_title.m_title1.text, page.m_map.m_map.alpha];
  await give('addres 100 25');
  await runFrames(testClock, 1);
  expect(shown()).toEqual(['2.青草原野', 1]);
  expect(page.m_btn_map.m_unlock.text).toBe('还有2关开启新功能');
  expect(page.ctr_fast.selectedIndex).toBe(0);
  expect(page.m_exp.m_title.text).toBe('25 / 100 (25.00%)');

  await give('pass 3');
  // Passing stage 3 brings the page to stage 4. The arrows then lead to 3, 2 and back to 3, each
  // pressed only 0.1 seconds after the one before.
  for (const arrow of [page.m_btn_left, page.m_btn_left, page.m_btn_right]) {
    await runFrames(testClock, 0.1);
    arrow.click();
  }
  await runFrames(testClock, 1);
  expect(shown()).toEqual(['3.青草原野', 1]);
  // Stage 3 is passed and stage 2 was not when it was checked above, hence page 1 here and page 0
  // there.
  expect(page.ctr_fast.selectedIndex).toBe(1);

  // The first press leads from 3 to 4, the newest stage; the second has nowhere to go, and the
  // right arrow is dimmed to 0.5.
  page.m_btn_right.click();
  page.m_btn_right.click();
  await runFrames(testClock, 1);
  expect(shown()).toEqual(['4.青草原野', 1]);
  expect([page.m_btn_left.alpha, page.m_btn_right.alpha]).toEqual([1, 0.5]);
});

test('a beginner who fights an old stage is offered the new one', async () => {
  const start = vi.spyOn(serverHandlers, MessageID.C2S_START_STAGE_COMBAT);
  // True stands for the first choice, '前往新的', so the page should move to the new stage instead of
  // starting a fight.
  const confirm = vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  // The test before ended on stage 4, so this shows stage 3, which is already passed.
  page.m_btn_left.click();
  page.m_btn_fight.click();
  await waitFor(() => Leader.inst.stage.showStageId === 4);
  expect(confirm).toHaveBeenCalledWith(expect.any(String), '前往新的', '进入当前');
  expect(start).not.toHaveBeenCalled();
});

test('buttons lead on and can have a dot once their function is open, and answer before', async () => {
  const tips = readTips();
  const open = vi.spyOn(ScreenManager.inst, 'open');
  // Page 0 of the controller is locked, page 1 open.
  const lock = () => page.m_btn_battlepass.controller('lock')?.selectedIndex;
  const dot = () => page.m_btn_battlepass.child('red_hint')?.alpha;
  page.m_btn_battlepass.click();
  // While locked, a press gives one tip that names the stage needed, and no screen is opened.
  expect([tips, lock(), dot(), open.mock.calls.length]).toEqual([['通过第5关开启'], 0, 0, 0]);
  await give('pass 9');
  expect([lock(), dot()]).toEqual([1, 1]);
  page.m_btn_battlepass.click();
  await ended(ScreenManager.inst.closeView(await screenOf(BattlePassView)));
});

test('after fast browsing the picture is that of the stage shown', async () => {
  page.m_btn_left.click();
  await runFrames(testClock, 1);
  // This step is taken back 0.1 seconds later, so the page must end with the picture of the stage
  // that the first press led to, not of the one passed through.
  page.m_btn_left.click();
  await runFrames(testClock, 0.1);
  page.m_btn_right.click();
  await runFrames(testClock, 1);
  expect([page.m_map.m_map.url, page.m_map.m_map.alpha]).toEqual(['vista/2', 1]);
});

test('without stamina or room in the bag the player reads why, and nothing is sent', async () => {
  const tips = readTips();
  const sent = [MessageID.C2S_START_STAGE_COMBAT, MessageID.C2S_MOP_STAGE].map(id =>
    vi.spyOn(serverHandlers, id),
  );
  // Presses both buttons and empties the list of tips, so that each call returns only the tips of
  // its own presses, fight first.
  const press = async () => {
    for (const button of [page.m_btn_fight, page.m_btn_fast]) button.click();
    await runFrames(testClock, 0.1);
    return tips.splice(0);
  };
  // Kept to be put back below: the second half of this test and the later ones need stamina.
  const stamina = owned(ResType.T_JL);
  ResourceMgr.inst.setResource(ResType.T_JL, 0);
  expect(await press()).toEqual(['钥石数量不足', '钥石数量不足']);
  expect(page.m_btn_fight.controller('enough')?.selectedIndex).toBe(1);
  ResourceMgr.inst.setResource(ResType.T_JL, stamina);
  // With stamina restored, the bag is the only thing left that can stop either button.
  vi.spyOn(EquipMgr.inst, 'isRoleBagFull').mockReturnValue(true);
  expect(await press()).toEqual(['当前背包已满，无法拾取掉落，无法进入战斗', '背包已满']);
  for (const handler of sent) expect(handler).not.toHaveBeenCalled();
});

test('a start that the server refuses is told', async () => {
  const tips = readTips();
  refuseNext(MessageID.C2S_START_STAGE_COMBAT, 7);
  page.m_btn_fight.click();
  await waitFor(() => tips.includes('传送失败！'));
  // The refusal is logged as an error as well as shown, exactly once.
  expect(takeErrors()).toHaveLength(1);
});

test('the highest passed stage is mopped up for free, then by ticket, then by advertisement', async () => {
  await give(`addres ${ResType.T_MOP_TICKET} 1`);
  page.m_btn_left.click();
  const stamina = owned(ResType.T_JL);
  const times = (count: number, button: Button) => Array.from({ length: count }, () => button);
  // The expected order of buttons: three free uses, one for each ticket owned, then one
  // advertisement. With a single ticket that makes 3 + 1 + 1 = 5 rounds.
  const buttons = [
    ...times(3, page.m_btn_fast),
    ...times(owned(ResType.T_MOP_TICKET), page.m_btn_fast_ticket),
    page.m_btn_fast_advert,
  ];
  for (const button of buttons) {
    const gold = owned(ResType.T_GOLD);
    // Of the three kinds of button, only the one whose turn it is may be in view.
    expect(buttons.filter(({ shown }) => shown).every(shown => shown === button)).toBe(true);
    button.click();
    // The second press must not count as another use; the stamina total at the end would show it.
    button.click();
    const result = await screenOf(StageRewardView);
    expect(owned(ResType.T_GOLD) - gold).toBeGreaterThanOrEqual(900);
    await ended(ScreenManager.inst.closeView(result));
    await runFrames(testClock, 0.1);
  }
  // Each round costs one stamina, so five rounds take five in spite of ten presses, and no ticket
  // is left.
  expect([owned(ResType.T_JL), owned(ResType.T_MOP_TICKET)]).toEqual([stamina - buttons.length, 0]);
});

test('star boxes are claimed one by one or all at once, and the map tells of those elsewhere', async () => {
  // The first claim answers no and takes one box only; the second answers yes and takes all that
  // are left.
  const confirm = vi
    .spyOn(TipToaster.inst, 'confirm')
    .mockResolvedValueOnce(false)
    .mockResolvedValueOnce(true);
  const look = () => [page.m_reward1.m_desc.text, page.m_btn_map.m_red_hint.visible];
  const claim = async () => {
    page.m_reward1.click();
    await ended(ScreenManager.inst.closeView(await screenOf(RewardView)));
    await runFrames(testClock, 0.1);
  };
  expect([look(), page.m_reward2.m_desc.text]).toEqual([['可领取', true], '160秒内通关']);
  await claim();
  // This box is done, but boxes of other stages still wait, so the map keeps its dot.
  expect(look()).toEqual(['已完成', true]);
  page.m_btn_left.click();
  await claim();
  // After the claim of all boxes nothing waits elsewhere, and the dot goes.
  expect(look()).toEqual(['已完成', false]);
  // A press on a box already claimed shows what was in it and asks nothing, so the confirmations
  // stay at two.
  page.m_reward1.click();
  expect((await screenOf(RewardTipsWnd)).m_reward.itemCount).toBe(1);
  expect(confirm).toHaveBeenCalledTimes(2);
});

test.each([
  ['name10001', '冒险者10001'],
  ['nameless', 'nameless'],
])('the player "%s" reads "%s"', (name, shown) => {
  // The page is bound to the player, so its text follows the assignment without a frame in
  // between.
  Player.inst.name = name;
  expect(page.child<TextField>('_name')?.text).toBe(shown);
});
