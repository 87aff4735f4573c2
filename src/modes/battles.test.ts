// Every mode from its button to its result, against the server; the test decides who falls.
import '../testing';
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import type { Player } from '../../server/player';
import type { World } from '../../server/testing/world';
import { CombatFlow } from '../battle/combat_flow';
import { NativeMsgCenter } from '../core/native/native_msg_center';
import { ResType } from '../core/player/res_type';
import { runFrames } from '../engine/testing';
import { HomeView } from '../features/home/home_view';
import { Deferred } from '../framework/async';
import { ScreenManager } from '../framework/screens';
import { testClock } from '../framework/testing';
import { TipToaster } from '../framework/tips';
import { Leader } from '../hero/role/leader';
import { AdventureType } from '../messages/adventure_pb';
import { MessageID } from '../messages/message_id_pb';
import { FunctionUnlockPanel } from '../screens/common/function_unlock_panel';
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
} from '../testing';
import { startBattle } from './admission';
import { openAdventure } from './adventure/adventure_screens';
import { AdventureDungeonBuffChooseWnd } from './adventure/screens/adventure_dungeon_buff_choose_wnd';
import { AdventureDungeonInfoWnd } from './adventure/screens/adventure_dungeon_info_wnd';
import { AdventureGoldInfoWnd } from './adventure/screens/adventure_gold_info_wnd';
import type { DunBuffOptCom } from './adventure/screens/dun_buff_opt_com';
import { AdventureDunRewardView } from './reward/results/adventure_dun_reward_view';
import { AdventureGoldRewardView } from './reward/results/adventure_gold_reward_view';
import { RiftRewardView } from './reward/results/rift_reward_view';
import { StageRewardView } from './reward/results/stage_reward_view';
import { closeRewards } from './reward/testing';
import { RiftInfoWnd } from './rift/rift_info_wnd';
import { openRift } from './rift/rift_screens';
import { RiftSkillWnd } from './rift/rift_skill_wnd';
import { battleEnded, loseUntil, rewardsIn, winUntil } from './testing';

/**
 * Goes past the conditions of the stage window. The result tells whether a battle has started.
 */
const fightStage = (id: number) =>
  ended(
    startBattle(
      () => true,
      () => Leader.inst.stage.beginCombat(id),
    ),
  );

/** The server pushes also what its answer tells. */
function pushBeforeAnswering(id: MessageID): void {
  // Taken before the spy is set: looked up inside the spy, it would be the spy itself and call
  // itself without end.
  const handle = serverHandlers[id];
  vi.spyOn(serverHandlers, id).mockImplementation((player, arg) => {
    const reply = handle(player, arg);
    // Emptied when the handler is through, but before its reply is returned.
    (player as Player).answered.clear();
    return reply;
  });
}

/**
 * One world and one player serve all tests here. They run in order and build on each other: stages
 * passed, tickets given and even a running battle carry over, so a test moved or run alone may
 * fail.
 */
let world: World;

beforeAll(async () => {
  // With stage 2 passed, stage 3 is the one to fight in the first tests.
  world = await enterGame({ commands: ['pass 2'] });
});
// The spies sit on shared singletons and on the server's handlers, so one left behind would reach
// into the next test.
afterEach(() => vi.restoreAllMocks());

