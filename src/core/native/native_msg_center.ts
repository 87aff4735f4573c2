import { gameLogic } from '../../engine/host';
import { CallbackList, callSafely, logError } from '../../framework/callbacks';
import { parseJson } from '../../framework/codec';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import type { SdkStatisticType } from '../define';
import { NativeMessage, type NativeMessageName } from './native_message';

// biome-ignore lint/suspicious/noExplicitAny: each message has arguments of its own form
type NativeListener = (args: any) => void;

/** Talks with the native app around the client. Elsewhere nothing is sent and nothing ever answers. */
export class NativeMsgCenter {
  @singleton static accessor inst: NativeMsgCenter;

  private readonly listeners = new Map<string, CallbackList>();

  addListener(name: NativeMessageName, callback: NativeListener, owner?: object): void {
    const list = this.listeners.get(name) ?? new CallbackList();
    this.listeners.set(name, list);
    list.add(callback, owner);
  }

  removeListener(name: NativeMessageName, callback: NativeListener, owner?: object): void {
    this.listeners.get(name)?.remove(callback, owner);
  }

  /** Answers what the app answered at once, if anything. */
  callNative(name: NativeMessageName, args: object = {}): boolean | undefined {
    if (!DeviceInfo.isNative) return undefined;
    try {
      return gameLogic().callNative?.(JSON.stringify({ msg: name, args }));
    } catch (error) {
      Logger.error('callNative error', name, error);
      return undefined;
    }
  }

  /**
   * Gives the arguments of the next message with the name of the reply, which is the message's own unless given.
   * Waits as long as the app needs. Null when the app does not take the message, and so will not answer.
   */
  sendAndWaitNativeMessage<T = unknown>(
    name: NativeMessageName,
    reply: NativeMessageName = name,
    args: object = {},
  ): Promise<T | null> {
    return new Promise(resolve => {
      const answered = (answer: T | null) => {
        this.removeListener(reply, answered);
        resolve(answer);
      };
      // Listens first: the app may answer while it is asked.
      this.addListener(reply, answered);
      if (!this.callNative(name, args)) answered(null);
    });
  }

  sdkStatistic(type: SdkStatisticType, param: object = {}): void {
    this.callNative(NativeMessage.SDK_STATISTIC, { type, param });
  }

  /** Hands a message of the app to its listeners. */
  receive(name: string, args: unknown): void {
    const list = this.listeners.get(name);
    for (const entry of list?.entries ?? []) {
      if (list?.isLive(entry)) callSafely(logError, entry.callback, entry.owner, args);
    }
  }
}

/** Takes a text of the native app. Texts may hold login tokens, so only their names are logged. */
export function callJS(text: string): void {
  const message = parseJson(text) as { msg?: unknown; args?: unknown } | null;
  if (typeof message?.msg !== 'string') return;
  Logger.log('callJS:', message.msg);
  NativeMsgCenter.inst.receive(message.msg, message.args ?? {});
}
