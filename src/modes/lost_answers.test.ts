// A connection that is given up while a request is under way: the client cannot tell whether it has counted.
import '../testing';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Player } from '../../server/player';
import { Refusal } from '../../server/refusal';
import { fetchRole, type World } from '../../server/testing/world';
import { CombatFlow } from '../battle/combat_flow';
import { LoginMgr } from '../core/login/login_mgr';
import { ENDED } from '../core/network/calls';
import type { ArgOf, CallId } from '../core/network/rpc';
import { ResType } from '../core/player/res_type';
import { ResourceMgr } from '../core/player/resource_mgr';
import { runFrames } from '../engine/testing';
import { EquipMgr } from '../equipment/equip/equip_mgr';
import { closeAllAndShowHome } from '../features/home/home_mgr';
import { ScreenManager } from '../framework/screens';
import { testClock } from '../framework/testing';
import { TipToaster } from '../framework/tips';
import { ForgeMgr } from '../gems_crafting/camp/artisan/forge_mgr';
import { Leader } from '../hero/role/leader';
import { SpecializeMgr } from '../hero/skill/specialize/specialize_mgr';
import { AdventureType } from '../messages/adventure_pb';
import type { CombatData } from '../messages/battle_pb';
import { MessageID } from '../messages/message_id_pb';
import { HintMgr } from '../screens/hint/hint_mgr';
import { HintType } from '../screens/hint/hint_type';
import { ended, enterGame, give, readTips, screenOf, serverHandlers, takeErrors, waitFor } from '../testing';
import { startBattle } from './admission';
import { AdventureGoldInfoWnd } from './adventure/screens/adventure_gold_info_wnd';
import { fetchOpenBattle } from './open_battle';
import { AdventureGoldRewardView } from './reward/results/adventure_gold_reward_view';
import { StageRewardView } from './reward/results/stage_reward_view';
import { battleEnded, fellMonsters, winUntil } from './testing';

/**
 * The tests share this one server and the account on it, and each starts from what the ones before
 * have left. Gold and pieces are therefore compared as differences.
 */
let world: World;
const gold = () => ResourceMgr.inst.getResource(ResType.T_GOLD);
const fight = (begin: () => Promise<CombatData | null>) => ended(startBattle(() => true, begin));

/** From that request of this kind on, nothing of the server reaches the client. Tells whether it has come. */
function fallSilent(id: MessageID, nth: number, counted: boolean): () => boolean {
  // Fetched before the spy takes its place. Afterwards `serverHandlers[id]` is the spy, and a call
  // through it would come back here instead of reaching the server's own code.
  const handle = serverHandlers[id];
  let requests = 0;
  vi.spyOn(serverHandlers, id).mockImplementation((player, arg) => {
    // With `nth` 3 the first two requests are handled as usual, the third falls silent, and a
    // fourth, which comes over a new connection, is handled again.
    if (++requests !== nth) return handle(player, arg);
    // The link is muted before the handler runs, so that what the handler sends on the way is lost
    // together with its answer.
    vi.spyOn((player as Player).link, 'send').mockReturnValue();
    // Thrown in place of the handler, so the server's state stays as it was. The refusal itself is
    // lost as well, which makes both cases look the same to the client.
    if (!counted) throw new Refusal(1);
    return handle(player, arg);
  });
  // Further requests may arrive between two looks at the counter, hence `>=`.
  return () => requests >= nth;
}

/**
 * `wave` counts the reports of this kind since the call, so it has to be called at the start of a
 * run for the two to agree.
 */
async function winUntilSilence(id: MessageID, wave: number, counted: boolean): Promise<void> {
  const isSilent = fallSilent(id, wave, counted);
  await waitFor(() => {
    fellMonsters();
    return isSilent();
  });
}

/** Does something whose request gets no answer before the player is logged in again. */
async function unanswered<T>(id: MessageID, act: () => Promise<T>, counted = true): Promise<T> {
  const isSilent = fallSilent(id, 1, counted);
  // Not awaited yet: the answer is lost, and only the login below ends the wait.
  const acting = act();
  await waitFor(isSilent);
  await ended(LoginMgr.inst.simpleRelogin());
  const result = await ended(acting);
  // The call that was given up may be logged with ENDED; an error of another kind fails the test.
  expect(takeErrors().filter(error => !error.includes(`errcode = ${ENDED}`))).toEqual([]);
  return result;
}

