/*
 * Plays one logged-in hunter through changes of equipment, skill bar, battle and level, and checks
 * the numbers and skills that result. The login happens once, so worn pieces, resource and level
 * carry over from test to test and the order matters: the combat value test, for example, takes
 * off pieces that earlier tests put on. Only the battle is cleared after each test. Time passes
 * through frames run on the test clock.
 */
import '../../testing';
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import * as rpc from '../../core/network/rpc';
import { lifecycle } from '../../engine/lifecycle';
import { runFrames } from '../../engine/testing';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { EquipPos } from '../../equipment/equip/positions';
import { testClock } from '../../framework/testing';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { CombatType } from '../../messages/battle_pb';
import { MessageID } from '../../messages/message_id_pb';
import { ended, enterGame, give, readTips, serverHandlers, waitFor } from '../../testing';
import { CombatFlow } from '../combat_flow';
import { setOutside, unwatched } from '../outside';
import { RIFT_REFUSAL } from '../rift_ban';
import { beginLocalCombat } from '../testing';
import { SkillComponent } from '../world/stores';

const [BOW, KNIFE, STORM_BOW, HELMET, CHEST] = [10701, 701, 10705, 5105, 5305];
/**
 * `FOCUS` comes with `STORM_BOW`, and `SET_BONUS` with `HELMET` and `CHEST` worn together; the two
 * below are put on the bar.
 */
const [FOCUS, SET_BONUS] = [76030, 71020];
const [VOLLEY, TRAP] = [22000, 23000];

/**
 * A function, because the hero can be read only after the login in `beforeAll`.
 */
const hero = () => Leader.inst.playerChar;
const pass = (seconds: number) => runFrames(testClock, seconds);

beforeAll(async () => {
  await enterGame({ career: Career.HUNTER, commands: ['addres 100 20000'] });
  await ended(EquipMgr.inst.fetchRoleEquips());
  setOutside(unwatched);
});

// Without this a battle begun in one test would still run in the next.
afterEach(() => CombatFlow.inst.destroyCombat());

/**
 * Gives him a new piece of level 10 and puts it on, in the first slot that it allows unless one is
 * named. It is found by id and level alone, so a second piece with the same two could be mistaken
 * for it.
 */
async function wear(confId: number, rare: number, pos?: EquipPos): Promise<void> {
  await give(`addequip ${confId} 10 ${rare}`);
  const piece = await waitFor(() =>
    EquipMgr.inst.getRoleEquips().find(eq => eq.confId === confId && eq.level === 10),
  );
  await ended(Leader.inst.changeEquip(pos ?? piece.allPos[0], piece));
}

const takeOff = (pos: EquipPos) => ended(Leader.inst.changeEquip(pos, null));

describe('what he wears', () => {
  test('makes his damage: half of the main attribute joins that of each weapon', async () => {
    await takeOff(EquipPos.MainHand);
    const ofAttribute = hero().calcMainAttr() / 2;
    // With bare hands `DPS` is just the share of the attribute. `BDM` is that share divided by his
    // own speed, so twice the share means a speed of 0.5.
    expect([hero().getPropVal('DPS'), hero().getPropVal('BDM'), hero().canOffAtk()]).toEqual([
      ofAttribute,
      2 * ofAttribute,
      false,
    ]);

    await wear(KNIFE, 1, EquipPos.OffHand);
    // The attribute is read again, since the knife may have changed it. The 1.2 below is the speed
    // by which the knife's damage per second is divided.
    const dps = hero().calcMainAttr() / 2 + (hero().offEq?.getEqDps() ?? 0);
    expect([hero().getPropVal('ODS'), hero().getPropVal('ODM'), hero().canOffAtk()]).toEqual([
      dps,
      dps / 1.2,
      true,
    ]);
  });

  test('grants skills, whose statuses count once however often he is calculated, and go with the piece', async () => {
    await wear(STORM_BOW, 5);
    const chance = hero().getPropVal('CHC');
    // A second calculation casts the passives anew; if their statuses piled up, the 0.05 would
    // become 0.1 and `CHC` would rise.
    Leader.inst.recalculate();
    expect([hero().skills.has(FOCUS), hero().tempProps.getNumber('CHC'), hero().getPropVal('CHC')]).toEqual([
      true,
      0.05,
      chance,
    ]);

    await takeOff(EquipPos.MainHand);
    expect([hero().skills.has(FOCUS), hero().sts, hero().tempProps.getNumber('CHC')]).toEqual([false, [], 0]);
  });

  test('gives the bonus of a set, which a dungeon that granted it too does not take away', async () => {
    // While the mock stands, the dungeon and the set can both grant the skill. Once it is restored
    // only the set is left, and the skill must survive because grants are gathered by id from all
    // sources.
    const dungeon = vi.spyOn(Leader.inst.adventure, 'getSkillIds').mockReturnValue([SET_BONUS]);
    await wear(HELMET, 5);
    await wear(CHEST, 5);
    dungeon.mockRestore();
    Leader.inst.recalculate();

    // Level 1 is what the set adds; a leftover from the dungeon or from earlier calculations would
    // show as another number.
    expect([hero().passiveSkills.has(SET_BONUS), hero().getPropVal('SK_LEVEL', SET_BONUS)]).toEqual([
      true,
      1,
    ]);
    // The chest alone is not enough for the bonus.
    await takeOff(EquipPos.Head);
    expect(hero().skills.has(SET_BONUS)).toBe(false);
  });

  test('shows in his hand also after a death', async () => {
    beginLocalCombat();
    // Losing exactly all his hp kills him. The versions are noted only after a second has passed,
    // so that just the change of weapon counts.
    hero().doLose(hero().hp);
    await pass(1);
    const { mainEqVer, orbEqVer } = hero();
    await wear(BOW, 1);

    // The main hand is redrawn once, the orb is untouched, and putting on a weapon does not revive
    // him.
    expect([hero().mainEqVer - mainEqVer, hero().orbEqVer - orbEqVer, hero().hp]).toEqual([1, 0, 0]);
  });

  test('makes his combat value, of which a burst of changes is reported once', async () => {
    // Lets a report still pending from earlier tests go out before the spy starts to count.
    await pass(1.1);
    const push = vi.spyOn(rpc, 'rpcPush');
    const before = Leader.inst.combatVal;
    // Noted before the pieces come off, as the empty slots have no score.
    const scores = [EquipPos.Chest, EquipPos.MainHand].map(
      pos => EquipMgr.inst.pos2Equip.getValue(pos)?.score ?? 0,
    );
    await ended(
      Promise.all([
        Leader.inst.changeEquip(EquipPos.Chest, null),
        Leader.inst.changeEquip(EquipPos.MainHand, null),
      ]),
    );
    await pass(1.1);

    const { combatVal } = Leader.inst;
    // Equipment scores count with a weight of 0.6. Both values are rounded down, so their
    // difference may be off by less than 1.
    expect(Math.abs(before - combatVal - 0.6 * (scores[0] + scores[1]))).toBeLessThan(1);
    // Two changes, yet one message, and it carries the value after both.
    expect(
      push.mock.calls.filter(([id]) => id === MessageID.C2S_REPORT_COMBAT_VAL).map(([, value]) => value),
    ).toEqual([{ CombatVal: BigInt(combatVal), Career: Career.HUNTER }]);
  });
});

