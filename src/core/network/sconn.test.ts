/*
 * Runs the client's connection against a real server on the local machine, while sockets are cut
 * on purpose. The game behind the server is stubbed: joining only records the link and the numbers
 * of the pushes that come in. Numbered frames go both ways, and the lists `atServer` and
 * `atClient` show whether one was lost, doubled or overtaken. The lists, the links and the events
 * are emptied before each test, which also gets a fresh connection, while the server is shared and
 * may be replaced by a test.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Game } from '../../../server/game';
import type { Link } from '../../../server/link/links';
import { type RunningServer, startServer } from '../../../server/server';
import { seededRandom } from '../../../server/testing/random';
import { host } from '../../engine/host';
import { EventHub } from '../../framework/events';
import { Logger, LogLevel } from '../../framework/logger';
import { Event } from '../define';
import { ENDED, endCalls, sendRequest, setHandler } from './calls';
import { outside } from './outside';
import { encodeFrame, MessageType, type Packet } from './packet';
import { RING_BYTES } from './rewriter';
import { SConn } from './sconn';
import { breakSockets, mendSockets, until } from './testing';

const NUMBERED = 1;
/** The first message each way is no part of the stream. */
const GREETING = 12;
const RESUME_ANSWER = 8;

let folder: string;
let server: RunningServer;
/** The server's ends of the connections, in the order of their opening. */
const links: Link[] = [];
let atServer: number[] = [];
let atClient: number[] = [];
const events: string[] = [];

/** A frame that carries its number and some more bytes. */
function numbered(number: number, size: number) {
  // A fractional size is cut to a whole one by the array, and the fill wraps at 256: number 300
  // fills with 44. Behind the fill the first 4 bytes are overwritten with the number itself.
  const payload = new Uint8Array(4 + size).fill(number);
  new DataView(payload.buffer).setUint32(0, number);
  return { msgType: MessageType.MsgPush, msgID: NUMBERED, payload };
}

/**
 * A frame may be a view into a larger buffer, so its own offset has to be added.
 */
function numberIn(frame: Uint8Array, at = 0): number {
  return new DataView(frame.buffer, frame.byteOffset + at).getUint32(0);
}

/**
 * Port 0 lets the system choose a free one. A test that restarts the server passes the old port,
 * because the client has already loaded that address.
 */
async function startAgain(port = 0): Promise<void> {
  server = await startServer({ folder, port });
  const address = { host: '127.0.0.1', port: server.port, wsshost: '', wssport: 0 };
  outside.loadServerList = async () => ({ status: 0, message: '', servers: [address] });
}

beforeAll(async () => {
  Logger.level = LogLevel.NONE;
  folder = mkdtempSync(join(tmpdir(), 'link-'));
  vi.spyOn(Game.prototype, 'leave').mockImplementation(() => {});
  vi.spyOn(Game.prototype, 'join').mockImplementation(link => {
    links.push(link);
    link.onFrame = frame => {
      // The number stands behind 1 type byte and 4 bytes of msgID, as links pass frames without
      // their length.
      if (frame[0] === MessageType.MsgPush) atServer.push(numberIn(frame, 5));
    };
  });
  // Handlers are kept by the module and not by the connection, so setting this once serves all
  // tests.
  setHandler(NUMBERED, payload => atClient.push(numberIn(payload)));
  for (const name of [Event.ReConnectEv, Event.ReLoginEv]) {
    EventHub.inst.addEventListener(name, () => events.push(name));
  }
  await startAgain();
});

beforeEach(async () => {
  [atServer, atClient] = [[], []];
  events.length = 0;
  links.length = 0;
  SConn.inst = new SConn();
  await SConn.inst.loadNetConfig();
});

afterEach(async () => {
  // Mended first, so that neither the closing nor the next test runs under the breaks of this one.
  mendSockets();
  await SConn.inst.close();
});

afterAll(async () => {
  await server.close();
  rmSync(folder, { recursive: true });
  Logger.level = LogLevel.ALL;
});

