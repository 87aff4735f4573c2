/*
 * Plays stages, adventures and rift floors from start to end through a test client and checks
 * replies, balances and sync messages. Each test gets its own world and player, and the variables
 * world and client are filled before it runs, so the helpers read them when called. World.pass
 * moves the clock, and chat-like commands set up progress and resources that would take long to
 * earn. Calls use client.try where a refusal is expected and its code is checked.
 */
import { fromBinary } from '@bufbuild/protobuf';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { AdventureType, RefreshDunOptRespSchema } from '../../src/messages/adventure_pb';
import { AdvertInfo_AdvertPointType as Point } from '../../src/messages/advert_pb';
import { CombatType } from '../../src/messages/battle_pb';
import { EquipSchema } from '../../src/messages/equip_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import { Res } from '../rules/resources';
import type { TestClient } from '../testing/client';
import { amountOf, command, fetchRole, World } from '../testing/world';

let world: World;
let client: TestClient;

beforeEach(async () => {
  world = await World.begin();
  client = await world.newPlayer();
});

afterEach(() => world.end());

/**
 * Range is the number of the wave, counted from 1.
 */
const report = (StageId: number, Range: number, IsWin: boolean) =>
  client.call(MessageID.C2S_END_STAGE_COMBAT, { StageId, CalcArg: { Range, IsWin } });

