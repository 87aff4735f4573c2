import { host, type Socket } from '../../engine/host';
import { Deferred } from '../../framework/async';
import { ByteBuffer } from '../../framework/bytes';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import type { GameServer } from './outside';

enum State {
  CONNECTING,
  CONNECTED,
  CLOSED,
}

/** How long the server may take to accept a socket. */
const PATIENCE_MS = 15_000;
/** Authorities that the sockets of the Android app trust. */
const CA_FILE = 'res/cacert.pem';

function addressOf({ host, port, wsshost, wssport }: GameServer): string {
  const secure = DeviceInfo.isMiniGame || DeviceInfo.isNative || DeviceInfo.isHttps;
  return secure ? `wss://${wsshost}:${wssport}` : `ws://${host}:${port}`;
}

function openSocket(url: string): Socket {
  Logger.log('connectByUrl', url);
  const needsAuthorities = url.startsWith('wss://') && DeviceInfo.isNative && DeviceInfo.isAndroid;
  return host.createSocket(url, needsAuthorities ? CA_FILE : undefined);
}

/** One socket to the game server: bytes in both directions until it ends. It is dialled once. */
export class WebSocketWrapper {
  private socket: Socket | null = null;
  private state = State.CLOSED;
  /** What has arrived while nobody followed. */
  private readonly unread = new ByteBuffer();
  private event = new Deferred();
  private onData: ((bytes: Uint8Array) => void) | null = null;
  private onEnd: (() => void) | null = null;
  private patience: ReturnType<typeof setTimeout> | undefined;

  async dial(server: GameServer): Promise<void> {
    const socket = openSocket(addressOf(server));
    this.socket = socket;
    this.state = State.CONNECTING;
    socket.onopen = () => this.opened();
    socket.onmessage = ({ data }) => this.receive(data);
    socket.onerror = () => this.end('_onIOError');
    socket.onclose = () => this.end('_onClosed');
    this.patience = setTimeout(() => this.giveUp(), PATIENCE_MS);
    await this.nextEvent();
  }

  /** Gives exactly that many bytes as soon as they have arrived; rejects when the socket ends before. */
  async read(count: number): Promise<ByteBuffer> {
    while (this.unread.unread < count) await this.nextEvent();
    return this.unread.take(count);
  }

  /** From now on everything that arrives is handed over at once, beginning with what nobody has read. */
  follow(onData: (bytes: Uint8Array) => void, onEnd: () => void): void {
    clearTimeout(this.patience);
    this.onData = onData;
    this.onEnd = onEnd;
    if (this.unread.unread > 0) onData(this.unread.toBytes());
    this.unread.clear();
    if (this.state === State.CLOSED) this.onEnd?.();
  }

  /** Sends one message; false when the socket has ended. Its buffer must hold nothing else. */
  write(bytes: Uint8Array<ArrayBuffer>): boolean {
    if (this.state !== State.CONNECTED) return false;
    this.socket?.send(bytes.buffer);
    return true;
  }

  /** Ends at once whatever waits here, without telling who follows. */
  close(): void {
    this.onEnd = null;
    this.end('_onClosed');
    this.socket?.close();
  }

  /** Ends a socket that does not tell that it has broken. */
  giveUp(): void {
    this.end('_onSilence');
    this.socket?.close();
  }

  private opened(): void {
    if (this.state !== State.CONNECTING) return;
    this.state = State.CONNECTED;
    this.event.resolve();
  }

  private receive(data: unknown): void {
    // What still arrives on a closed socket will be sent again on the next one.
    if (this.state !== State.CONNECTED || typeof data === 'string') return;
    const bytes = new Uint8Array(data as ArrayBuffer);
    if (this.onData) {
      this.onData(bytes);
      return;
    }
    this.unread.append(bytes);
    this.event.resolve();
  }

  private end(reason: string): void {
    if (this.state === State.CLOSED) return;
    this.state = State.CLOSED;
    clearTimeout(this.patience);
    Logger.log('WebSocket', reason);
    this.event.reject(new Error(reason));
    this.onEnd?.();
  }

  private nextEvent(): Promise<void> {
    if (this.state === State.CLOSED) throw new Error('the socket has ended');
    this.event = new Deferred();
    return this.event.promise;
  }
}