describe('a stage', () => {
  test('that is lost without a reward gives its price back', async () => {
    // Read before the start, which takes the price; the same amount at the end shows that it came
    // back.
    const stamina = owned(ResType.T_JL);
    await fightStage(3);
    const result = await loseUntil(StageRewardView);
    // Page 1 of the result stands for a defeat.
    expect([result.ctr_result.selectedIndex, result.m_keyback.visible]).toEqual([1, true]);
    await battleEnded();
    expect([owned(ResType.T_JL), Leader.inst.stage.maxUnlockStageId]).toEqual([stamina, 3]);
  });

  test('that is won opens the next one and announces its function; meanwhile no other battle starts', async () => {
    const tips = readTips();
    const analytics = vi.spyOn(NativeMsgCenter.inst, 'sdkStatistic');
    const start = vi.spyOn(serverHandlers, MessageID.C2S_START_STAGE_COMBAT);
    // The elements are worked out in turn: stage 3 starts, then stage 2 is turned away while that
    // battle runs. `tips` goes on filling, so by the comparison it holds the one refusal.
    expect([await fightStage(3), await fightStage(2), tips]).toEqual([true, false, ['重复的战斗']]);
    // The second start was stopped in the client; the server heard of one.
    expect(start).toHaveBeenCalledOnce();
    const result = await winUntil(StageRewardView);
    const { battleCom } = await screenOf(HomeView);
    // While the result stands, the home view still names stage 3; after the battle `showStageId`
    // is 4.
    expect([battleCom?.m_title.text, battleCom?.m_level_pro.m_level_pro.value]).toEqual(['3.青草原野', 3]);
    expect(rewardsIn(result.m_list_reward)).toContain('resource:1:100');
    // Behind a question it outlasts its battle, and still comes first.
    const asking = vi.spyOn(TipToaster.inst, 'isAsking', 'get').mockReturnValue(true);
    await battleEnded();
    await runFrames(testClock, 1);
    // A second later the result is still up and the panel has not come before it.
    expect([result.isShow(), ScreenManager.inst.getView(FunctionUnlockPanel.URL)]).toEqual([true, null]);
    // With the question gone, the panel can follow.
    asking.mockRestore();
    const panel = await screenOf(FunctionUnlockPanel);
    expect(Leader.inst.stage).toMatchObject({ maxPassedStageId: 3, showStageId: 4 });
    // All calls are searched as one text, so the events must come in this order, with anything
    // between them.
    expect(JSON.stringify(analytics.mock.calls)).toMatch(
      /"level_start":3.*"Current_level":4.*"level_id":3.*"level_pass":3/,
    );
    expect(Leader.inst.stage.getStage(3)?.svrTotalPassCnt).toBe(1);
    // Closed here, so that it does not lie over the screens of the next test.
    await ended(ScreenManager.inst.closeView(panel));
  });

  test('whose report is refused ends', async () => {
    await fightStage(4);
    refuseNext(MessageID.C2S_END_STAGE_COMBAT, 7);
    // A refused report gives null instead of a result, and leaves one error, which is taken out on
    // the next line.
    expect(await ended(Leader.inst.stage.notifyCombatResult(true))).toBeNull();
    expect(takeErrors()).toHaveLength(1);
    // No result window ends this battle, and one still running would turn away the next start.
    CombatFlow.inst.destroyCombat();
  });
});

describe('the gold adventure', () => {
  // One ticket, for the one mop-up further down.
  beforeAll(() => give('pass 40', `addres ${ResType.T_MOP_TICKET} 1`));

  test('shows the gold that it has brought, and can then be mopped up or played for an advertisement', async () => {
    const tips = readTips();
    const gold = owned(ResType.T_GOLD);
    await ended(openAdventure(AdventureType.Gold));
    let window = await screenOf(AdventureGoldInfoWnd);
    window.m_btn_fast_ticket.click();
    // The ticket is there, but the adventure has not been won yet.
    expect(tips).toEqual(['需要通关解锁扫荡']);
    window.m_btn_fight.click();
    // The second tap falls into the start of the first. It must not add a tip, which the count of
    // 1 below confirms.
    window.m_btn_fight.click();
    pushBeforeAnswering(MessageID.C2S_END_ADVENTURE_COMBAT);
    const result = await winUntil(AdventureGoldRewardView);
    expect([result.m_cnt.text, tips.length]).toEqual(['本次共击败8/8轮宝库地精', 1]);
    // The gain is told twice, by push and by answer; the window must still show just what the
    // purse has gained.
    expect(rewardsIn(result.m_list_reward)).toEqual([`resource:1:${owned(ResType.T_GOLD) - gold}`]);
    result.m_btn_confirm.click();

    // The first window closed when the battle began, so this waits for a new one.
    window = await screenOf(AdventureGoldInfoWnd);
    window.m_btn_fast_ticket.click();
    await closeRewards();
    // The fight and the mop-up have used up the attempts, and now the advertisement is offered.
    expect([window.m_cnt.text, window.m_btn_advert.shown]).toEqual(['今日可探寻：0次', true]);
    window.m_btn_advert.click();
    await waitFor(() => CombatFlow.inst.combat);
    const lost = await loseUntil(AdventureGoldRewardView);
    expect([lost.m_cnt.text, lost.ctr_result.selectedIndex]).toEqual(['本次共击败0/8轮宝库地精', 1]);
    await battleEnded();
    await runFrames(testClock, 1);
    // The way in comes back only when the result is confirmed, not over it.
    expect(ScreenManager.inst.getView(AdventureGoldInfoWnd.URL)).toBeNull();
    lost.m_btn_confirm.click();
    (await screenOf(AdventureGoldInfoWnd)).m_btn_cancel.click();
  });
});