/**
 * No login is asked for here, unlike in `unanswered`: the client has to find its own way back to
 * the server.
 */
async function restartServer(): Promise<void> {
  await ended(world.stop());
  await ended(world.start());
}

beforeAll(async () => {
  world = await enterGame({ commands: ['pass 40'] });
});
// Without this a muted handler would stay in place for the next test, and `fallSilent` would take
// the spy for the server's handler.
afterEach(() => vi.restoreAllMocks());

test.each([true, false])('a gold adventure goes on and pays once (report counted: %s)', async counted => {
  const before = gold();
  await fight(() => Leader.inst.adventure.beginCombat(AdventureType.Gold));
  await winUntilSilence(MessageID.C2S_END_ADVENTURE_COMBAT, 3, counted);
  await restartServer();
  const result = await winUntil(AdventureGoldRewardView);
  // Both cases must come to the same sum. A third wave that is paid twice, or is missing after the
  // battle was set up anew, would show here.
  expect([gold() - before, result.m_cnt.text]).toEqual([80_000, '本次共击败8/8轮宝库地精']);
  expect(ScreenManager.inst.getView(AdventureGoldInfoWnd.URL)).toBeNull();
  result.m_btn_confirm.click();
  // Closes the window that follows the result, so that the next test does not start behind it.
  (await screenOf(AdventureGoldInfoWnd)).m_btn_cancel.click();
});

test('a stage goes on behind the wave that has counted', async () => {
  const before = gold();
  await fight(() => Leader.inst.stage.beginCombat(1));
  await winUntilSilence(MessageID.C2S_END_STAGE_COMBAT, 1, true);
  await restartServer();
  (await winUntil(StageRewardView)).m_btn_confirm.click();
  await battleEnded();
  expect(gold() - before).toBe(100);
});

test('what the last wave has brought arrives with the new login', async () => {
  const { stage } = Leader.inst;
  await fight(() => stage.beginCombat(41));
  // The number of the stage's events is that of its last report, so the server ends the run while
  // the client still waits for the answer.
  await winUntilSilence(MessageID.C2S_END_STAGE_COMBAT, stage.curStage?.conf.eventCnt ?? 0, true);
  // Counted after the silence and before the login: the server has given the loot by now, but the
  // client has not heard of it.
  const pieces = EquipMgr.inst.getRoleEquips().length;
  await ended(LoginMgr.inst.simpleRelogin());
  await waitFor(() => stage.maxUnlockStageId === 42 && !CombatFlow.inst.combat);
  expect(EquipMgr.inst.getRoleEquips()).toHaveLength(pieces + 2);
  expect(takeErrors()).toEqual([expect.stringContaining('report result error')]);
});

test.each<[string, MessageID, () => Promise<CombatData | null>]>([
  ['a stage', MessageID.C2S_START_STAGE_COMBAT, () => Leader.inst.stage.beginCombat(7)],
  ['a rift', MessageID.C2S_START_RIFT_COMBAT, () => Leader.inst.rift.beginCombat(1)],
  ['an advert run', MessageID.C2S_WATCH_ADS_END, () => Leader.inst.adventure.adsGoldCombat()],
])('%s that is paid for begins, and one that is not does not', async (_, id, begin) => {
  const tips = readTips();
  const start = () => startBattle(() => true, begin);
  // The elements are evaluated in order, so the last tip is read after the attempt has ended. The
  // server has begun nothing, so the start must answer false.
  expect([await unanswered(id, start, false), tips.at(-1)]).toEqual([false, '传送失败！']);
  // The same request is silenced a second time below, which needs the server's own handler back in
  // place.
  vi.restoreAllMocks();
  // The answer is lost here too, but the server holds the battle open, so the start must find it
  // and answer true.
  expect([await unanswered(id, start), Leader.inst.combatId > 0]).toEqual([true, true]);

  vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  // The first request to give up does not count, yet neither side may hold a battle afterwards.
  // The surrender therefore has to take effect after the login.
  await unanswered(MessageID.C2S_CLEAN_COMBAT, () => CombatFlow.inst.surrender(), false);
  expect([CombatFlow.inst.combat, await ended(fetchOpenBattle())]).toEqual([null, null]);
  await ended(closeAllAndShowHome());
});

