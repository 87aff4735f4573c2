/*
 * Checks how Player handles logins, the server's clock, sleep of the device, its timers and
 * changes of name and picture. One spy takes the place of rpcCall, so a test sets the server's
 * answers and counts the pings among the recorded calls. Tests run game time frame by frame to
 * reach the ticks at 1 s and 5 s. Each test gets a new Player, whose logout afterwards keeps its
 * ticks out of the next test.
 */
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { lifecycle } from '../../engine/lifecycle';
import { runFrames } from '../../engine/testing';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { testClock } from '../../framework/testing';
import { TimerService } from '../../framework/timers';
import { Leader } from '../../hero/role/leader';
import { RoleMgr } from '../../hero/role/role_mgr';
import { LoginReplySchema } from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { AdvertMgr } from '../../platforms/advert/advert_mgr';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { useTables } from '../config/testing';
import * as analytics from '../native/analytics';
import * as rpc from '../network/rpc';
import { outside } from './outside';
import { Player } from './player';
import { ResType } from './res_type';
import { ResourceMgr } from './resource_mgr';

const call = vi.spyOn(rpc, 'rpcCall');
const answer = (errcode: number, reply: unknown = null) =>
  call.mockResolvedValue({ errcode, reply, payload: null } as never);
const pings = () => call.mock.calls.filter(([id]) => id === MessageID.C2S_PING).length;

function loginReply(values: Parameters<typeof create<typeof LoginReplySchema>>[1]) {
  return create(LoginReplySchema, { Uid: 2n ** 60n, Name: 'name7', Level: 3, IsAdult: true, ...values });
}

beforeEach(() => {
  ResourceMgr.init();
  useTables();
  Leader.resetInst();
  Player.inst = new Player();
  // This forgets the calls but keeps the implementation; the answer set next replaces what an
  // earlier test has left.
  call.mockClear();
  answer(0, { ServerTime: 1700n });
});

afterEach(() => {
  // Timers and the onShow listener are registered for this Player, so it must drop them before
  // another takes its place.
  Player.inst.logout();
  outside.alertNotAdult = null;
});

test('a login fills the record, then everybody who gets a part of the answer, and then begins', async () => {
  // All callbacks write into one list, so the comparison at the end checks their order too.
  const steps: unknown[] = [];
  for (const id of [5, 7]) {
    HintMgr.inst.addHintListener(id, (type, count) => steps.push(['hint', type, count]), steps, false);
  }
  const initBriefs = vi.spyOn(RoleMgr.inst, 'initRoleBriefs');
  initBriefs.mockImplementation(list => void steps.push(['roles', list.Roles.length]));
  vi.spyOn(EquipMgr.inst, 'initEquipOpCnt').mockImplementation(
    counts => void steps.push(['counts', counts.ForgeCnt]),
  );
  outside.alertNotAdult = async isAdult => void steps.push(['adult', isAdult]);
  const statistics = vi.spyOn(analytics, 'sdkStatisticUserSetOnce');
  statistics.mockImplementation(properties => void steps.push(properties));
  const player = Player.inst;
  // The event must come after the resources are filled in, hence the 500 gold. The error must not
  // stop login, which still has to show the notice for minors.
  player.addEventListener(Player.LoginEvt, () => {
    steps.push(['event', player.name, ResourceMgr.inst.gold]);
    throw new Error('broken listener');
  });

  // The account is one second younger than the limit of 1_765_123_200, which itself still counts
  // as old. A HeadUrl without http gives an empty avatarUrl, and an empty RoleList is still an
  // object, so the roles are set up with 0 entries.
  await player.login(
    loginReply({
      HeadUrl: '7',
      TotalRecharge: 30n,
      CreateTime: 1_765_123_201,
      Resources: [{ Type: ResType.T_GOLD, Amount: 500n }],
      Hints: [
        { Type: 5, SetType: 6, Count: 1 },
        { SetType: 7, Count: 2 },
      ],
      RoleList: {},
      EqOpCnt: { ForgeCnt: 4 },
    }),
  );

  expect(player).toMatchObject({
    uid: 2n ** 60n,
    uidNum: 2 ** 60,
    level: 3,
    avatarUrl: '',
    totalRecharge: 30,
  });
  expect(player.serverTime).toBe(1700n);
  expect(steps).toEqual([
    ['hint', 5, 1],
    ['hint', 7, 2],
    ['roles', 0],
    ['counts', 4],
    { register_situation: '新玩家' },
    { Character_uid: String(2n ** 60n) },
    { Character_nickname: 'name7' },
    ['event', 'name7', 500],
    ['adult', true],
  ]);
});

