/*
 * Plays shop, cards, adverts, battle pass, mails and boards through client messages against a
 * fresh world for each test. The tests share no state beyond the two variables set before each
 * one, and they move the clock with `world.pass`, which counts in seconds. `try` hands back the
 * reply code, 0 for success, where a refusal is part of the test; `call` is used where the request
 * has to succeed. `look` gives the sync messages of one kind that the server has pushed.
 */
import { fromBinary } from '@bufbuild/protobuf';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { AdvertInfo_AdvertPointType as Point } from '../../src/messages/advert_pb';
import { BattlePassType } from '../../src/messages/battlepass_pb';
import { BuffType } from '../../src/messages/buff_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import { FetchRankArg_RankingType as Board } from '../../src/messages/rank_pb';
import { ExchangeGoodsArgSchema, TargetGoods_GoodsType as Goods } from '../../src/messages/shop_pb';
import { StageMopArgSchema, StageMopReplySchema } from '../../src/messages/stage_pb';
import { encode } from '../link/protocol';
import { Res } from '../rules/resources';
import type { TestClient } from '../testing/client';
import { amountOf, command, World } from '../testing/world';

const DAY = 86400;

let world: World;
let client: TestClient;

beforeEach(async () => {
  world = await World.begin();
  client = await world.newPlayer();
  await command(client, 'pass 20', 'addres 200 10000');
});

afterEach(() => world.end());

it('offers run out, and come back with the next day or week, or never', async () => {
  await command(client, 'addres 2 2000');
  const buy = async (ShopItemId: number, Cnt: number) =>
    (await client.try(MessageID.C2S_EXCHANGE_GOODS, { ShopItemId, Cnt })).code;
  expect([await buy(1, 1), await buy(1, 1)]).toEqual([0, 1]);
  // Offer 3 can be bought five times a day. Four go through, two more would make six and are
  // refused as a whole, and one more makes exactly five, which shows that the refused try used up
  // nothing.
  expect([await buy(3, 4), await buy(3, 2), await buy(3, 1)]).toEqual([0, 1, 0]);
  // One purchase at 100 and five at 50 leave 1650 of 2000, so the refused ones were free of
  // charge.
  expect(await amountOf(client, Res.jade)).toBe(2000 - 100 - 5 * 50);
  world.pass(DAY);
  // A day later offer 1 is still sold out, while offer 3 has its full five again.
  expect([await buy(1, 1), await buy(3, 5)]).toEqual([1, 0]);
  // Offer 9 is the weekly one: one purchase, then nothing until seven more days have passed.
  expect([await buy(9, 1), await buy(9, 1)]).toEqual([0, 1]);
  world.pass(7 * DAY);
  expect(await buy(9, 1)).toBe(0);
});

it('coupons buy jade, twice as much the first time, and a card that brings some every day', async () => {
  const jade = { Id: 1, Type: Goods.Jade };
  await client.call(MessageID.C2S_BUY_GOODS, jade);
  await client.call(MessageID.C2S_BUY_GOODS, jade);
  // Without jade at the start, this is 1200 for the first purchase and 600 for the second.
  expect(await amountOf(client, Res.jade)).toBe(1800);

  await client.call(MessageID.C2S_BUY_GOODS, { Id: 1, Type: Goods.Vip });
  const claim = () => client.try(MessageID.C2S_GET_BUFF_REWARD, { Type: BuffType.Vip });
  await claim();
  // A second claim on the same day finds nothing to pay and is refused.
  expect((await claim()).code).toBe(1);
  // Another one, on the last day of the first
  world.pass(30 * DAY - 3600);
  // Bought an hour before the first card ends, so the new card has to extend a running one.
  await client.call(MessageID.C2S_BUY_GOODS, { Id: 1, Type: Goods.Vip });
  world.pass(40 * DAY);
  await claim();
  // Two cards of 30 days at 100 a day make 6000. There were just two paying claims, one on the
  // first day and one about 70 days in, so days nobody claimed are not lost, nor is the hour by
  // which the cards overlap.
  expect(await amountOf(client, Res.jade)).toBe(1800 + 60 * 100);
});

it('an advert pays for what its point stands for, after a pause', async () => {
  // `Data` holds the encoded argument of the request that the advert stands in for. The reply
  // comes back the same way and is decoded with the schema of that request's reply.
  const mop = { Type: Point.StageMop, Data: encode(StageMopArgSchema, { StageId: 5 }) };
  const { Data } = await client.call(MessageID.C2S_WATCH_ADS_END, mop);
  expect(fromBinary(StageMopReplySchema, Data).Reward?.Rewards.length).toBeGreaterThan(0);
  expect(client.look(MessageID.S2C_SYNC_ADVERT_INFO)).toMatchObject([{ Type: 1, RestCnt: 4, Cd: 60 }]);
  expect(client.look(MessageID.S2C_SYNC_STAGE_MOP)).toEqual([]);
  // The pause of 60 seconds has just begun, so the same point refuses even to start another
  // advert.
  expect((await client.try(MessageID.C2S_WATCH_ADS_BEGIN, mop)).code).toBe(1);

  const offer = (ShopItemId: number) => ({
    Type: 101,
    Data: encode(ExchangeGoodsArgSchema, { ShopItemId, Cnt: 1 }),
  });
  // Offer 9 is sold in the shop, as the first test shows, yet it cannot be had for an advert.
  // Offer 7 can.
  expect((await client.try(MessageID.C2S_WATCH_ADS_END, offer(9))).code).toBe(1);
  const stamina = await amountOf(client, Res.stamina);
  await client.call(MessageID.C2S_WATCH_ADS_END, offer(7));
  // One second more than the pause, which also lets the mop advert at the end of the test begin.
  world.pass(61);
  // It is more than time alone would bring, and stays so.
  expect(await amountOf(client, Res.stamina)).toBe(stamina + 10);
  await client.call(MessageID.C2S_WATCH_ADS_BEGIN, mop);
});

