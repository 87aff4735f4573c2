// Between the native app and the client, from the first script on. Texts may hold login tokens and payment signatures,
// so only the names of their messages are logged.
import { AudioService } from '../engine/audio';
import { gameLogic, host } from '../engine/host';
import { KeyCode, keys, lifecycle } from '../engine/lifecycle';
import { parseJson } from '../framework/codec';
import { Logger } from '../framework/logger';

interface Message {
  msg?: string;
  args?: { success?: unknown };
}

function read(text: string): Message {
  return (parseJson(text) as Message | null) ?? {};
}

/** Hands a text to the app; false where there is none. */
function callNative(text: string): boolean {
  Logger.log('callNative:', read(text).msg);
  return host.native?.send(text) ?? false;
}

/** Takes a text for the game. */
function callJs(text: string): void {
  const { callJs: receive } = gameLogic();
  if (receive) receive(text);
  else Logger.log("callJs: can't find handler func!!", read(text).msg);
}

/** Takes a text that the app may send before there is a game. */
function callJsSys(text: string): void {
  const { msg, args } = read(text);
  Logger.log('callJsSys:', msg);
  if (msg === 'exitGame' && args?.success === true) lifecycle.end();
  if (msg === 'logout') {
    gameLogic().logoutPositive?.();
    AudioService.inst.stopAll();
    lifecycle.restart();
  }
}

/** The back key closes what the game shows; without that the app decides whether to end. */
function onKeyDown(code: number): void {
  const logic = gameLogic();
  if (!logic.onKeyDown) return;
  if (logic.onKeyDown(code)) Logger.log('========= onKeyDown logic prevent handle');
  else if (code === KeyCode.BACK) callNative(JSON.stringify({ msg: 'exitGame', args: {} }));
}

const bridge = { callNative, callJs, callJsSys };

declare global {
  /** What the native app calls. */
  var native: typeof bridge | undefined;
}

/** Opens both ways. Runs once, before anything else of the client. */
export function startNativeBridge(): void {
  globalThis.native = bridge;
  gameLogic().callNative = callNative;
  keys.onDown(onKeyDown);
}
