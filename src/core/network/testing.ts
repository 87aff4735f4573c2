// A network that breaks, for tests. Game time passes only while a test waits here.
import { host, type Socket } from '../../engine/host';
import { testClock } from '../../framework/testing';
import { TimerService } from '../../framework/timers';

/** Lets game time pass, and sockets do their work, until this is true. */
export async function until(reached: () => boolean): Promise<void> {
  const end = performance.now() + 30_000;
  while (!reached()) {
    if (performance.now() > end) throw new Error('This never came true');
    testClock.advance(100);
    TimerService.inst.update();
    await new Promise(resolve => setImmediate(resolve));
  }
}

const createSocket = host.createSocket;

/** From now on each socket breaks after so many bytes in one of its directions, wherever that is in a frame. */
export function breakSockets(bytesUntilBreak: () => { sent: number; received: number }): void {
  host.createSocket = url => {
    const socket = createSocket(url) as WebSocket & {
      send(bytes: ArrayBuffer, then?: () => void): void;
      terminate(): void;
    };
    const left = bytesUntilBreak();
    const facade = { close: () => socket.close() } as { -readonly [K in keyof Socket]: Socket[K] };
    facade.send = (bytes: ArrayBuffer) => {
      if (left.sent <= 0) return;
      const part = bytes.slice(0, left.sent);
      left.sent -= bytes.byteLength;
      socket.send(part, () => left.sent <= 0 && socket.terminate());
    };
    socket.onmessage = ({ data }) => {
      if (left.received <= 0) return;
      const part = (data as ArrayBuffer).slice(0, left.received);
      left.received -= data.byteLength;
      facade.onmessage?.call(socket, { data: part } as MessageEvent);
      if (left.received <= 0) socket.terminate();
    };
    socket.onopen = event => facade.onopen?.call(socket, event);
    socket.onerror = event => facade.onerror?.call(socket, event);
    socket.onclose = event => facade.onclose?.call(socket, event);
    return facade;
  };
}

export function mendSockets(): void {
  host.createSocket = createSocket;
}
