/*
 * Exercises a running server through its socket, as a game client would, and looks at answers,
 * pushed messages and the files it leaves behind. A new world, with its own folder and server,
 * stands behind each test; stopping and starting it, or moving its clock with `world.pass`,
 * replaces real restarts and real waiting. `call` is used where a request has to succeed and `try`
 * where its code is wanted. `look` hands over the messages of one kind and forgets them, so a
 * second look shows only what came since. The server runs in the test's own process, which is why
 * spies on `console` and on `Accounts` reach it.
 */
import { cpSync, rmSync, truncateSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import WebSocket from 'ws';
import { KickOut_ReasonEnum as Reason } from '../src/messages/home_pb';
import { AccountErrcode } from '../src/messages/login_pb';
import { MessageID } from '../src/messages/message_id_pb';
import type { CallId } from '../src/messages/rpc_map';
import { TargetGoods_GoodsType as Goods } from '../src/messages/shop_pb';
import { found } from './refusal';
import { Res } from './rules/resources';
import { startServer } from './server';
import { Accounts } from './store/accounts';
import { TestClient } from './testing/client';
import { amountOf, command, fetchRole, HUNTER, possessions, World } from './testing/world';

/**
 * Shared by the whole file but replaced before each test, so accounts and clock never carry over.
 * Account numbers therefore begin at 10001 in every test, which the fixed file names and the taken
 * name below rely on.
 */
let world: World;

beforeEach(async () => {
  world = await World.begin();
});

// The result of `end` is returned so that vitest can wait for it before the next world begins.
afterEach(() => world.end());

/** Puts a piece wherever it fits. */
async function wear(client: TestClient, EqId: number): Promise<void> {
  // The bounds are those of `positions` in the rules. The client is not told here which position
  // suits the piece, so they are tried upwards and the first accepted one wins; a refused try
  // leaves the role as it was.
  for (let Pos = 1; Pos <= 13; Pos++) {
    const { code } = await client.try(MessageID.C2S_CHANGE_EQUIP, { EqId, Pos });
    if (code === 0) return;
  }
  throw new Error(`Piece ${EqId} fits nowhere`);
}

// Two halves of one rule: a living server keeps others out of its folder, but a lock left by a
// killed one must not block the next start.
test('a folder has one server at a time, and none that was killed', async () => {
  const { folder } = world;
  await expect(startServer({ folder })).rejects.toThrow('running already');
  await world.stop();
  // Its number has gone to another process, its port to nobody.
  writeFileSync(join(folder, 'server.lock'), `${process.pid} 1`);
  // The lock names a process that does exist, this very one, so a check of the process number
  // alone would refuse the start for good. It has to go through because no server answers on the
  // port.
  await world.start();
});

describe('a player', () => {
  it('plays the main road, and finds all of it at the next login', async () => {
    const client = await world.newPlayer();
    for (const stage of [1, 2, 3]) await world.winStage(client, stage);

    const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
    expect(Equips.length).toBeGreaterThanOrEqual(6);
    await wear(client, Equips[0]?.Id ?? 0);
    // `Equips` was fetched before the change, so only the id is taken from it; the set has to come
    // from the pushed message.
    const worn = { Id: Equips[0]?.Id, WearSet: 1 };
    expect(client.look(MessageID.S2C_SYNC_POS_EQUIP).at(-1)).toMatchObject({ WearSet: 1, Eq: worn });

    const boxes = await client.call(MessageID.C2S_GET_ALL_STAGE_BOX_RWD);
    expect(boxes.RwdItems).toHaveLength(9);
    await client.call(MessageID.C2S_MOP_STAGE, { StageId: 3, UseTicket: false });
    // Three sweeps a day are free and one has just been used: 3 - 1 = 2. An array in
    // `toMatchObject` must also match in length, so exactly one message may have come.
    expect(client.look(MessageID.S2C_SYNC_STAGE_MOP)).toMatchObject([{ RestFreeCnt: 2 }]);

    const { Mails } = await client.call(MessageID.C2S_FETCH_MAIL_LIST, { MinMailId: 0 });
    await client.call(MessageID.C2S_GET_MAIL_REWARD, { Ids: Mails.map(({ Id }) => Id) });
    await command(client, 'pass 20', 'additem CL0001 5', 'addres 1 100000');
    await client.call(MessageID.C2S_EXCHANGE_GOODS, { ShopItemId: 3, Cnt: 2 });
    await client.call(MessageID.C2S_USE_ITEM, { ItemId: 'BX0003', Amount: 2 });
    await client.call(MessageID.C2S_AUTO_CHANGE_GEM);
    expect(client.look(MessageID.S2C_SYNC_POS_GEM).length).toBeGreaterThanOrEqual(1);
    await client.call(MessageID.C2S_FORGE_EQUIP, { ForgeConfIdx: 1 });
    expect(client.look(MessageID.S2C_SYNC_EQUIP_OP_CNT).at(-1)).toMatchObject({ ForgeCnt: 1 });
    await client.call(MessageID.C2S_GET_CAMP_TASK_RWD, { Id: 4 });
    await client.call(MessageID.C2S_GET_ACT_ITEM_REWARD, { ActId: 1, Id: 1 });

    // Taken after a bit of everything has been won, bought, crafted and claimed: whatever the
    // store forgets to write shows up as a difference after the restart.
    const before = await possessions(client);
    await world.stop();
    await world.start();
    expect(await possessions(await world.login())).toEqual(before);
  });

  // The first server is not stopped before its folder is copied, so a change kept in memory until
  // shutdown would be missing from the copy.
  it('loses no answered change when the server dies', async () => {
    const client = await world.newPlayer();
    await command(client, 'addres 2 500');
    // What the files hold now is all that a crash would leave.
    const left = `${world.folder}-left`;
    cpSync(world.folder, left, { recursive: true });
    // The second server gets the copy and its own port; the original goes on running beside it,
    // and `world.end` still closes that one.
    const heir = await startServer({ folder: left });
    const again = await TestClient.connect(heir.port);
    await again.call(MessageID.C2S_ACCOUNT_LOGIN, { ChannelID: 'lin', Password: 'digest' });
    const { Resources } = await again.call(MessageID.C2S_LOGIN, { ChannelID: 'lin' });
    expect(Resources).toContainEqual(expect.objectContaining({ Type: Res.jade, Amount: 500n }));
    await heir.close();
    rmSync(left, { recursive: true });
  });

  // The accounts are numbered in the order of registration: lin is 10001, mei 10002, wu 10003.
  it('is left alone by the broken file of another', async () => {
    for (const name of ['lin', 'mei', 'wu']) await world.newPlayer(name);
    const stranger = { ChannelID: 'nobody', Password: 'digest' };
    const { code } = await (await TestClient.connect(world.port)).try(MessageID.C2S_ACCOUNT_LOGIN, stranger);
    // An unknown name gets a code of its own. It is checked here to set it apart from the plain
    // code 1 that the owner of a broken file meets below.
    expect(code).toBe(AccountErrcode.AeNoAccount);
    await world.stop();
    // Two sorts of damage: this file breaks off and no longer parses, while the next is sound JSON
    // without the content of an account.
    truncateSync(join(world.folder, '10002.json'), 200);
    writeFileSync(join(world.folder, '10003.json'), '{"uid":10003,"login":{},"roles":{}}');
    // Has to be in place before the start, since broken files are reported while the server loads
    // them. It also keeps the reports out of the test's output.
    const report = vi.spyOn(console, 'error').mockImplementation(() => {});
    await world.start();
    expect(report).toHaveBeenCalledWith(expect.stringContaining('10002.json'));
    expect(report).toHaveBeenCalledWith(expect.stringContaining('10003.json'));
    await fetchRole(await world.login('lin'));
    // The files may still be mended by hand: nobody is told that his account is gone, and none takes its place.
    await expect(world.login('mei')).rejects.toThrow('refused with code 1');
    // The name stays taken although its file cannot be read; otherwise a second mei would stand in
    // the way of the mended file.
    await expect(world.newPlayer('mei')).rejects.toThrow('refused');
    await world.newPlayer('yun');
    await world.stop();
    await world.start();
    // Nothing was written over: every whole file is an account, and each broken one is reported again.
    for (const name of ['lin', 'yun']) await fetchRole(await world.login(name));
    // Two broken files at two starts make four reports. Had yun been given 10002 or 10003, a
    // broken file would have been replaced and the count would stay lower.
    expect(report).toHaveBeenCalledTimes(4);
    report.mockRestore();
  });

  // Covers a failure that is no refusal: the exception comes from the store, after the rules have
  // already changed the account in memory.
  it('is served on when a request fails halfway, and keeps what it would have cost', async () => {
    const client = await world.newPlayer();
    await command(client, 'pass 5', 'addres 200 1000');
    const report = vi.spyOn(console, 'error').mockImplementation(() => {});
    // The price is paid by then.
    vi.spyOn(Accounts.prototype, 'save').mockImplementationOnce(() => {
      throw new Error('the disk is full');
    });
    // The spy fails just once, so later saves work again and the next request can show whether the
    // server still serves.
    expect((await client.try(MessageID.C2S_BUY_GOODS, { Id: 2, Type: Goods.Vip })).code).toBe(1);
    expect(report).toHaveBeenCalledOnce();
    // All 1000 coupons must be back, which proves that the payment in memory was undone and not
    // merely left unsaved.
    expect(await amountOf(client, Res.coupons)).toBe(1000);
    report.mockRestore();
  });

  it('keeps an account that an older server has stored', async () => {
    await command(await world.newPlayer(), 'addgem 105 2001');
    // Fields are taken out by destructuring: `cards` from the account, `adverts` and `peakLevel`
    // from the role. Loading has to supply them, since the rules read them without a check, as
    // `Object.entries(role.adverts)` does.
    await world.edit(10001, ({ cards, ...account }) => {
      const { adverts, peakLevel, ...hunter } = found(account.roles[HUNTER]);
      return { ...account, roles: { [HUNTER]: { ...hunter, level: 103 } } };
    });
    const client = await world.login();
    // Level 103 lies above the limit of 100, so the 3 levels beyond it become peak levels. No
    // buffs are listed because the cards are gone.
    expect(await fetchRole(client)).toMatchObject({ Brief: { Level: 100, PLevel: 3 }, Buffs: [] });
    const { Gems } = await client.call(MessageID.C2S_FETCH_ROLE_GEM);
    // The gem was asked for with 2001, yet after loading the client must see 2201.
    expect(Gems[0]?.Affixs).toMatchObject([{ ConfigId: 2201 }]);
  });

  // The call is made while there is no connection and must not be awaited before `dial`, as its
  // answer can only come over the new socket. A balance of 100 also shows that the gift was given
  // once.
  it('goes on over a new socket when the old one breaks', async () => {
    const client = await world.newPlayer();
    client.cut();
    const late = client.call(MessageID.C2S_EXCHANGE_GIFT_CODE, { Code: 'SAMPLE' });
    await client.dial(world.port);
    expect(await late).toMatchObject({ Errcode: 0 });
    expect(await amountOf(client, Res.jade)).toBe(100);
  });

  it('plays in one place only', async () => {
    const first = await world.newPlayer();
    const second = await world.login();
    expect(first.look(MessageID.S2C_KICK_OUT)).toMatchObject([{ Reason: Reason.Relogin }]);
    expect(await first.try(MessageID.C2S_FETCH_ROLE_EQUIP)).toMatchObject({ code: 1 });
    await fetchRole(second);

    // A client that has lost its connection logs in again without a password, and hears what it has missed.
    second.cut();
    // Eleven minutes on the world's clock, which counts in seconds.
    world.pass(660);
    const third = await TestClient.connect(world.port);
    await third.call(MessageID.C2S_LOGIN, { ChannelID: 'lin', IsReLogin: true });
    // The login itself does not bring the missed camp data; it comes with the next request, here
    // the command.
    expect(third.look(MessageID.S2C_SYNC_CAMP_DATA)).toEqual([]);
    await command(third, 'addres 1 5');
    expect(third.look(MessageID.S2C_SYNC_CAMP_DATA)).toHaveLength(1);
    // A new role has 1000 gold, so 5 more make 1005. Only the kind that changed is listed.
    expect(third.look(MessageID.S2C_SYNC_ROLE_RESOURCE)).toMatchObject([
      { Res: [{ Type: 1, Amount: 1005n }] },
    ]);

    // The same login without `IsReLogin`, on a socket where no password was given, is refused.
    const stranger = await TestClient.connect(world.port);
    const { code } = await stranger.try(MessageID.C2S_LOGIN, { ChannelID: 'lin' });
    expect(code).toBe(1);
  });

  it('goes on after the server was started anew, and is told everything again', async () => {
    await world.newPlayer();
    await world.stop();
    await world.start();
    const client = await TestClient.connect(world.port);
    await client.call(MessageID.C2S_LOGIN, { ChannelID: 'lin', IsReLogin: true });
    await client.call(MessageID.C2S_PING);
    expect(client.look(MessageID.S2C_SYNC_ROLE_BRIEF)).toMatchObject([{ Level: 1 }]);
    expect(client.look(MessageID.S2C_SYNC_POS_EQUIP)).toHaveLength(3);

    // Nothing has happened since the first ping, so the full report must not be repeated.
    await client.call(MessageID.C2S_PING);
    expect(client.look(MessageID.S2C_SYNC_ROLE_BRIEF)).toHaveLength(0);
  });

  it('hears of what his first request takes after a new login, and of no level-up that was none', async () => {
    await world.newPlayer();
    const client = await TestClient.connect(world.port);
    await client.call(MessageID.C2S_LOGIN, { ChannelID: 'lin', IsReLogin: true });
    // Piece 0 empties the position. This is the first request after the login, so the full report
    // and the change fall together: all three positions must be told, the first of them already
    // empty.
    await client.call(MessageID.C2S_CHANGE_EQUIP, { EqId: 0, Pos: 1 });
    const filled = client.look(MessageID.S2C_SYNC_POS_EQUIP).map(({ Eq }) => Eq !== undefined);
    expect(filled).toEqual([false, true, true]);
    // The first report of the pass level has no earlier one to compare with, and must not pass for
    // a rise.
    expect(client.look(MessageID.S2C_SYNC_BP_LEVEL).filter(({ IsLevelUp }) => IsLevelUp)).toEqual([]);
  });

  it('hears of what time has changed with the next request', async () => {
    const client = await world.newPlayer();
    await command(client, 'pass 3');
    // Uses up the three free sweeps; the fourth is refused. They also bring stamina below its
    // limit, without which no hour would add any.
    for (let i = 0; i < 3; i++) await client.call(MessageID.C2S_MOP_STAGE, { StageId: 1, UseTicket: false });
    expect((await client.try(MessageID.C2S_MOP_STAGE, { StageId: 1, UseTicket: false })).code).toBe(1);
    // Read only to clear them, so that the next looks show what time alone has changed.
    client.look(MessageID.S2C_SYNC_ROLE_RESOURCE);
    client.look(MessageID.S2C_SYNC_STAGE_MOP);

    world.pass(2 * 3600);
    await client.call(MessageID.C2S_PING);
    // One point for each full hour passed: 117 + 2 = 119, still under the limit of 120.
    expect(client.look(MessageID.S2C_SYNC_ROLE_RESOURCE)).toMatchObject([
      { Res: [{ Type: Res.stamina, Amount: 119n }] },
    ]);
    world.pass(12 * 3600);
    await client.call(MessageID.C2S_PING);
    expect(client.look(MessageID.S2C_SYNC_STAGE_MOP)).toMatchObject([{ RestFreeCnt: 3 }]);
    await client.call(MessageID.C2S_PING);
    // Covers both pings since the last look: the first reports the new day's changes in one
    // message, the second has nothing to add.
    expect(client.look(MessageID.S2C_SYNC_ROLE_RESOURCE)).toHaveLength(1);

    const { Rift } = await fetchRole(client);
    // `passRoleTime` adds one ticket when the day is later than the stored one, however many lie
    // between. This leap of a week thus brings one and not seven: 1 at the start, 1 for the
    // earlier new day and 1 now.
    world.pass(7 * 24 * 3600);
    await client.call(MessageID.C2S_PING);
    const [{ BuffIds }] = client.look(MessageID.S2C_SYNC_RIFT_DATA);
    // Three buffs for the new week, and five different ones together with those of the old:
    // exactly two of the old ones have gone.
    expect([BuffIds.length, new Set([...BuffIds, ...(Rift?.BuffIds ?? [])]).size]).toEqual([3, 5]);
    // One to begin with, and one for each new day on which he plays.
    expect(await amountOf(client, Res.riftTicket)).toBe(3);
  });
});

describe('a refused request', () => {
  const int = 2 ** 31 - 1;
  // `why` names the reason for which the request should fail, and is shown when it does not. The
  // entries lean on the state that the test below sets up.
  const requests: [why: string, id: CallId, arg?: object][] = [
    ['locked stage', MessageID.C2S_START_STAGE_COMBAT, { StageId: 5 }],
    ['unknown stage', MessageID.C2S_START_STAGE_COMBAT, { StageId: -1 }],
    ['no open battle', MessageID.C2S_END_STAGE_COMBAT, { StageId: 1, CalcArg: { Range: 1, IsWin: true } }],
    ['stage not passed', MessageID.C2S_MOP_STAGE, { StageId: 4 }],
    ['no ticket', MessageID.C2S_MOP_STAGE, { StageId: 1, UseTicket: true }],
    ['box already taken', MessageID.C2S_GET_STAGE_BOX_RWD, { StageId: 1, Star: 1 }],
    ['no such box', MessageID.C2S_GET_STAGE_BOX_RWD, { StageId: 1, Star: 9 }],
    ['locked adventure', MessageID.C2S_START_ADVENTURE_COMBAT, { AdvType: 1 }],
    ['locked rift', MessageID.C2S_START_RIFT_COMBAT, { RiftId: 1 }],
    ['unknown piece', MessageID.C2S_CHANGE_EQUIP, { Pos: 1, EqId: 999 }],
    ['empty position', MessageID.C2S_CHANGE_EQUIP, { Pos: 0 }],
    ['locked crafts', MessageID.C2S_FORGE_EQUIP, { ForgeConfIdx: 1 }],
    ['no money', MessageID.C2S_UP_EQ_BAG_SIZE],
    ['not owned', MessageID.C2S_USE_ITEM, { ItemId: 'BX0004', Amount: 1 }],
    ['negative count', MessageID.C2S_USE_ITEM, { ItemId: 'BX0001', Amount: -1 }],
    ['more than owned', MessageID.C2S_USE_ITEM, { ItemId: 'BX0001', Amount: 9999 }],
    ['huge count', MessageID.C2S_USE_ITEM, { ItemId: 'BX0001', Amount: int }],
    ['material', MessageID.C2S_USE_ITEM, { ItemId: 'CL0001', Amount: 1 }],
    ['name of every object', MessageID.C2S_USE_ITEM, { ItemId: '__proto__', Amount: 1 }],
    ['locked shop', MessageID.C2S_EXCHANGE_GOODS, { ShopItemId: 5, Cnt: 1 }],
    ['locked packs', MessageID.C2S_BUY_GOODS, { Id: 1, Type: 1 }],
    ['no such mail', MessageID.C2S_GET_MAIL_REWARD, { Ids: [77] }],
    ['unfinished task', MessageID.C2S_GET_CAMP_TASK_RWD, { Id: 1 }],
    ['less than an hour', MessageID.C2S_GET_OFFLINE_RWD],
    ["another career's skill", MessageID.C2S_CHANGE_SKILL, { Pos: 4, SkId: 31000 }],
    ['unlearned skill', MessageID.C2S_CHANGE_SKILL, { Pos: 4, SkId: 26000 }],
    ['no points', MessageID.C2S_ADD_SP_SK_PT, { MainSkId: 21000, SkId: 21011 }],
    ['taken name', MessageID.C2S_MODIFY_NAME, { Name: 'name10001' }],
    ['name that turns texts round', MessageID.C2S_MODIFY_NAME, { Name: '林\u202e', Force: true }],
    ['unsafe address', MessageID.C2S_UPDATE_HEADIMG, { HeadUrl: 'javascript:alert(1)' }],
    ['unknown command', MessageID.C2S_GM_COMMAND, { Command: 'constructor 1' }],
  ];

  // One client sends them in turn. As none may change anything, their order does not matter, and a
  // single comparison at the end also catches a request that was refused after paying or giving
  // something.
  it('changes nothing', async () => {
    const client = await world.newPlayer();
    // Stage 1 is won and its boxes are emptied, so that "box already taken" fails for that reason
    // and not for want of a victory, while stage 5 stays locked.
    await world.winStage(client, 1);
    await client.call(MessageID.C2S_GET_ALL_STAGE_BOX_RWD);
    // Three of each item are owned: the refusals for 9999 or -1 boxes, and for a material that
    // cannot be used, are then not due to an empty bag.
    await command(client, 'additem BX0001 3', 'additem CL0001 3');
    const before = await possessions(client);
    for (const [why, id, arg] of requests) {
      expect((await client.try(id, arg as never)).code, why).toBe(1);
    }
    expect(await possessions(client)).toEqual(before);
  });
});

describe('a hostile client', () => {
  it('cannot buy more time than can be told', async () => {
    const first = await world.newPlayer();
    await command(first, 'pass 20', 'addres 200 10000000');
    const client = await world.login();
    const buy = async () => (await client.try(MessageID.C2S_BUY_GOODS, { Id: 1, Type: Goods.Vip })).code;
    let bought = 0;
    // Each purchase adds 30 days, or 2,592,000 seconds. 828 of them make 2,146,176,000, and one
    // more would pass 2^31 - 1; the bound of 900 lies beyond that and only keeps the loop from
    // running on if no refusal comes.
    while (bought < 900 && (await buy()) === 0) bought++;
    // The world's clock stands still meanwhile, so the time left is exactly what was bought.
    expect((await fetchRole(client)).Buffs).toMatchObject([{ RestTime: bought * 30 * 86400 }]);
  });

  it('gets no long text stored, no role before a login, and no account of another channel', async () => {
    await world.newPlayer();
    const client = await TestClient.connect(world.port);
    // In turn: a channel name of 100 characters, a password of 5000, a role of an existing account
    // asked for before any login, and an existing account under another channel.
    const requests: [CallId, object][] = [
      [MessageID.C2S_SDK_ACCOUNT_LOGIN, { SdkAccount: { ChannelID: 'a', LoginChannel: 'x'.repeat(100) } }],
      [MessageID.C2S_REGISTER_ACCOUNT, { Account: 'a', Password: 'x'.repeat(5000) }],
      [MessageID.C2S_FETCH_PLAYER_ROLE, { Uid: 10001n, RoleCareer: HUNTER }],
      [MessageID.C2S_LOGIN, { ChannelID: 'lin', LoginChannel: 'tap', IsReLogin: true }],
    ];
    for (const [id, arg] of requests)
      expect((await client.try(id, arg as never)).code, MessageID[id]).toBe(1);
  });

  // Pages served from the own machine may connect, whatever their port. Browsers send the word
  // "null" for pages without a proper origin, such as sandboxed frames, and that is turned away
  // like a foreign site.
  it.each([
    ['http://127.0.0.1:5173', 'open'],
    ['http://localhost:4173', 'open'],
    ['https://elsewhere.example', 'error'],
    ['null', 'error'],
  ])('on the page %s meets "%s"', async (origin, outcome) => {
    // A browser sets this header itself; here it has to be given by hand.
    const socket = new WebSocket(`ws://127.0.0.1:${world.port}`, { origin });
    const met = new Promise(resolve => {
      // The first event settles the promise and later ones change nothing. Listening for `error`
      // is also needed because an emitter throws when nobody does.
      for (const event of ['open', 'error']) socket.on(event, () => resolve(event));
    });
    expect(await met).toBe(outcome);
  });
});
