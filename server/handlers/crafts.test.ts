/*
 * Plays the crafting of pieces and gems, the limits of the bag and the specialization tree through
 * client messages. Each test gets a fresh world and a role with 60 stages passed and a stock of
 * resources and materials, so that its refusals come from the rules and not from a lack of means.
 * Code 1 is the plain refusal and 20003 the one for a full bag. Within a test the order of steps
 * matters, since later checks build on the pieces, gems and syncs left by earlier ones.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { Equip } from '../../src/messages/equip_pb';
import type { Gem } from '../../src/messages/gem_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import { TargetGoods_GoodsType } from '../../src/messages/shop_pb';
import { Res } from '../rules/resources';
import type { TestClient } from '../testing/client';
import { amountOf, command, fetchRole, World } from '../testing/world';

let world: World;
let client: TestClient;

beforeEach(async () => {
  world = await World.begin();
  client = await world.newPlayer();
  await command(
    client,
    'pass 60',
    'addres 100 100000',
    'addres 1 1000000',
    'addres 2 1000',
    'addres 105 100000',
    'addres 116 1000',
    'additem CL0001 1000',
    'additem CL0002 1000',
  );
});

afterEach(() => world.end());

/**
 * Adds a piece by command and takes the last one of the bag listing, which relies on new pieces
 * being appended and listed in that order.
 */
async function newPiece(config: number, rarity = 3): Promise<Equip> {
  await command(client, `addequip ${config} 10 ${rarity}`);
  const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
  return Equips.at(-1) as Equip;
}

/**
 * The config of the piece worn at a place, or undefined when the place is empty.
 */
const worn = async (pos: number): Promise<number | undefined> => {
  const { PosEquip } = await fetchRole(client);
  return PosEquip.find(({ Pos }) => Pos === pos)?.Eq?.ConfigId;
};

it('a piece is upgraded, hardened, rolled again and refined, and the replies alone say so', async () => {
  const { Id: EqId } = await newPiece(5302);
  // Uses up the sync for the piece just added, so that the check near the end sees the crafting
  // steps alone.
  client.look(MessageID.S2C_SYNC_EQUIP);

  const upgraded = await client.call(MessageID.C2S_UPGRADE_EQUIP, { EqId });
  // An empty object matches any affix, so this checks the first affix and that there are three.
  expect(upgraded).toMatchObject({ UpgradeCnt: 1, Affixs: [{ UpgradeCnt: 1 }, {}, {}] });
  // This re-roll is left open on purpose: hardening has to throw it away, which the refused save
  // below proves.
  await client.call(MessageID.C2S_MAGIC_EQUIP, { EqId });
  const hardened = await client.call(MessageID.C2S_HARDEN_EQUIP, { EqId });
  // Hardening goes from rarity 3 to 4 and brings a fourth affix. Rarity 4 is the ceiling, so the
  // next try is refused.
  expect(hardened).toMatchObject({ Rare: 4 });
  expect(hardened.Affixs).toHaveLength(4);
  expect((await client.try(MessageID.C2S_HARDEN_EQUIP, { EqId })).code).toBe(1);
  // The three affixes rolled before would take the new one's place.
  expect((await client.try(MessageID.C2S_SAVE_OR_DROP_MAGIC, { EqId, Save: true })).code).toBe(1);

  const { CurEqData, EqData } = await client.call(MessageID.C2S_MAGIC_EQUIP, { EqId });
  // The count is 2 because the re-roll lost to hardening still counts. The piece itself keeps its
  // affixes until the new ones are saved.
  expect(CurEqData).toMatchObject({ MagicCnt: 2, Affixs: hardened.Affixs });
  const kept = await client.call(MessageID.C2S_SAVE_OR_DROP_MAGIC, { EqId, Save: true });
  expect(kept.EqData?.Affixs).toEqual(EqData?.Affixs);
  // Saving used up the open re-roll, so there is nothing left to save.
  expect((await client.try(MessageID.C2S_SAVE_OR_DROP_MAGIC, { EqId, Save: true })).code).toBe(1);

  // Skips the first affix: index 1 gets refined and index 2 serves as the other one. Once an affix
  // has been refined, the piece is bound to it.
  const [, CurAffix, other] = kept.EqData?.Affixs ?? [];
  const { NewAffixs } = await client.call(MessageID.C2S_REFINE_EQUIP, { EqId, CurAffix });
  expect(NewAffixs).toHaveLength(2);
  expect((await client.try(MessageID.C2S_REFINE_EQUIP, { EqId, CurAffix: other })).code).toBe(1);
  // Choices count from zero, so 1 takes the second of the two.
  const { NewAffix } = await client.call(MessageID.C2S_SUB_REFINE_AFFIX, { EqId, CurAffix, ChooseIdx: 1 });
  expect(NewAffix).toMatchObject({ ConfigId: NewAffixs[1]?.ConfigId, Float: NewAffixs[1]?.Float });

  expect(client.look(MessageID.S2C_SYNC_EQUIP)).toEqual([]);

  const { Rewards } = await client.call(MessageID.C2S_SELL_EQUIP, { EqIds: [EqId] });
  // With what its upgrade has cost.
  expect(Rewards.map(({ Id, Amount }) => [Id, Amount])).toEqual([
    ['1', 300n],
    ['CL0002', 1n],
    ['CL0001', 1n],
  ]);
});