describe('the dungeon adventure', () => {
  const buffs = () => Leader.inst.adventure.dun?.buffs ?? [];
  // A buff picked again rises a level instead of being listed twice: levels 2 and 1 are three
  // picks, though there are two buffs.
  const picks = () => buffs().reduce((sum, { level }) => sum + level, 0);

  test('refuses a difficulty until its stage is passed', async () => {
    const tips = readTips();
    await ended(openAdventure(AdventureType.Dungeon));
    const window = await screenOf(AdventureDungeonInfoWnd);
    // One step up, to a difficulty behind stage 45, while the tests before have passed 40.
    window.m_addBtn1.click();
    window.m_btn_fight.click();
    await runFrames(testClock, 0.1);
    expect([tips, window.ctr_lock.selectedIndex]).toEqual([['通过45关可解锁'], 1]);
    await give('pass 45');
    // The same window is used again: the gate is asked at the tap, so the stages passed since then
    // count.
    window.m_btn_fight.click();
    await waitFor(() => window.disposed);
  });

  test('gives the hero the buff that the player taps', async () => {
    // The battle that the test before has started goes on here.
    const choice = await winUntil(AdventureDungeonBuffChooseWnd);
    const wanted = Leader.inst.adventure.dun?.buffOpts[1];
    choice.m_list_buff.childAt(1)?.click();
    // This tap on another option comes too late, as the first has locked the list.
    choice.m_list_buff.childAt(0)?.click();
    await waitFor(() => picks() === 1);
    expect(buffs()[0].id).toBe(wanted?.id);
    expect(Leader.inst.adventure.getSkillIds()).toEqual([wanted?.skillId]);
  });

  test('goes on when the choice is closed from outside', async () => {
    void ScreenManager.inst.closeView(await winUntil(AdventureDungeonBuffChooseWnd));
    // Nobody has picked, so the window has taken one at random. The sum of levels rises from 1 to
    // 2 whichever it was.
    await waitFor(() => picks() === 2);
  });

  test('picks by the count-down, which waits for an advertisement, until the result', async () => {
    const energy = owned(ResType.T_GEM_ENG);
    const choice = await winUntil(AdventureDungeonBuffChooseWnd);
    choice.m_chk_auto.click();
    // Of the 10 seconds half a second is left, which the title rounds up to 1.
    await runFrames(testClock, 9.5);
    const advert = new Deferred<null>();
    vi.spyOn(Leader.inst.adventure, 'adsRefreshDunBuffOpts').mockReturnValue(advert.promise);
    choice.m_btn_advert.click();
    // The advertisement outlasts by far the time that was left, yet nothing is picked.
    await runFrames(testClock, 5);
    expect([choice.m_chk_auto.title, picks()]).toEqual(['1秒后自动选择', 2]);
    // Null brings no new options, so the old ones return and the count-down goes on.
    advert.resolve(null);
    await waitFor(() => picks() === 3);
    // The check mark holds for the next window, which counts from 10 again.
    expect((await winUntil(AdventureDungeonBuffChooseWnd)).m_chk_auto.title).toBe('10秒后自动选择');

    // No tap here: the count-down makes the fourth pick.
    await waitFor(() => picks() === 4);
    const result = await winUntil(AdventureDunRewardView);
    expect(rewardsIn(result.m_list_reward)).toEqual([`resource:105:${owned(ResType.T_GEM_ENG) - energy}`]);
    expect(result.m_list_sk.itemCount).toBeGreaterThan(0);
    result.m_btn_confirm.click();
    (await screenOf(AdventureDungeonInfoWnd)).m_btn_cancel.click();
    // The skills of the buffs end with the run.
    expect(Leader.inst.adventure.getSkillIds()).toEqual([]);
  });

  test('offers what the server has by now, and nothing when the run has been given up', async () => {
    // Says yes to the question that `surrender` asks.
    vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
    const { dun } = Leader.inst.adventure;
    await ended(openAdventure(AdventureType.Dungeon));
    (await screenOf(AdventureDungeonInfoWnd)).m_btn_fight.click();
    await waitFor(() => CombatFlow.inst.combat);
    const choice = await winUntil(AdventureDungeonBuffChooseWnd);
    const [, ...others] = dun?.buffOpts ?? [];
    // Stands for a change from the server. Without the first option the ids differ, so the window
    // makes a new offer, and the titles can be read at once.
    if (dun) dun.buffOpts = others;
    const offered = choice.m_list_buff.children.map(option => (option as DunBuffOptCom).m_title.text);
    expect(offered).toEqual(others.map(({ skillDef }) => skillDef.name));
    await ended(CombatFlow.inst.surrender());
    (await screenOf(AdventureDungeonInfoWnd)).m_btn_cancel.click();
    // Giving up must not leave the choice open without its battle.
    expect(choice.disposed).toBe(true);
  });
});