/** No frame passes: this client does not come back before the other one has done its part. */
async function playElsewhere<K extends CallId>(id: K, message?: ArgOf<K>): Promise<void> {
  // Awaited without `ended`, here and below, as that would let this client go on in the meantime.
  await world.stop();
  await world.start();
  const phone = await world.login();
  await fetchRole(phone);
  await phone.call(id, message);
}

test('a battle that was begun elsewhere goes on here, and one that was given up there ends', async () => {
  const { stage } = Leader.inst;
  await fight(() => stage.beginCombat(3));
  await playElsewhere(MessageID.C2S_START_STAGE_COMBAT, { StageId: 5 });
  // The server's battle now has another id than the one fought here, so `followOpenBattle` fetches
  // the set-up and takes up stage 5 in place of stage 3.
  await waitFor(() => stage.curStageId === 5 && CombatFlow.inst.combat);
  await playElsewhere(MessageID.C2S_CLEAN_COMBAT);
  // With no battle open on the server there is no set-up to take, and the one fought here is
  // destroyed.
  await waitFor(() => !CombatFlow.inst.combat);
});

test('a piece that was dismantled elsewhere takes its red dot along, also when the bag was never opened', async () => {
  await give('addequip 10701 40 4');
  // Makes sure that there is a red dot to lose; otherwise the last wait would be over at once.
  expect(HintMgr.inst.getHint(HintType.HtEqUpHint)).toBeGreaterThan(0);
  await playElsewhere(MessageID.C2S_SELL_EQUIP, { EqIds: EquipMgr.inst.getRoleEquipIds() });
  await waitFor(() => HintMgr.inst.getHint(HintType.HtEqUpHint) === 0);
});

test('the skill bar, the specializations and the artisan become what the server has', async () => {
  const { playerChar, skillBar } = Leader.inst;
  const [[pos, skillId]] = skillBar.slots;
  // Skill 0 empties the slot. The client hears no answer to it, so the skill can only go with what
  // the new login brings.
  await unanswered(MessageID.C2S_CHANGE_SKILL, () => skillBar.changeSkill(pos, 0));
  await waitFor(() => !playerChar.skills.has(skillId));

  await give(`addres ${ResType.T_SP} 1`, `addres ${ResType.T_EXP} 900000`, 'additem CL0011 5');
  const [tree] = SpecializeMgr.inst.getAllSpSkData();
  const [{ skId }] = tree.getAllSkills();
  await unanswered(MessageID.C2S_ADD_SP_SK_PT, () => SpecializeMgr.inst.addSubSpSkillPt(tree.mainSkId, skId));
  await waitFor(() => tree.totalPoint === 1 && playerChar.skills.has(skId));
  await unanswered(MessageID.C2S_RESET_SKILL, () => SpecializeMgr.inst.resetSpSkill(tree.mainSkId));
  await waitFor(() => tree.totalPoint === 0 && !playerChar.skills.has(skId));

  await unanswered(MessageID.C2S_UPLEVEL_ARTISAN, () => ForgeMgr.inst.levelUp());
  await waitFor(() => ForgeMgr.inst.level === 2);
});

test('the combat value, whose report has no answer, is told again after a new login', async () => {
  // Lets a report that is still due go out first, so that the spy counts only what follows the
  // login.
  await runFrames(testClock, 2);
  const reports = vi.spyOn(serverHandlers, MessageID.C2S_REPORT_COMBAT_VAL);
  await ended(LoginMgr.inst.simpleRelogin());
  await waitFor(() => reports.mock.calls.length > 0);
});

test('a connection that is lost again while the client catches up is nothing to ask the player about', async () => {
  const tips = readTips();
  // Each of these requests in turn is lost by a second login, which comes while the client still
  // waits for the answer.
  for (const id of [MessageID.C2S_FETCH_OFFLINE_BONUS, MessageID.C2S_SET_AND_FETCH_ROLE_DATA]) {
    const isSilent = fallSilent(id, 1, true);
    await ended(LoginMgr.inst.simpleRelogin());
    await waitFor(isSilent);
    await ended(LoginMgr.inst.simpleRelogin());
  }
  // Gives a tip that is about to be shown the time to appear before the list is checked.
  await runFrames(testClock, 1);
  expect(tips).toEqual([]);
});