describe('his bar', () => {
  test('changes in the middle of a battle, and stays clean when two changes of one slot overlap', async () => {
    beginLocalCombat();
    // Both requests are under way at once and the later one wins, so `VOLLEY` must leave no trace.
    await ended(Promise.all([hero().changeSkill(5, VOLLEY), hero().changeSkill(5, TRAP)]));
    // `TRAP` moves instead of being doubled: slot 5 ends up empty, on the bar and in the fight
    // alike.
    await ended(hero().changeSkill(6, TRAP));

    const fighting = hero().entity?.getComData(SkillComponent);
    expect([hero().roleSkId5, hero().roleSkId6, hero().skills.has(VOLLEY)]).toEqual([0, TRAP, false]);
    expect([5, 6].map(pos => fighting?.getSk(pos)?.skId)).toEqual([undefined, TRAP]);
  });

  test('stays as it is in a rift', async () => {
    const tips = readTips();
    const request = vi.spyOn(serverHandlers, MessageID.C2S_CHANGE_SKILL);
    // Pausing the battle does not lift the ban.
    beginLocalCombat({ type: CombatType.RIFT }).pause = true;
    await ended(hero().changeSkill(5, VOLLEY));

    // The refusal is made on the client: the tip appears, and the server's handler is never
    // called.
    expect([tips, request.mock.calls]).toEqual([[RIFT_REFUSAL], []]);
  });
});

test('he can afford a cost that is rounded down, but pays none that is more than he has', () => {
  hero().modifySp(-90, Career.HUNTER);
  // Points meant for another career are ignored; otherwise he would have 60 instead of 10.
  hero().modifySp(50, Career.MAGE);

  // 10.4 is rounded down to 10 for the question, but paying compares the full 10.4 with his 10 and
  // takes nothing.
  expect([hero().hasEnoughCost(10.4), hero().cost(10.4), hero().sp]).toEqual([true, false, 10]);
  // With nothing left even 0.6 is refused, although it would round down to 0.
  expect([hero().cost(10), hero().getPropVal('CUR_SPT'), hero().hasEnoughCost(0.6)]).toEqual([
    true,
    0,
    false,
  ]);
});

test('he recovers each second of a battle, but not behind a hidden page; a new level fills him up', async () => {
  beginLocalCombat();
  hero().setHp(1);
  hero().cost(50);
  await pass(1);
  // The resource goes from 100 to 50 by the cost, and one second brings back 5.
  const recovered = [1 + hero().getPropVal('RPS'), 55];
  expect([hero().hp, hero().sp]).toEqual(recovered);

  vi.spyOn(lifecycle, 'hidden', 'get').mockReturnValue(true);
  // Frames go on for three seconds, but the hidden page keeps both numbers where they were.
  await pass(3);
  expect([hero().hp, hero().sp]).toEqual(recovered);

  const effects = vi.spyOn(hero(), 'addEffect');
  await give('addres 100 20000');
  // The page still counts as hidden here, so the full values come from the new level and not from
  // recovery.
  expect([hero().level, hero().hp, hero().sp]).toEqual([Leader.inst.level, hero().mhp, 100]);
  expect(effects.mock.calls).toMatchObject([[{ effName: 'levelup' }]]);
});