test.each([1, 2, 3])(
  'every frame arrives once and in order, wherever the link breaks (seed %i)',
  async seed => {
    const random = seededRandom(seed);
    let breaks = 0;
    let early = 0;
    breakSockets(() => {
      breaks++;
      const bytes = () => 1 + Math.floor(random() * 3000);
      // Some break before the two sides have agreed where to go on.
      early = breaks > 1 && early < 2 && random() < 0.3 ? early + 1 : 0;
      // The remainders give 1 to 12 bytes sent and 1 to 8 received, so the break comes at the
      // latest with the end of the greeting. The first socket is spared, and no more than two such
      // breaks follow each other.
      if (early > 0) return { sent: 1 + (bytes() % GREETING), received: 1 + (bytes() % RESUME_ANSWER) };
      return { sent: GREETING + bytes(), received: RESUME_ANSWER + bytes() };
    });
    const connection = SConn.inst;
    const connected = connection.connectServer();
    await until(() => connection.serial > 0);
    await connected;
    // One link serves the whole test: a resumed socket must come back to it instead of joining
    // anew, which is checked at the end.
    const [link] = links;

    let sent = 0;
    while (breaks < 200) {
      connection.writePacket(numbered(sent, random() * 700));
      link?.send(encodeFrame(numbered(sent, random() * 700)).subarray(4));
      sent++;
      // Counts what the slower of the two directions still has to deliver.
      const late = () => sent - Math.min(atServer.length, atClient.length);
      // A frame has at most 712 bytes, so 20 of them are about 14,000, far less than the 102,400
      // that are kept for sending again. Without these waits the backlog could outgrow the ring
      // and force a new login.
      if (random() < 0.3) await until(() => late() < 20);
    }
    mendSockets();
    // The comparison is >= so that a doubled frame ends the wait and then fails the check of the
    // lists.
    await until(() => atServer.length >= sent && atClient.length >= sent);

    const all = Array.from({ length: sent }, (_, number) => number);
    expect(atServer).toEqual(all);
    expect(atClient).toEqual(all);
    expect(links).toEqual([link]);
    expect(events).not.toContain(Event.ReLoginEv);
  },
);

test('an answer is taken in before the push behind it, though both arrive in one piece', async () => {
  await SConn.inst.connectServer();
  const order: string[] = [];
  setHandler(NUMBERED + 1, () => order.push('push'));
  const [link] = links;
  const arrive = (packet: Packet) => link?.send(encodeFrame(packet).subarray(4));
  const ask = async () => {
    // The request itself never leaves the client; in place of writing it, the server's link is
    // made to send the reply with its number.
    await sendRequest(NUMBERED, new Uint8Array(), ({ seq }) =>
      arrive({ msgType: MessageType.MsgReply, seq }),
    );
  };
  // What is sent meanwhile comes together with the next socket.
  link?.close();
  for (const name of ['first', 'second']) {
    // The name is noted only some microtasks after the answer has come, so the connection has to
    // let the caller go on before it hands out the next frame.
    void ask().then(() => order.push(name));
    arrive({ msgType: MessageType.MsgPush, msgID: NUMBERED + 1 });
  }
  await until(() => order.length === 4 && events.length > 0);
  expect(order).toEqual(['first', 'push', 'second', 'push']);
});

test('a connection that the server does not know any more ends in one new login', async () => {
  await SConn.inst.connectServer();
  const answer = sendRequest(NUMBERED, new Uint8Array(), packet => SConn.inst.writePacket(packet));
  const { port } = server;
  await server.close();
  // The new server listens on the same port but has no memory of the link, so resuming must fail.
  await startAgain(port);
  await until(() => events.length > 0);

  expect(events).toEqual([Event.ReLoginEv]);
  expect(await answer).toEqual({ errcode: ENDED, payload: null });
  // The connection has to be usable again after the event, with nothing of the old stream in front
  // of this frame.
  SConn.inst.writePacket(numbered(7, 0));
  await until(() => atServer.length > 0);
  expect(atServer).toEqual([7]);
});

