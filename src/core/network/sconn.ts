import { nextTask } from '../../framework/async';
import { ByteBuffer } from '../../framework/bytes';
import { logError } from '../../framework/callbacks';
import { EventHub } from '../../framework/events';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import { Event } from '../define';
import { endCalls, isAnswerDue, onSocketData } from './calls';
import { FrameReader } from './frame_reader';
import { type GameServer, outside } from './outside';
import { decodeFrame, encodeFrame, MessageType, type Packet } from './packet';
import { Rewriter } from './rewriter';
import { ServerList } from './server_list';
import { WebSocketWrapper } from './web_socket_wrapper';

const REDIAL_MS = 700;
const RESUME_MS = 1000;
/** A server that does not know the connection closes the socket without a word, as a bad network does. */
const RESUME_TRIES = 3;
const RETRY_MS = 300;
/** So many resumes in a row may bring nothing before the connection is given up. */
const BARREN_RESUMES = 10;
/** After this time without a connection the player is told that something is wrong. */
const PATIENCE_MS = 5000;

let connections = 0;

function tellTrouble(): void {
  outside.netMask?.show('暂时无法连接服务器，请检查网络');
}

/** The first message on each socket: nothing asks for a new connection, its id and both counts for the old one. */
function greeting(connectionId = 0, written = 0, read = 0): Uint8Array<ArrayBuffer> {
  const bytes = new ByteBuffer(12);
  for (const value of [connectionId, written, read]) bytes.writeU32(value);
  return bytes.peek();
}

/**
 * The connection to the game server. It outlives its sockets: when one breaks, both sides tell how many bytes they
 * have, and send again what the other lacks.
 */
export class SConn {
  @singleton static accessor inst: SConn;

  /** Given by the server. Whoever knows it can take the connection over: never log it. */
  private connectionId = 0;
  /** Tells this connection from all others of the client; a server may give an id twice. 0 before the first. */
  serial = 0;
  private closed = true;
  private closing: Promise<void> | null = null;
  private readonly servers = new ServerList();
  private socket: WebSocketWrapper | null = null;
  private reader = new FrameReader();
  /** What has arrived is being worked off. */
  private taking = false;
  private rewriter = new Rewriter();
  /** Stands while the connection is made or resumed, and ends with that. */
  repair: Promise<void> | null = null;
  /** What was to be sent meanwhile. */
  private unsent: Packet[] = [];
  /** Pings since anything has arrived, while answers are due. */
  private silentPings = 0;
  /** Resumes since anything has arrived. */
  private barrenResumes = 0;

  loadNetConfig(): Promise<void> {
    return this.servers.load();
  }

  isMaintain(): [maintenance: boolean, message: string] {
    return [this.servers.isMaintain, this.servers.message];
  }

  /** Servers that take the place of all others, also on the connections that follow this one. */
  setRedirectServers(servers: readonly GameServer[]): void {
    this.servers.redirect(servers);
  }

  /** Ends when the server has accepted the connection, however long that takes. */
  async connectServer(): Promise<void> {
    if (this.repair) await this.repair;
    if (!this.closed || this.closing) return;
    this.closed = false;
    await this.run(() => this.connect());
  }

  /** Sends a message, when the connection has been resumed if need be. A closed or new connection drops it. */
  writePacket(packet: Packet): void {
    if (this.closed) return;
    if (this.repair) this.unsent.push(packet);
    else this.send(packet);
  }

  /** To be called regularly: keeps an idle connection alive, and replaces a socket that has broken unnoticed. */
  ping(): void {
    if (this.repair) return;
    this.silentPings = isAnswerDue() ? this.silentPings + 1 : 0;
    if (this.silentPings > 1) {
      this.silentPings = 0;
      this.socket?.giveUp();
    } else {
      this.writePacket({ msgType: MessageType.MsgPing });
    }
  }

  /** Ends this connection for good; afterwards a new one, not yet connected, is in its place. */
  async close(): Promise<void> {
    if (!this.closed) {
      this.closed = true;
      this.socket?.close();
      this.unmask();
      this.closing = this.replace();
    }
    await this.closing;
  }

  private async replace(): Promise<void> {
    const next = new SConn();
    next.setRedirectServers(this.servers.redirects);
    await next.loadNetConfig();
    SConn.inst = next;
  }

  private send(packet: Packet): void {
    const frame = encodeFrame(packet);
    // Kept first: what the socket loses is sent again by the next one.
    this.rewriter.push(frame);
    this.socket?.write(frame);
  }