it('hands hold one long weapon, or two things that go together', async () => {
  const wear = async (config: number, Pos: number) => {
    const { Id } = await newPiece(config, 2);
    await client.call(MessageID.C2S_CHANGE_EQUIP, { EqId: Id, Pos });
  };
  expect(await worn(1)).toBe(10701);
  await wear(1201, 2);
  // The piece put on last stays and the one in the other hand gives way. Here the off hand drives
  // out the main hand; 10501 further down does it the other way round, while 701 and 1201 go
  // together.
  expect([await worn(1), await worn(2)]).toEqual([undefined, 1201]);
  await wear(701, 1);
  expect([await worn(1), await worn(2)]).toEqual([701, 1201]);
  await wear(10501, 1);
  expect([await worn(1), await worn(2)]).toEqual([10501, undefined]);
  const { Id } = await newPiece(10401);
  // The pieces before were added with the same level and could be worn, so what fails here is the
  // fit of 10401 to this career and place.
  expect((await client.try(MessageID.C2S_CHANGE_EQUIP, { EqId: Id, Pos: 1 })).code).toBe(1);
});

it('a full bag takes apart what a fight drops, and lets no piece come off', async () => {
  for (let i = 0; i < 99; i++) await newPiece(5101, 1);
  // The hundredth piece fills the bag. Its id is kept for the move to the depot below.
  const EqId = (await newPiece(5101, 1)).Id;
  const { Reward } = await client.call(MessageID.C2S_MOP_STAGE, { StageId: 1 });
  const drops = Reward?.Rewards.filter(({ Type }) => Type === 'equip') ?? [];
  // The first value makes sure that something dropped at all, since an empty list would also pass
  // the second check.
  expect([drops.length > 0, drops.filter(({ TransRewards }) => TransRewards.length === 0)]).toEqual([
    true,
    [],
  ]);
  const [task] = client.look(MessageID.S2C_SYNC_CAMP_TASK);
  expect(task).toMatchObject({ Id: 2, Cnt: drops.length });
  // Taking the weapon off would make 101 pieces. The refusal leaves it worn, so the same request
  // works below once a piece has gone to the depot.
  expect((await client.try(MessageID.C2S_CHANGE_EQUIP, { Pos: 1 })).code).toBe(20003);
  await client.call(MessageID.C2S_LOCK_EQUIP, { EqId, Lock: true });
  // The piece was locked just before: a lock does not keep it out of the depot.
  await client.call(MessageID.C2S_PUT_EQ_TO_POOL, { EqId });
  await client.call(MessageID.C2S_CHANGE_EQUIP, { Pos: 1 });
  expect(client.look(MessageID.S2C_SYNC_BAG_EQ_INFO).at(-1)).toMatchObject({ CurEquipCnt: 100 });
});

it('pieces that were chosen are not taken apart: without room for all of them the box stays closed', async () => {
  await command(client, 'addres 200 680', 'additem ZX0001 2');
  // Choosing rarities to be taken apart is refused without a card, so one is bought first.
  await client.call(MessageID.C2S_BUY_GOODS, { Id: 2, Type: TargetGoods_GoodsType.Vip });
  // With rarity 4 marked, chosen pieces handled like ordinary drops would be taken apart on
  // arrival.
  await client.call(MessageID.C2S_SET_AUTO_TRANS, { Rares: [4] });
  const open = async () =>
    (await client.try(MessageID.C2S_USE_ITEM, { ItemId: 'ZX0001', Amount: 1, SelectIdxs: [1] })).code;
  const pieces = async () => (await client.call(MessageID.C2S_FETCH_ROLE_EQUIP)).Equips.length;
  expect([await open(), await pieces()]).toEqual([0, 2]);
  // 2 + 97 make 99 pieces, which leaves one place for a box that brings two.
  await command(client, ...Array(97).fill('addequip 5101 1 1'));
  expect([await open(), await pieces()]).toEqual([20003, 99]);
  const { Items } = await fetchRole(client);
  // One of the two boxes was used, and the refused one is still there.
  expect(Items.find(({ Id }) => Id === 'ZX0001')?.Amount).toBe(1);
});