test('a link that has broken unnoticed is replaced when an answer stays away', async () => {
  await SConn.inst.connectServer();
  const [link] = links;
  // The server's end swallows whatever arrives while the socket stays open, so neither side is
  // told of a break.
  const lost = vi.spyOn(link as Link, 'receive').mockImplementation(() => {});
  void sendRequest(NUMBERED, new Uint8Array(), packet => SConn.inst.writePacket(packet));
  SConn.inst.writePacket(numbered(1, 0));
  SConn.inst.ping();
  // The request, the push and the first ping have all been swallowed.
  await until(() => lost.mock.calls.length === 3);
  lost.mockRestore();
  // The second ping finds the request still unanswered, which is what makes the client replace the
  // socket. The push then arrives from the bytes kept for sending again.
  SConn.inst.ping();
  await until(() => events.length > 0);
  expect(events).toEqual([Event.ReConnectEv]);
  expect(atServer).toEqual([1]);
  // The stubbed game never answers the request. Left waiting, it would count as an answer due in
  // the next test.
  endCalls();
});

test('what is sent while the link is down arrives when it is up again', async () => {
  const masked: boolean[] = [];
  await SConn.inst.connectServer();
  outside.netMask = { show: () => masked.push(true), hide: () => masked.push(false) };
  links[0]?.close();
  // The mask shows that the client has noticed the break, so the next packet is really written
  // while the link is down.
  await until(() => masked.length > 0);
  SConn.inst.writePacket(numbered(1, 0));
  await until(() => atServer.length > 0 && events.length > 0);

  expect(events).toEqual([Event.ReConnectEv]);
  expect(masked).toEqual([true, false]);
  outside.netMask = null;
});

test('a server that promises bytes at each resume and never brings them is given up', async () => {
  await SConn.inst.connectServer();
  const answer = sendRequest(NUMBERED, new Uint8Array(), packet => SConn.inst.writePacket(packet));
  // Each resume is accepted, and then the pipe closes without bringing anything of the stream.
  const resume = vi.spyOn(links[0] as Link, 'resume').mockImplementation(pipe => {
    pipe.send(new Uint8Array([0, 0, 0, 99, 0, 0, 0, 0]));
    pipe.close();
    return true;
  });
  links[0]?.close();
  await until(() => events.includes(Event.ReLoginEv));
  // Resumes that succeed without progress have to be counted, or the client would repeat them
  // without end.
  expect(resume).toHaveBeenCalledTimes(10);
  expect((await answer).errcode).toBe(ENDED);
});

test('a link that has lost more than is kept is given up', async () => {
  breakSockets(() => ({ sent: 1000, received: 1000 }));
  await SConn.inst.connectServer();
  // The frame has 204,813 bytes and a socket carries at most 1,000, so more than 200,000 are
  // missing at the break. The ring holds only the last 102,400, and the stream cannot be
  // continued.
  SConn.inst.writePacket(numbered(1, 2 * RING_BYTES));
  await until(() => events.length > 0);
  expect(events).toEqual([Event.ReLoginEv]);
  expect(atServer).toEqual([]);
});

test('closing stops a connecting that finds no server, and makes room for another', async () => {
  const { port } = server;
  await server.close();
  const dials = vi.spyOn(host, 'createSocket');
  const connection = SConn.inst;
  let stopped = false;
  void connection.connectServer().then(() => {
    stopped = true;
  });
  // More than two dials show that the client is repeating its attempts and not still busy with the
  // first.
  await until(() => dials.mock.calls.length > 2);
  await connection.close();
  await until(() => stopped);

  await startAgain(port);
  // Closing puts a new connection in place; what is written to the old one afterwards must not
  // reach the server.
  expect(SConn.inst).not.toBe(connection);
  await SConn.inst.connectServer();
  connection.writePacket(numbered(1, 0));
  SConn.inst.writePacket(numbered(2, 0));
  await until(() => atServer.length > 0);
  expect(atServer).toEqual([2]);
  expect(links).toHaveLength(1);
});