describe('the rift', () => {
  test('starts however the blessings close, and opens its next floor; with a ticket the shown floor is fought', async () => {
    await ended(openRift());
    (await screenOf(RiftInfoWnd)).m_btn_fight.click();
    // Closing the blessings without a choice must still lead into the battle.
    await ended(ScreenManager.inst.closeView(await screenOf(RiftSkillWnd)));
    const result = await winUntil(RiftRewardView);
    expect([result.m_record.text, result.m_unlock_hint.shown]).toEqual([
      expect.stringMatching(/^完成时间：\d+秒$/),
      true,
    ]);
    vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
    await ended(CombatFlow.inst.surrender());
    await runFrames(testClock, 1);
    // The way in waits while the result is shown, even when the battle has been given up behind
    // it.
    expect(ScreenManager.inst.getView(RiftInfoWnd.URL)).toBeNull();
    void ScreenManager.inst.closeView(result);

    const window = await screenOf(RiftInfoWnd);
    const { m_title, ctr_status } = window.m_rift_name;
    const open = 0;
    expect([m_title.text, ctr_status.selectedIndex]).toEqual(['2', open]);
    // Floor 2 is the last that is open, so there is a way to the left and none to the right.
    expect([window.m_btn_left.grayed, window.m_btn_right.grayed]).toEqual([false, true]);
    const tips = readTips();
    window.m_btn_fight.click();
    await runFrames(testClock, 0.1);
    // None of the one ticket needed is there: the tap gives a tip and starts no battle.
    expect([window.m_btn_fight.m_res.text, tips, CombatFlow.inst.combat]).toEqual([
      '0/1',
      [expect.stringMatching(/数量不足$/)],
      null,
    ]);

    await give(`addres ${ResType.T_RIFT_TICKET} 1`);
    // Back to floor 1: the battle must take the floor shown, not the newest.
    window.m_btn_left.click();
    window.m_btn_fight.click();
    await waitFor(() => CombatFlow.inst.combat);
    expect(Leader.inst.rift.curRiftId).toBe(1);
    CombatFlow.inst.destroyCombat();
  });

  test('counts down to its next blessings, also while the page is hidden', async () => {
    const { rift } = Leader.inst;
    const left = rift.refreshTime;
    // The clock jumps 90 seconds without a frame, as on a hidden page. The 1.1 seconds of frames
    // after it add one full second, which makes 91.
    testClock.advance(90_000);
    await runFrames(testClock, 1.1);
    expect(left - rift.refreshTime).toBe(91);
  });
});

test('a dungeon that was won is mopped up on the next day, at the same difficulty', async () => {
  await give(`addres ${ResType.T_MOP_TICKET} 1`);
  world.pass(24 * 3600);
  // The attempts of the new day must have arrived before the window is opened.
  await waitFor(() => Leader.inst.adventure.dun?.restCnt === 2);
  const energy = owned(ResType.T_GEM_ENG);
  await ended(openAdventure(AdventureType.Dungeon));
  const window = await screenOf(AdventureDungeonInfoWnd);
  window.m_btn_fast_ticket.click();
  await closeRewards();
  // The energy in the preview is worked out by the client; it must equal what the server has paid.
  expect(rewardsIn(window.m_list_reward)).toContain(`resource:105:${owned(ResType.T_GEM_ENG) - energy}`);
  window.m_btn_cancel.click();
});
