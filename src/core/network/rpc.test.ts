/*
 * Drives the calls to the server without a socket: a fake connection collects in `sent` what is
 * written, and the tests hand in the answers themselves. Sequence numbers, waiting requests, the
 * gate and the unproved notices belong to the modules and outlive a test. So numbers are compared
 * by their distance, and a test that closes the network has to open it again.
 */
import { create, toBinary } from '@bufbuild/protobuf';
import { beforeEach, expect, test, vi } from 'vitest';
import { Deferred } from '../../framework/async';
import { type Layer, LayerHost } from '../../framework/layers';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { VersionSchema } from '../../messages/home_pb';
import { AccountArchivesSchema, PongSchema } from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { ENDED, onSocketData } from './calls';
import { outside } from './outside';
import { MessageType, type Packet } from './packet';
import { closeNetwork, openNetwork, registerRpcHandler, rpcCall, rpcPush } from './rpc';
import { SConn } from './sconn';
import { until } from './testing';

const { C2S_PING, C2S_LOGIN, C2S_CAREER_LEVEL_UP, C2S_READ_MAIL, S2C_UPDATE_VERSION } = MessageID;
let sent: Packet[] = [];

/**
 * Answers that a handler gives to a push land in `sent` too, behind the requests.
 */
function receive(packet: Packet): void {
  onSocketData(packet, answer => sent.push(answer));
}

function pong(seconds: bigint): Uint8Array {
  return toBinary(PongSchema, create(PongSchema, { ServerTime: seconds }));
}

// The fake has no `repair`, so calls are written at once, before `rpcCall` returns its promise,
// until a test closes the network or sets a repair.
beforeEach(() => {
  sent = [];
  SConn.inst = {
    writePacket: (packet: Packet) => sent.push(packet),
    close: async () => {},
  } as unknown as SConn;
});

test('answers find their requests in any order', async () => {
  const masked: string[] = [];
  outside.netMask = { show: () => masked.push('show'), hide: () => masked.push('hide') };
  const calls = [
    rpcCall(C2S_PING, null, false),
    rpcCall(C2S_PING),
    rpcCall(C2S_CAREER_LEVEL_UP, null, false),
    rpcCall(C2S_PING, null, false),
  ];
  const seqs = sent.map(packet => packet.seq ?? 0);
  // The counter runs on from test to test, so only the steps between the numbers are known.
  expect(seqs.map(seq => seq - (seqs[0] ?? 0))).toEqual([0, 1, 2, 3]);
  receive({ msgType: MessageType.MsgErr, seq: seqs[3], errcode: 30 });
  receive({ msgType: MessageType.MsgReply, seq: seqs[2] });
  receive({ msgType: MessageType.MsgReply, seq: seqs[1], payload: pong(5n) });
  // The first answer has removed the request from the waiting ones, so this one finds nobody and
  // the result stays 5n.
  receive({ msgType: MessageType.MsgReply, seq: seqs[1], payload: pong(6n) });
  // Ends in the middle of a number.
  receive({ msgType: MessageType.MsgReply, seq: seqs[0], payload: new Uint8Array([8]) });

  expect(await Promise.all(calls)).toMatchObject([
    { errcode: ENDED, reply: null },
    { errcode: 0, reply: { ServerTime: 5n } },
    { errcode: 0, reply: null, payload: new Uint8Array() },
    { errcode: 30, reply: null },
  ]);
  // Only the second of the four calls leaves `showMask` at true.
  expect(masked).toEqual(['show', 'hide']);
  outside.netMask = null;
});

test('of a lost request the player reads that it may have counted, whatever its caller says', async () => {
  const shown: string[] = [];
  LayerHost.inst.top = { addChild() {} } as unknown as Layer;
  TipToaster.inst = new TipToaster();
  TipToaster.inst.setTipFactory(() => ({ show: async text => void shown.push(text), dispose() {} }));
  const ask = async () => {
    if ((await rpcCall(C2S_CAREER_LEVEL_UP)).errcode !== 0) TipToaster.inst.tip('升级失败');
  };
  // Both requests end with the same code and both callers add their own tip, yet a single text may
  // reach the screen.
  const asked = Promise.all([ask(), ask()]);
  await closeNetwork();
  await asked;
  openNetwork();
  // A tip that is merely delayed gets another second to appear, so that the single entry below
  // means something.
  const later = testClock.now() + 1000;
  await until(() => testClock.now() > later);
  expect(shown).toEqual(['连接曾中断，请先确认刚才的操作是否已生效']);
});