test("the server's clock goes on evenly while its answers agree, and follows them when they do not", async () => {
  const player = Player.inst;
  await player.login(loginReply({}));
  const readings: number[] = [];
  // Before each answer the clock has gone on by 5 s. At 1705, 1706 is ahead of it, so it jumps; at
  // 1711, 1710 is within the one second that rounding explains, so 1711 stays. 1800 and 1750 are
  // too far off and are taken over.
  for (const ServerTime of [1706n, 1710n, 1800n, 1750n]) {
    answer(0, { ServerTime });
    await runFrames(testClock, 5, 0.1);
    readings.push(Math.round(player.serverNow));
  }
  expect(readings).toEqual([1706, 1711, 1800, 1750]);
});

test('after a sleep of the device, and its clock, the client asks for the time once; no late answer counts as one', async () => {
  const wake = vi.spyOn(Leader.inst, 'onWake').mockResolvedValue();
  const server = { ahead: 0, answersAfter: 20 };
  const begun = testClock.now();
  call.mockImplementation(async () => {
    const ServerTime = BigInt(Math.floor(1700 + (testClock.now() - begun) / 1000 + server.ahead));
    await TimerService.inst.waitTime(1000 * server.answersAfter);
    return { errcode: 0, reply: { ServerTime }, payload: null } as never;
  });
  await Player.inst.login(loginReply({}));
  // The first answer tells 1700 but comes after 20 s. Counted from its arrival, an answer of 1725
  // at 25 s would look like 20 s of sleep; counted from its sending, it shows none.
  await runFrames(testClock, 22, 0.1);
  server.answersAfter = 0;
  await runFrames(testClock, 10, 0.1);
  expect(wake).not.toHaveBeenCalled();

  // It falls asleep while an answer is on its way.
  server.answersAfter = 1;
  for (const sent = pings(); pings() === sent; ) await runFrames(testClock, 0.1);
  // The ping under way already carries the old time. Showing the app sends a second one, which
  // tells 600 s more, and only that one may wake the Leader.
  server.ahead = 600;
  lifecycle.setHidden(false);
  await runFrames(testClock, 1.1, 0.1);
  expect(wake).toHaveBeenCalledTimes(1);
  server.answersAfter = 0;
  await runFrames(testClock, 10, 0.1);
  expect(wake).toHaveBeenCalledTimes(1);

  // Whoever logs in again is told everything.
  server.ahead = 1200;
  Player.inst.logout();
  Player.inst.startHeartBeat();
  await runFrames(testClock, 10, 0.1);
  expect(wake).toHaveBeenCalledTimes(1);

  // Naps add up.
  for (let nap = 0; nap < 3; nap++) {
    // One nap of 4 s stays within the 5 s allowed, two make 8 s and wake the Leader. That moves
    // the starting point, so the third nap counts as 4 s again.
    server.ahead += 4;
    await runFrames(testClock, 5, 0.1);
  }
  expect(wake).toHaveBeenCalledTimes(2);
});

test('one heartbeat and one ping run after two logins, and none after the logout', async () => {
  const leader = Leader.inst;
  await Player.inst.login(loginReply({}));
  await Player.inst.login(loginReply({}));
  // Each login pings at once; after that a single timer adds the pings at 5 s and 10 s.
  expect(pings()).toBe(2);
  await runFrames(testClock, 10.1, 0.1);
  expect(leader.gameTime).toBe(10);
  expect(pings()).toBe(4);

  const advert = vi.spyOn(AdvertMgr.inst, 'isAdvertisePlaying', 'get').mockReturnValue(true);
  await runFrames(testClock, 5, 0.1);
  expect(pings()).toBe(4);
  advert.mockReturnValue(false);
  Player.inst.logout();
  // Without the advert, a listener left behind by the logout would send a ping here.
  lifecycle.setHidden(false);
  await runFrames(testClock, 5, 0.1);
  expect([leader.gameTime, pings()]).toEqual([15, 4]);
});

test('name and picture change only when the server agrees', async () => {
  const player = Player.inst;
  player.name = 'name7';
  // An unchanged name returns before any call to the server.
  expect(await player.modifyName('name7')).toBe(false);
  expect(call).not.toHaveBeenCalled();
  answer(1);
  expect(await player.modifyName('新名')).toBe(false);
  expect(await player.saveHeadUrl('https://a/b')).toBe(false);
  expect([player.name, player.avatarUrl]).toEqual(['name7', '']);
  answer(0);
  expect(await player.modifyName('新名', true)).toBe(true);
  expect(await player.saveHeadUrl('https://a/b')).toBe(true);
  expect([player.name, player.avatarUrl]).toEqual(['新名', 'https://a/b']);
});