describe('a stage', () => {
  it('costs stamina, which comes back, and counts for no pass, when nothing was won', async () => {
    await client.call(MessageID.C2S_START_STAGE_COMBAT, { StageId: 1 });
    expect(await amountOf(client, Res.stamina)).toBe(119);
    // Leaving before a wave is won gives the stamina back: 120, 119, then 120 again.
    await client.call(MessageID.C2S_CLEAN_COMBAT);
    expect(await amountOf(client, Res.stamina)).toBe(120);

    await client.call(MessageID.C2S_START_STAGE_COMBAT, { StageId: 1 });
    expect(await client.call(MessageID.C2S_FETCH_COMBAT_DATA)).toMatchObject({ CType: CombatType.STAGE });
    // LoseCnt is what remains after a loss. It goes to 1 and then 0 with a revival still possible,
    // and the third loss ends the run.
    for (const LoseCnt of [1, 0]) {
      const { CurStage, Result } = await report(1, 1, false);
      expect(Result).toMatchObject({ CanRevive: true, Reset: false });
      expect(CurStage?.MapData).toMatchObject({ LoseCnt, CurRange: 1 });
    }
    // ReturnTl tells the client of the refund, which comes because no wave was won.
    expect((await report(1, 1, false)).Result).toMatchObject({ Reset: true, ReturnTl: true });
    expect(await amountOf(client, Res.stamina)).toBe(120);

    await client.call(MessageID.C2S_START_STAGE_COMBAT, { StageId: 1 });
    expect(client.look(MessageID.S2C_SYNC_BP_LEVEL)).toEqual([]);
    await report(1, 1, true);
    expect(client.look(MessageID.S2C_SYNC_BP_LEVEL)).toMatchObject([{ Exp: 10 }]);
    // Two losses use up the lives, so the next report is the one that ends the battle. With wave 1
    // won there is no refund, and the stamina stays at 119.
    for (let lives = 2; lives > 0; lives--) await report(1, 2, false);
    expect((await report(1, 2, false)).Result).toMatchObject({ Reset: true, ReturnTl: false });
    expect(await amountOf(client, Res.stamina)).toBe(119);
  });

  it('raises the level with its experience, opens the next one, and keeps the best time', async () => {
    await world.winStage(client, 1);
    expect(client.look(MessageID.S2C_SYNC_ROLE_BRIEF)).toMatchObject([{ Level: 2, MaxExp: 200n }]);
    // Takes just the first of the three boxes, so that the list below can tell passed from taken.
    await client.call(MessageID.C2S_GET_STAGE_BOX_RWD, { StageId: 1, Star: 1 });
    // The slower run comes second on purpose: its 1000 seconds must not replace the 10.
    for (const seconds of [10, 1000]) {
      await client.call(MessageID.C2S_START_STAGE_COMBAT, { StageId: 1 });
      world.pass(seconds);
      for (const range of [1, 2, 3]) await report(1, range, true);
    }
    const { Stage } = await fetchRole(client);
    expect(Stage?.Stages[0]).toMatchObject({ StageId: 1, Passed: true, PassTime: 10 });
    const boxes = Stage?.Stages[0].RwdItems.map(({ Passed, Rwd }) => [Passed, Rwd]);
    expect(boxes).toEqual([
      [true, true],
      [true, false],
      [true, false],
    ]);
    // There is no expectation here because the call itself is the check: stage 2 has to be open by
    // now.
    await client.call(MessageID.C2S_START_STAGE_COMBAT, { StageId: 2 });
  });

  it('raises the peak level from level 100 on', async () => {
    // Level 2 asks for 200 and level 100 for 10000, so level n asks for 100 × n. Levels 1 to 99
    // then add up to 100 × 4950 = 495000, which lands exactly on level 100.
    await command(client, 'addres 100 495000');
    expect((await fetchRole(client)).Brief).toMatchObject({ Level: 100, PLevel: 0, MaxExp: 10000n });
    // The first peak level takes 10000 of these 20100, and the 10100 left are enough for the
    // second.
    await command(client, 'addres 100 20100');
    expect(client.look(MessageID.S2C_SYNC_ROLE_BRIEF).at(-1)).toMatchObject({ Level: 100, PLevel: 2 });
  });

  it('ends with a piece for an empty place, and with a weapon like the old one and no plainer', async () => {
    await command(client, 'pass 30', 'addres 100 50000', 'addres 117 20', 'addequip 10505 1 5');
    const bag = async () => (await client.call(MessageID.C2S_FETCH_ROLE_EQUIP)).Equips;
    // Relies on the added weapon being the first piece in the bag. Once worn, it is the old one
    // that the reward has to resemble.
    await client.call(MessageID.C2S_CHANGE_EQUIP, { Pos: 1, EqId: (await bag())[0].Id });

    await client.call(MessageID.C2S_MOP_STAGE, { StageId: 12, UseTicket: true });

    // The two certain pieces are expected at the end of the bag, weapon first. The weapon repeats
    // the config and rarity of the worn one but has level 12, like the stage.
    const [weapon, helmet] = (await bag()).slice(-2);
    expect(weapon).toMatchObject({ ConfigId: 10505, Level: 12, Rare: 5 });
    // Either config will do, as the piece for the empty place may be one or the other.
    expect([5101, 5102]).toContain(helmet.ConfigId);
  });

  it('brings pieces of its level, of which there are as many affixes as rarities', async () => {
    await command(client, 'pass 30', 'addres 100 50000', 'addres 117 20');
    const shown: string[] = [];
    for (let i = 0; i < 20; i++) {
      const { Reward } = await client.call(MessageID.C2S_MOP_STAGE, { StageId: 12, UseTicket: true });
      for (const { Id, Type } of Reward?.Rewards ?? []) if (Type === 'equip') shown.push(Id);
    }
    // The client adds up what has the same id.
    expect(new Set(shown).size).toBe(shown.length);
    const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
    // More than two pieces a run on average over 20 runs, so there must be others besides the two
    // certain ones.
    expect(Equips.length).toBeGreaterThan(40);
    expect(new Set(Equips.map(({ Level }) => Level))).toEqual(new Set([12]));
    for (const piece of Equips) {
      // Counting different ids also catches an affix that appears twice: a piece of rarity 5 needs
      // five different ones.
      expect(new Set(piece.Affixs.map(({ ConfigId }) => ConfigId)).size).toBe(piece.Rare);
    }
  });
});

