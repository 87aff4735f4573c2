// The sample game has no floors and no realms: the rows and the server's records are the test's own.
import '../../../testing';
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { ConfigTable } from '../../../core/config/config_table';
import { Data } from '../../../core/config/data';
import { LocalStorageKey } from '../../../core/define';
import { Player } from '../../../core/player/player';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { runFrames } from '../../../engine/testing';
import { ScreenManager } from '../../../framework/screens';
import { LocalStore } from '../../../framework/store';
import { testClock } from '../../../framework/testing';
import { Leader } from '../../../hero/role/leader';
import { MessageID } from '../../../messages/message_id_pb';
import { DungeonMopInfoSchema, DunTimeInfoSchema, RealmDataSchema } from '../../../messages/stage_pb';
import { ConfirmResWnd } from '../../../screens/common/confirm_res_wnd';
import {
  answerWith,
  ended,
  enterGame,
  give,
  readTips,
  refuseNext,
  screenOf,
  takeErrors,
} from '../../../testing';
import { DungeonRewardView } from '../../reward/results/dungeon_reward_view';
import { RewardCenter } from '../../reward/reward_center';
import { closeRewards } from '../../reward/testing';
import { rewardsIn } from '../../testing';
import { DungeonChooseWnd } from './dungeon_choose_wnd';
import { DungeonInfoWnd } from './dungeon_info_wnd';
import { RealmInfoWnd } from './realm_info_wnd';

/**
 * More floors than the 450 that get opened, so that closed ones remain to be listed and turned to.
 */
const ids = Array.from({ length: 500 }, (_, index) => index + 1);
const Bosses = [{ Id: 1101, AffixIds: [1, 2] }];
const gold = { Rewards: [{ Type: 'resource', Id: '1', Amount: 5n }] };

/**
 * Replaces a whole config table. Ids follow the position from 1, so the first row is the one that
 * `get(1)` finds.
 */
function setTable(name: string, rows: Record<string, unknown>[]): void {
  const byId = Object.fromEntries(rows.map((row, index) => [index + 1, { _id_: index + 1, ...row }]));
  Object.assign(Data, { [name]: new ConfigTable(name, byId) });
}

/**
 * Waits for the opening to end before it looks for the screen.
 */
async function open<T extends DungeonInfoWnd | RealmInfoWnd>(
  window: { URL: string; new (): T },
  id: number,
): Promise<T> {
  await ended(ScreenManager.inst.open(window, id));
  return screenOf(window);
}

// The rows must stand before the first record arrives, since `DungeonMgr` drops records of floors
// without a row.
beforeAll(async () => {
  await enterGame();
  // The time is in milliseconds, so each floor has a limit of 60 seconds.
  setTable(
    'dungeon_config',
    ids.map(() => ({ level: [1, 1], time: 60_000, wave: 2, npc_amount: [5], boss_reward: ['301'], cost: 2 })),
  );
  setTable('boss_config', [{ level: [1, 9], hp_enchance: 2, wave_enchance: [1.5] }]);
  // Each tier pays its own number, so the amount in a preview tells which key it came from.
  for (const tier of [1, 2, 3])
    setTable(`info_reward_key${tier}`, [{ type: 'resource', item: '2', amount: [tier], show: 1 }]);
});
afterEach(() => vi.restoreAllMocks());

// The floors fetched here stay in `Leader`, and the later dungeon tests build on them.
test('the floors are fetched until that succeeds, and their list opens at the highest one', async () => {
  // A refusal must leave the details marked as not fetched, or the window below would not ask
  // again.
  refuseNext(MessageID.C2S_GET_DUN_INFO, 7);
  await ended(Leader.inst.dungeon.fetchDunDetails());
  expect(takeErrors()).toHaveLength(1);
  // Floors 1 to 450 are open and all but the last were finished in 30 seconds. Floors 451 to 500
  // have bosses but no time record, so they stay closed.
  const fetch = answerWith(MessageID.C2S_GET_DUN_INFO, {
    BossInfos: { Items: ids.map(DunId => ({ DunId, Bosses, MapId: 6 })) },
    TimeInfos: {
      Times: ids.slice(0, 450).map(DunId => ({ DunId, Unlock: true, Best: DunId < 450 ? 30n : 0n })),
    },
  });
  await ended(ScreenManager.inst.open(DungeonChooseWnd));
  const { m_list_dungeon, m_list_chk, ctr_level } = await screenOf(DungeonChooseWnd);
  // From 450: 450 + 10 floors listed, 450 / 200 rounded up to 3 tabs, and 449 / 200 rounded down
  // to tab 2.
  expect([m_list_dungeon.itemCount, m_list_chk.itemCount, ctr_level.selectedIndex]).toEqual([460, 3, 2]);
  // The list is scrolled to index 446, so that row has a cell and row 440 has none.
  expect([m_list_dungeon.cellAt(440), m_list_dungeon.cellAt(446)]).toEqual([null, expect.anything()]);
  await ended(Leader.inst.dungeon.fetchDunDetails());
  // The refused request and the window's own make two; the last call returns early because all
  // details are there.
  expect(fetch).toHaveBeenCalledTimes(2);
  await ended(ScreenManager.inst.close(DungeonChooseWnd.URL));
});