it('gems go into open slots, one of a kind, and give back what their upgrades cost', async () => {
  await command(client, 'additem BX0003 60');
  await client.call(MessageID.C2S_USE_ITEM, { ItemId: 'BX0003', Amount: 60 });
  const { Gems } = await client.call(MessageID.C2S_FETCH_ROLE_GEM);
  // Type 3 fits everywhere.
  const blue = Gems.filter(({ ConfigId }) => Math.floor(ConfigId / 100) === 3);
  const [first] = blue;
  // A different gem with the same config and the same first affix, which makes it the same kind as
  // the first one.
  const twin = blue.find(
    gem =>
      gem !== first &&
      gem.Affixs[0]?.ConfigId === first?.Affixs[0]?.ConfigId &&
      gem.ConfigId === first?.ConfigId,
  );
  const wear = (gem: Gem | undefined, Pos: number, PosIdx: number) =>
    client.try(MessageID.C2S_CHANGE_GEM, { Pos, PosIdx, Gem: { Id: gem?.Id } });

  // The second slot of this place is still closed, the first one is open.
  expect((await wear(first, 1, 2)).code).toBe(1);
  expect((await wear(first, 1, 1)).code).toBe(0);
  expect(client.look(MessageID.S2C_SYNC_GEM).at(-1)).toMatchObject({ Id: first?.Id, Amount: 0 });
  // The twin is refused while its like is worn elsewhere, but may take that gem's own slot,
  // because the gem being replaced is left out of the comparison.
  expect((await wear(twin, 5, 1)).code).toBe(1);
  expect((await wear(twin, 1, 1)).code).toBe(0);

  const energy = await amountOf(client, Res.gemEnergy);
  await client.call(MessageID.C2S_UPGRADE_GEM, { MainGem: { Id: first?.Id } });
  expect(await amountOf(client, Res.gemEnergy)).toBeLessThan(energy);
  // The first gem is loose again since the twin replaced it. Taking an upgraded gem apart just
  // undoes the upgrade, so the energy is back to exactly what it was.
  await client.call(MessageID.C2S_DISASSEMBLE_GEM, { MaterialGems: [{ Id: first?.Id }] });
  expect(await amountOf(client, Res.gemEnergy)).toBe(energy);
});

it('the best gems are worn at a touch, also in place of lesser ones, and there are some for every slot', async () => {
  // Opens boxes, lets the server choose the gems and gives the config modulo 100 for each worn
  // one, so 303 becomes 3.
  const wornAfter = async (item: string, Amount: number) => {
    await command(client, `additem ${item} ${Amount}`);
    await client.call(MessageID.C2S_USE_ITEM, { ItemId: item, Amount });
    await client.call(MessageID.C2S_AUTO_CHANGE_GEM);
    const { PosGem } = await fetchRole(client);
    return PosGem.map(({ Gem }) => (Gem?.ConfigId ?? 0) % 100);
  };
  // Two slots are open at first, hence two gems.
  expect(await wornAfter('BX0003', 60)).toEqual([3, 3]);
  expect(await wornAfter('BX0004', 60)).toContain(5);

  const { SlotGem } = await fetchRole(client);
  for (const { Id: SlotId, Unlock } of SlotGem) {
    // Unlocking a slot that is already open would be refused, so those are skipped.
    if (!Unlock) await client.call(MessageID.C2S_UNLOCK_SLOT_GEM, { SlotId });
  }
  await wornAfter('BX0003', 600);
  expect(await wornAfter('BX0004', 400)).toHaveLength(SlotGem.length);
});

it('specialization points open a tree from below', async () => {
  for (let i = 0; i < 12; i++) await client.call(MessageID.C2S_CAREER_LEVEL_UP);
  // Gives back the code of its last attempt.
  const add = async (SkId: number, times = 1) => {
    let code = 0;
    for (let i = 0; i < times; i++) {
      ({ code } = await client.try(MessageID.C2S_ADD_SP_SK_PT, { MainSkId: 21000, SkId }));
    }
    return code;
  };
  // 21021 stays closed until 21011 has its five points; a sixth point there is refused. 21012
  // takes no points and is switched on by its own request below.
  expect(await add(21021)).toBe(1);
  expect(await add(21011, 5)).toBe(0);
  expect(await add(21011)).toBe(1);
  expect(await add(21012)).toBe(1);
  expect(await add(21021)).toBe(0);
  await client.call(MessageID.C2S_ACTIVE_SP_SK, { MainSkId: 21000, SkId: 21012 });
  await client.call(MessageID.C2S_RESET_SKILL, { MainSkId: 21000 });
  // Six points were spent, and the reset returns them, so the twelve from the career levels are
  // whole again.
  expect(await amountOf(client, Res.specialization)).toBe(12);
});