it('spent stamina raises the pass, which can be played through twice', async () => {
  await command(client, 'addres 117 20');
  for (let i = 0; i < 20; i++) await client.call(MessageID.C2S_MOP_STAGE, { StageId: 1, UseTicket: true });
  // Twenty mops raise the pass by exactly two levels.
  expect(client.look(MessageID.S2C_SYNC_BP_LEVEL).filter(({ IsLevelUp }) => IsLevelUp)).toHaveLength(2);
  const claim = () => client.try(MessageID.C2S_GET_BP_REWARD, { Bt: BattlePassType.JADE, Level: 0 });
  await claim();
  expect(await amountOf(client, Res.jade)).toBe(60);
  expect((await claim()).code).toBe(1);
  await client.call(MessageID.C2S_BUY_BATTLE_PASS, { Bt: BattlePassType.JADE, BuyType: 1 });
  await claim();
  // Buying the pass opens rewards on levels already claimed for free, so a second claim brings
  // another 360 jade.
  expect(await amountOf(client, Res.jade)).toBe(60 + 300 + 60);

  // The pass is not played through yet. The 4800 added next complete it, and the same request then
  // succeeds.
  expect((await client.try(MessageID.C2S_RESET_BATTLE_PASS)).code).toBe(1);
  await command(client, 'addres 106 4800');
  await claim();
  const gold = await amountOf(client, Res.gold);
  const { Rewards } = await client.call(MessageID.C2S_RESET_BATTLE_PASS);
  // All that waited on the other track
  expect(Rewards).toMatchObject([{ Type: 'resource', Id: `${Res.gold}`, Amount: 150_000n }]);
  expect(await amountOf(client, Res.gold)).toBe(gold + 150_000);
  // The reset clears the level and the free claims but keeps the purchase. `ResetCnt` remembers
  // that the replay has been used.
  expect(client.look(MessageID.S2C_SYNC_BATTLE_PASS)).toMatchObject([
    { LevelInfo: { Level: 0 }, JadeItems: { PayType1: true, ResetCnt: 1, FreeRewardedLevels: [] } },
  ]);
});

it('a new season sends what was left on the old pass', async () => {
  await command(client, 'addres 106 200');
  await client.call(MessageID.C2S_BUY_BATTLE_PASS, { Bt: BattlePassType.JADE, BuyType: 1 });
  world.pass(28 * DAY);
  const { Mails } = await client.call(MessageID.C2S_FETCH_MAIL_LIST, { MinMailId: 0 });
  // Each reward reads kind, id and amount. The 420 jade equals the 60 + 300 + 60 that the test
  // above collects by claiming.
  expect(Mails[0]?.Rewards).toEqual(['resource:1:6000', 'resource:2:420']);
  expect(await client.call(MessageID.C2S_FETCH_BATTLE_PASS)).toMatchObject({ LevelInfo: { Level: 0 } });
});

it('boards list the accounts, the best first', async () => {
  const other = await world.newPlayer('mei');
  await command(other, 'pass 30');
  const { Items, MyRank } = await client.call(MessageID.C2S_FETCH_RANK, {
    Type: Board.STAGE,
    FromRank: 1,
    ToRank: 100,
  });
  expect(Items).toMatchObject([
    { Uid: 10002n, Score: 30n, Rank: 1 },
    { Uid: 10001n, Score: 20n },
  ]);
  expect(MyRank).toEqual(Items[1]);
  const look = () => client.call(MessageID.C2S_FETCH_PLAYER_ROLE, { Uid: 10002n, RoleCareer: 2 });
  expect(await look()).toMatchObject({ Name: 'name10002', Brief: { Career: 2 }, PosEquip: [{}, {}, {}] });
  // The second wear set is still empty, so others now see no pieces on this role.
  await other.call(MessageID.C2S_SWITCH_EQUIP_WEAR, { WearId: 2 });
  expect(await look()).toMatchObject({ PosEquip: [] });
  await command(client, 'pass 30');
  // Both accounts end on stage 30, but just this one fights it; the other got there by command.
  await world.winStage(other, 30);
  const whole = { Type: Board.STAGE, FromRank: 1, ToRank: -1 };
  // Of equals the faster one.
  const equals = (await client.call(MessageID.C2S_FETCH_RANK, whole)).Items;
  expect(equals.map(({ Uid }) => Uid)).toEqual([10002n, 10001n]);
  // Career boards are numbered by adding the career to a base. Neither account plays career 3, and
  // its board comes back empty instead of being refused.
  const mages = { Type: Board.STAGE_CAREER_BASE + 3, FromRank: 1, ToRank: -1 };
  expect(await client.call(MessageID.C2S_FETCH_RANK, mages)).toMatchObject({ Items: [] });
});