test('a floor is mopped up after its challenge, and before it offers its pass', async () => {
  const tips = readTips();
  const { dungeon } = Leader.inst;
  dungeon.updateDunMop(create(DungeonMopInfoSchema, { RestFreeCnt: 1, MaxFreeCnt: 2 }));
  // Finished in 30 of 60 seconds, so the mop-up runs without the offer of a pass.
  const window = await open(DungeonInfoWnd, 449);
  expect([window.m_more.text, window.m_btn_fast.m_count.text]).toEqual(['怪物数量：10', '今日剩余：1/2']);
  answerWith(MessageID.C2S_MOP_DUNGEON, { Reward: gold });
  window.m_btn_fast.click();
  await closeRewards();

  // Exactly the price of a pass.
  await give(`addres ${ResType.T_COUPON} 50`);
  const buy = answerWith(MessageID.C2S_BUY_PASS_DUNGEON, gold);
  // Floor 450 is open but was never finished, so the same button now leads to the offer.
  window.m_btn_right.click();
  window.m_btn_fast.click();
  (await screenOf(ConfirmResWnd)).m_acceptBtn.click();
  await closeRewards();
  expect(buy.mock.calls[0][1]).toMatchObject({ DunId: 450 });
  // Floor 451 is closed, so entering must end with the tip about the floor before it.
  window.m_btn_right.click();
  window.m_btn_enter.click();
  expect(tips).toEqual(expect.arrayContaining(['还未通过本层限时挑战哦', '完成上一层限时挑战后解锁！']));
  window.m_btn_cancel.click();
});

test("a floor's battle counts down what is left of its time", async () => {
  const { dungeon } = Leader.inst;
  // The battle began 20 seconds ago, so 40 of the 60 seconds are left when the countdown starts.
  answerWith(MessageID.C2S_BOSS_BATTLE_BEGIN, {
    DunId: 450,
    WaveCnt: 3,
    BeginTime: Math.floor(Player.inst.serverNow) - 20,
  });
  answerWith(MessageID.C2S_GIVEUP_BOSS_BATTLE, undefined);
  // The floor has 2 waves, so wave 3 is that of the bosses.
  expect([await ended(dungeon.beginBattle(450, 3)), dungeon.isBossWave()]).toEqual([0, true]);
  dungeon.beginCd();
  await runFrames(testClock, 10);
  // A precision of -4 allows a difference of up to 5000 ms, so the exact number of ticks does not
  // matter.
  expect(dungeon.fightCountDown).toBeCloseTo(30_000, -4);
  // Giving up ends the battle, which puts the countdown back to -1.
  expect([await ended(dungeon.giveUp()), dungeon.fightCountDown]).toEqual([true, -1]);
});

// The limit is 60 seconds: a time equal to it reads as merely finished, one second less as a
// challenge won.
test.each([
  [60n, 'true', '挑战完成'],
  [59n, '', '限时挑战成功，获得双倍奖励，解锁下一层！'],
])('a floor finished in %i s, forwarding "%s", reads "%s"', async (Last, forward, text) => {
  LocalStore.set(LocalStorageKey.LSK_AUTO_DUN_FORWARD, forward);
  // Not quiet, so a floor that was closed until now counts as new. In the first case that is 451;
  // by the second it is already open.
  Leader.inst.dungeon.updateDunTime(create(DunTimeInfoSchema, { DunId: 450, Last, Unlock: true }), false);
  Leader.inst.dungeon.updateDunTime(create(DunTimeInfoSchema, { DunId: 451, Unlock: true }), false);
  const shown = RewardCenter.inst.showDungeonRewardWnd(['resource:1:5'], [], Number(Last), 450);
  const result = await screenOf(DungeonRewardView);
  expect(result.m_unlock_hint.text).toBe(text);
  result.m_btn_confirm.click();
  await ended(shown);
  // The list of floors comes up after the result only when forwarding is off.
  expect(ScreenManager.inst.getView(DungeonChooseWnd.URL) !== null).toBe(!forward);
});

test('a realm previews the rewards of the best key that is placed', async () => {
  const tips = readTips();
  const WaveBosses = [1, 2].map(Wave => ({ Wave, Bosses }));
  Leader.inst.realm.init(
    create(RealmDataSchema, { BossData: { BossInfo: [{ RealmId: 1, MaxWave: 2, WaveBosses }] } }),
  );
  // The config has a factor for the first wave only, and the second falls back to 1.
  expect(Leader.inst.realm.getRealm(1)?.bosses.map(boss => boss.waveEnchance)).toEqual([1.5, 1]);
  // No key of the first tier is given, so adding one below must fail.
  ResourceMgr.inst.setResource(ResType.T_BOSS_KEY_2, 5);
  ResourceMgr.inst.setResource(ResType.T_BOSS_KEY_3, 7);
  const window = await open(RealmInfoWnd, 1);
  const { m_key1, m_key2, m_key3 } = window.m_key_com;
  // The count of placed keys, what is left of the second and third tier, and the previewed
  // rewards.
  const look = () => [
    window.m_cnt.text,
    m_key2.m_equip.item?.amount,
    m_key3.m_equip.item?.amount,
    ...rewardsIn(window.m_list_reward),
  ];
  window.m_btn_enter.click();
  m_key1.m_btn_add.click();
  expect(tips).toEqual(['请添加钥石。', expect.stringMatching(/数量不足$/)]);
  m_key2.m_btn_add.click();
  // One key of the second tier has moved from the stock to its place, 5 to 4, and the preview
  // shows that tier's amount.
  expect(look()).toEqual(['已添加钥石：1/10', 4, 7, 'resource:2:2']);
  window.m_k1.click();
  // Tapping the placed key returns it to the stock, and with none placed the preview falls back to
  // the first tier.
  expect(look()).toEqual(['已添加钥石：0/10', 5, 7, 'resource:2:1']);
  window.m_btn_auto.click();
  m_key2.m_btn_add.click();
  // The ten places hold all 7 keys of the third tier and 3 of the second, which leaves 2. The
  // preview follows the best tier, not the last key added.
  expect(look()).toEqual(['已添加钥石：10/10', 2, 0, 'resource:2:3']);
});