test('while the network is closed only the login is sent; the rest follows in order', async () => {
  const lost = rpcCall(C2S_PING);
  const close = vi.spyOn(SConn.inst, 'close');
  // The second call finds the gate standing and waits for the same closing instead of starting
  // one.
  await Promise.all([closeNetwork(), closeNetwork()]);
  expect(close).toHaveBeenCalledTimes(1);
  expect(await lost).toEqual({ errcode: ENDED, payload: null, reply: null });

  sent = [];
  let masks = 0;
  outside.netMask = { show: () => masks++, hide: () => {} };
  void rpcCall(C2S_CAREER_LEVEL_UP);
  void rpcCall(C2S_PING);
  // The player may have to answer something before the network opens again.
  expect(masks).toBe(0);
  outside.netMask = null;
  // The login passes the gate and is written immediately, although it was called after the two
  // requests that are held.
  void rpcCall(C2S_LOGIN, { ChannelID: 'me' });
  rpcPush(C2S_READ_MAIL, {});
  expect(sent.map(packet => packet.msgID)).toEqual([C2S_LOGIN]);
  openNetwork();
  // Opening the gate continues the held calls in microtasks, in the order in which they began to
  // wait. They are queued ahead of this one, so one turn is enough.
  await Promise.resolve();
  expect(sent.slice(1).map(packet => packet.msgID)).toEqual([C2S_CAREER_LEVEL_UP, C2S_PING, C2S_READ_MAIL]);
});

test('a notice is told again to a new connection, unless the old one has answered a later request', async () => {
  const tell = (...Ids: number[]) => rpcPush(C2S_READ_MAIL, { Ids });
  tell(1);
  const ping = rpcCall(C2S_PING);
  tell(2);
  // The ping was sent between the two notices, so its answer proves the first but says nothing of
  // the second. It also clears notices that earlier tests have left unproved.
  receive({ msgType: MessageType.MsgReply, seq: sent[1].seq, payload: pong(5n) });
  await ping;
  const lost = sent[2];
  await closeNetwork();
  const login = rpcCall(C2S_LOGIN, { ChannelID: 'me' });
  // This answer must prove nothing: the login went out while the gate stood, over a connection
  // that has not carried the second notice. If it counted, the notice would be lost.
  receive({ msgType: MessageType.MsgReply, seq: sent[3].seq });
  await login;
  openNetwork();
  expect(sent.slice(4)).toEqual([lost]);
});

test('a notice does not overtake a request that waits for the connection', async () => {
  const repair = new Deferred();
  SConn.inst.repair = repair.promise;
  void rpcCall(C2S_PING);
  rpcPush(C2S_READ_MAIL, {});
  // Cleared before the promise resolves, because the waiting calls ask `hold` again when they wake
  // and would go on waiting for a repair that still stands.
  SConn.inst.repair = null;
  repair.resolve();
  await vi.waitFor(() => expect(sent.map(packet => packet.msgID)).toEqual([C2S_PING, C2S_READ_MAIL]));
});

test('a value that cannot be written ends the request with a code', async () => {
  vi.spyOn(Logger, 'error').mockImplementationOnce(() => {});
  // NaN fits no integer field, so encoding throws. The call ends before it gets a sequence number,
  // and nothing is written.
  expect((await rpcCall(MessageID.C2S_MOP_STAGE, { StageId: Number.NaN })).errcode).toBe(ENDED);
  expect(sent).toEqual([]);
  vi.mocked(Logger.error).mockRestore();
});

test('a push that cannot be handled does not stop the next one', () => {
  const logged = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const versions: number[] = [];
  registerRpcHandler(S2C_UPDATE_VERSION, ({ V1 }, proxy) => {
    if (V1 === 1) throw new Error('broken handler');
    versions.push(V1);
    proxy.okResponse();
  });
  const push = (payload: Uint8Array) =>
    receive({ msgType: MessageType.MsgPush, msgID: S2C_UPDATE_VERSION, payload });
  const version = (V1: number) => toBinary(VersionSchema, create(VersionSchema, { V1 }));
  push(version(1));
  push(new Uint8Array([8]));
  push(version(2));
  receive({ msgType: MessageType.MsgPush, msgID: -1 });

  expect(versions).toEqual([2]);
  // The throwing handler and the unreadable payload count as errors; a push without a handler is
  // only logged.
  expect(logged).toHaveBeenCalledTimes(2);
  // `okResponse` is an error packet with code 0, and its seq is 0 because the push carried none.
  expect(sent).toEqual([{ msgType: MessageType.MsgErr, errcode: 0, seq: 0 }]);
});

test('no log line tells what is sent and answered', async () => {
  const lines: unknown[] = [];
  for (const level of ['log', 'info', 'warn', 'error'] as const) {
    vi.spyOn(Logger, level).mockImplementation((...values) => void lines.push(...values));
  }
  const secret = 'Geheim-4711';
  const call = rpcCall(MessageID.C2S_ACCOUNT_LOGIN, { Account: secret, Password: secret, SdkToken: secret });
  const answer = toBinary(AccountArchivesSchema, create(AccountArchivesSchema, { Ok: true, Ext: secret }));
  receive({ msgType: MessageType.MsgReply, seq: sent[0]?.seq, payload: answer });
  expect((await call).reply?.Ext).toBe(secret);
  // Without any line the check below would pass and prove nothing.
  expect(lines.length).toBeGreaterThan(0);
  expect(JSON.stringify(lines)).not.toContain(secret);
});