describe('an adventure', () => {
  // Range stays at 2 whichever wave is won, so these tests do not use it to count waves.
  const win = (AdvType: AdventureType, DunBuffChooseIdx: number) =>
    client.call(MessageID.C2S_END_ADVENTURE_COMBAT, {
      AdvType,
      DunBuffChooseIdx,
      CalcArg: { Range: 2, IsWin: true },
    });

  // Runs after the outer beforeEach, so the client is already the new one.
  beforeEach(() => command(client, 'pass 45'));

  it('gathers gold and pays it at the end', async () => {
    await client.call(MessageID.C2S_START_ADVENTURE_COMBAT, { AdvType: AdventureType.Gold });
    const gold = await amountOf(client, Res.gold);
    for (let wave = 1; wave < 8; wave++) {
      const { AdvData } = await win(AdventureType.Gold, 0);
      // The sum shown is one wave ahead of the wins: 20000 after the first and 80000 after the
      // seventh. The eighth win then pays those 80000.
      expect(AdvData?.GoldAdv?.CumuGold).toBe(10000 * (wave + 1));
    }
    expect((await win(AdventureType.Gold, 0)).Result).toMatchObject({ Reset: true });
    expect(await amountOf(client, Res.gold)).toBe(gold + 80000);
    // The reply to a report carries the adventure data itself, so no separate sync may arrive.
    expect(client.look(MessageID.S2C_SYNC_ADVENTURE_DATA)).toEqual([]);

    await command(client, 'addres 117 2');
    const mop = { AdvType: AdventureType.Gold, UseTicket: true };
    await client.call(MessageID.C2S_MOP_ADVENTURE, mop);
    // The mop pays the full eight waves once more: 80000 + 80000 = 160000.
    expect(await amountOf(client, Res.gold)).toBe(gold + 160000);
    // The run and the first mop share one daily count, and a second mop goes beyond it.
    expect((await client.try(MessageID.C2S_MOP_ADVENTURE, mop)).code).toBe(1);
  });

  it('pays what it has gathered also when the player leaves it', async () => {
    const gold = await amountOf(client, Res.gold);
    await client.call(MessageID.C2S_START_ADVENTURE_COMBAT, { AdvType: AdventureType.Gold });
    await win(AdventureType.Gold, 0);
    await client.call(MessageID.C2S_CLEAN_COMBAT);
    // Leaving twice must not pay twice: the gain stays at 20000.
    await client.call(MessageID.C2S_CLEAN_COMBAT);
    expect(await amountOf(client, Res.gold)).toBe(gold + 20000);
  });

  it('offers blessings, and ends when another battle begins', async () => {
    const arg = { AdvType: AdventureType.Dungeon, Difficulty: 1 };
    await client.call(MessageID.C2S_START_ADVENTURE_COMBAT, arg);
    // The refresh replaces the options from the start, so the pick below has to be compared with
    // this reply.
    const play = await client.call(MessageID.C2S_WATCH_ADS_END, { Type: Point.RefreshDunAdvOpt });
    const { Opts } = fromBinary(RefreshDunOptRespSchema, play.Data);
    expect(new Set(Opts.map(({ Id }) => Id)).size).toBe(3);
    const { AdvData } = await win(AdventureType.Dungeon, 2);
    // Choice 2 is the second option, Opts[1], and a first pick has level 1.
    expect(AdvData?.DunAdv?.Rogue).toMatchObject({ Buffs: [{ Id: Opts[1]?.Id, CurLv: 1 }] });
    // Three options are on offer, so a fourth cannot be picked.
    const { code } = await client.try(MessageID.C2S_END_ADVENTURE_COMBAT, {
      AdvType: AdventureType.Dungeon,
      DunBuffChooseIdx: 4,
      CalcArg: { Range: 2, IsWin: true },
    });
    expect(code).toBe(1);

    await client.call(MessageID.C2S_START_STAGE_COMBAT, { StageId: 1 });
    // The stage pushes out the dungeon run, and the client hears of it through a sync without a
    // type or blessings.
    const [ended] = client.look(MessageID.S2C_SYNC_ADVENTURE_DATA);
    expect(ended).toMatchObject({ CurType: AdventureType.None });
    expect(ended?.DunAdv?.Rogue).toBeUndefined();
  });
});

it('a rift floor costs a ticket, and opens the next one when it is won in time', async () => {
  await command(client, 'pass 25', 'addres 100 50000', 'addres 118 1');
  const winAfter = async (seconds: number) => {
    await client.call(MessageID.C2S_START_RIFT_COMBAT, { RiftId: 1 });
    world.pass(seconds);
    const CalcArg = { Range: 1, IsWin: true, ForceEnd: true };
    const reply = await client.call(MessageID.C2S_END_RIFT_COMBAT, { RiftId: 1, CalcArg });
    const pieces = reply.Result?.Rewards?.Rewards.filter(({ Type }) => Type === 'equip');
    // Late or in time, a won floor brings two pieces.
    expect(pieces).toHaveLength(2);
    for (const { Data } of pieces ?? [])
      expect(fromBinary(EquipSchema, Data ?? new Uint8Array()).Rare).toBeGreaterThan(2);
    return [reply.LastPassTime, reply.Passed, reply.CurRift?.Passed];
  };
  // Won but too late: the time is recorded, yet the floor does not count as passed. The run of 90
  // seconds then passes it.
  expect(await winAfter(601)).toEqual([601, false, false]);
  expect(await winAfter(90)).toEqual([90, true, true]);
  expect((await client.try(MessageID.C2S_START_RIFT_COMBAT, { RiftId: 2 })).code).toBe(1);
});