  private run(work: () => Promise<void>): Promise<void> {
    outside.netMask?.show('正在连接服务器，请稍候…');
    TimerService.inst.add(PATIENCE_MS, 1, tellTrouble, this);
    this.repair = work()
      .catch(logError)
      .finally(() => this.goOn());
    return this.repair;
  }

  private unmask(): void {
    TimerService.inst.remove(tellTrouble, this);
    outside.netMask?.hide();
  }

  /** Sends what had to wait, and takes what arrives until the socket breaks. */
  private goOn(): void {
    const packets = this.unsent;
    this.repair = null;
    this.unsent = [];
    if (this.closed) return;
    this.unmask();
    for (const packet of packets) this.send(packet);
    this.socket?.follow(
      bytes => this.receive(bytes),
      () => void this.run(() => this.resume()),
    );
  }

  private receive(bytes: Uint8Array): void {
    this.silentPings = 0;
    this.barrenResumes = 0;
    this.reader.push(bytes);
    if (!this.taking) void this.takeFrames();
  }

  /** Frames count in the order of their arrival: whoever waits for an answer has acted on it before the next one. */
  private async takeFrames(): Promise<void> {
    this.taking = true;
    while (!this.closed) {
      const frame = this.reader.next();
      if (!frame) break;
      const packet = decodeFrame(frame);
      if (packet && onSocketData(packet, answer => this.writePacket(answer))) await nextTask();
    }
    this.taking = false;
  }

  /** Gets a new connection from the first server that gives one. */
  private async connect(): Promise<void> {
    this.servers.shuffle();
    while (!this.closed) {
      const socket = await this.dial(this.servers.next(), REDIAL_MS);
      if (!socket) continue;
      socket.write(greeting());
      try {
        const answer = await socket.read(4);
        this.connectionId = answer.readU32();
      } catch (error) {
        Logger.warn('connect read', error);
        continue;
      }
      this.serial = ++connections;
      this.barrenResumes = 0;
      this.reader = new FrameReader();
      this.rewriter = new Rewriter();
      this.unsent = [];
      return;
    }
  }

  /** Replaces the socket; null, after a pause, when the server cannot be reached. */
  private async dial(server: GameServer | undefined, pause: number): Promise<WebSocketWrapper | null> {
    this.socket?.close();
    const socket = new WebSocketWrapper();
    this.socket = socket;
    try {
      if (!server) throw new Error('there is no server');
      await socket.dial(server);
      return socket;
    } catch (error) {
      Logger.warn('connect dial', error);
      await TimerService.inst.waitTime(pause);
      return null;
    }
  }

  private async resume(): Promise<void> {
    const resumed = this.barrenResumes++ < BARREN_RESUMES && (await this.takeUp());
    if (this.closed) return;
    if (resumed) TimerService.inst.callLater(() => EventHub.inst.dispatch(Event.ReConnectEv));
    else await this.relogin();
  }

  /** Goes on over another socket to the same server; false when the server or we lack what the other needs. */
  private async takeUp(): Promise<boolean> {
    for (let tries = 0; tries < RESUME_TRIES && !this.closed; ) {
      const socket = await this.dial(this.servers.current, RESUME_MS);
      if (!socket) continue;
      tries++;
      socket.write(greeting(this.connectionId, this.rewriter.written, this.reader.read));
      try {
        const answer = await socket.read(8);
        return this.replay(socket, answer.readU32(), answer.readU32());
      } catch (error) {
        Logger.warn('the connection was not resumed', error);
        await TimerService.inst.waitTime(RETRY_MS);
      }
    }
    return false;
  }

  /** Sends what the server has not read. What we have not read follows its answer by itself. */
  private replay(socket: WebSocketWrapper, serverWritten: number, serverRead: number): boolean {
    const unread = this.rewriter.since(serverRead);
    if (!unread || serverWritten < this.reader.read) {
      Logger.warn(
        `the server has read ${serverRead} of ${this.rewriter.written} bytes, and we ${this.reader.read} of ${serverWritten}`,
      );
      return false;
    }
    for (const bytes of unread) socket.write(bytes);
    return true;
  }

  /** Connects anew; whoever is logged in has to log in again. */
  private async relogin(): Promise<void> {
    await this.connect();
    if (this.closed) return;
    endCalls();
    EventHub.inst.dispatch(Event.ReLoginEv);
  }
}
