// A connection that is given up while the end of a wave is reported: the client cannot tell whether it has counted.
import '../testing';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Player } from '../../server/player';
import { Refusal } from '../../server/refusal';
import type { World } from '../../server/testing/world';
import { CombatFlow } from '../battle/combat_flow';
import { LoginMgr } from '../core/login/login_mgr';
import { ResType } from '../core/player/res_type';
import { ResourceMgr } from '../core/player/resource_mgr';
import { EquipMgr } from '../equipment/equip/equip_mgr';
import { ScreenManager } from '../framework/screens';
import { Leader } from '../hero/role/leader';
import { AdventureType } from '../messages/adventure_pb';
import type { CombatData } from '../messages/battle_pb';
import { MessageID } from '../messages/message_id_pb';
import { ended, enterGame, screenOf, serverHandlers, takeErrors, waitFor } from '../testing';
import { startBattle } from './admission';
import { AdventureGoldInfoWnd } from './adventure/screens/adventure_gold_info_wnd';
import { AdventureGoldRewardView } from './reward/results/adventure_gold_reward_view';
import { StageRewardView } from './reward/results/stage_reward_view';
import { battleEnded, fellMonsters, winUntil } from './testing';

let world: World;
const gold = () => ResourceMgr.inst.getResource(ResType.T_GOLD);
const fight = (begin: () => Promise<CombatData | null>) => ended(startBattle(() => true, begin));

/** Wins waves until the server has that report; from then on nothing of it reaches the client. */
async function winUntilSilence(id: MessageID, wave: number, counted: boolean): Promise<void> {
  // Kept from before the spy, which calls it for the reports that are let through.
  const handle = serverHandlers[id];
  let reports = 0;
  vi.spyOn(serverHandlers, id).mockImplementation((player, arg) => {
    // The count goes up with each report, also with those after the silence. With `wave` 3,
    // reports 1, 2 and 4 reach the handler untouched.
    if (++reports !== wave) return handle(player, arg);
    // Muted first, so that nothing the handler sends for this report gets through, its answer
    // included.
    vi.spyOn((player as Player).link, 'send').mockReturnValue();
    // Leaves the wave unfought for the server: the run stands where it stood before the report.
    if (!counted) throw new Refusal(1);
    return handle(player, arg);
  });
  await waitFor(() => {
    // Done anew at each look, since every wave brings monsters of its own and the next report
    // needs them beaten.
    fellMonsters();
    return reports === wave;
  });
}

async function restartServer(): Promise<void> {
  await ended(world.stop());
  await ended(world.start());
}

beforeAll(async () => {
  world = await enterGame({ commands: ['pass 40'] });
});
// Puts the handler back, so that the next test counts its reports from the server's own one.
afterEach(() => vi.restoreAllMocks());

// When the report has counted, the battle goes on with the fourth wave; when it was refused, the
// third is fought again. Either way `sendReport` does not repeat the report but takes up the run
// as the server has it.
test.each([true, false])('a gold adventure goes on and pays once (report counted: %s)', async counted => {
  const before = gold();
  await fight(() => Leader.inst.adventure.beginCombat(AdventureType.Gold));
  await winUntilSilence(MessageID.C2S_END_ADVENTURE_COMBAT, 3, counted);
  await restartServer();
  const result = await winUntil(AdventureGoldRewardView);
  expect([gold() - before, result.m_cnt.text]).toEqual([80_000, '本次共击败8/8轮宝库地精']);
  // The window of the adventure may not lie open under the result; it is expected only after the
  // confirmation.
  expect(ScreenManager.inst.getView(AdventureGoldInfoWnd.URL)).toBeNull();
  result.m_btn_confirm.click();
  (await screenOf(AdventureGoldInfoWnd)).m_btn_cancel.click();
});

test('a stage goes on behind the wave that has counted', async () => {
  const before = gold();
  await fight(() => Leader.inst.stage.beginCombat(1));
  await winUntilSilence(MessageID.C2S_END_STAGE_COMBAT, 1, true);
  await restartServer();
  (await winUntil(StageRewardView)).m_btn_confirm.click();
  await battleEnded();
  // The reward of the whole stage, although its first wave was reported just before the connection
  // went.
  expect(gold() - before).toBe(100);
});

test('what the last wave has brought arrives with the new login', async () => {
  const { stage } = Leader.inst;
  await fight(() => stage.beginCombat(41));
  await winUntilSilence(MessageID.C2S_END_STAGE_COMBAT, stage.curStage?.conf.eventCnt ?? 0, true);
  // Taken while the client knows nothing of the loot yet, so the two new pieces must come from the
  // login.
  const pieces = EquipMgr.inst.getRoleEquips().length;
  await ended(LoginMgr.inst.simpleRelogin());
  // Two things have to arrive: the next stage is unlocked, and the battle that is over on the
  // server is gone here.
  await waitFor(() => stage.maxUnlockStageId === 42 && !CombatFlow.inst.combat);
  expect(EquipMgr.inst.getRoleEquips()).toHaveLength(pieces + 2);
  expect(takeErrors()).toEqual([expect.stringContaining('report result error')]);
});
