/*
 * Checks the bridge between game and native app in both directions. What the game sends ends in
 * `shell.sent` of a fake shell, and what the app says is played by JSON texts given to
 * `globalThis.native`. Each test starts with a new shell and a bridge started on it, while
 * `NativeMsgCenter.inst` is shared, with the listeners that a test leaves on it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFakeShell, type FakeShell } from '../../engine/fakes';
import { gameLogic, host } from '../../engine/host';
import { KeyCode, lifecycle } from '../../engine/lifecycle';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { startNativeBridge } from '../../loading/native_bridge';
import { NativeMessage } from './native_message';
import { callJS, NativeMsgCenter } from './native_msg_center';

const { COPY_TO_CLIPBOARD, LOGIN, LOGIN_DONE } = NativeMessage;
let shell: FakeShell;
let pressKey: (code: number) => void = () => {};

function answer(msg: string, args: object): void {
  globalThis.native?.callJs(JSON.stringify({ msg, args }));
}

beforeEach(() => {
  DeviceInfo.override({ isNative: true });
  vi.stubGlobal('GameLogic', { callJs: callJS });
  // Catches the key handler, so that `pressKey` can call it with an event made here. The stub must
  // stand before the bridge starts, or the handler would be registered elsewhere.
  vi.stubGlobal('addEventListener', (_: string, press: (event: object) => void) => {
    pressKey = code => press({ keyCode: code, key: code === KeyCode.BACK ? 'GoBack' : '' });
  });
  shell = createFakeShell();
  host.native = shell;
  startNativeBridge();
});

afterEach(() => {
  host.native = null;
  DeviceInfo.override({});
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('an answer completes all who wait for its name, also when it comes at once', async () => {
  const center = NativeMsgCenter.inst;
  // The answer arrives inside `send`, before the message counts as sent. It is heard only because
  // `sendAndWaitNativeMessage` adds its listener before it calls the app.
  vi.spyOn(shell, 'send').mockImplementationOnce(text => {
    answer(LOGIN_DONE, { success: true });
    return shell.sent.push(text) > 0;
  });
  expect(await center.sendAndWaitNativeMessage(LOGIN, LOGIN_DONE, { sdkType: 'wechat' })).toEqual({
    success: true,
  });
  expect(shell.sent).toEqual(['{"msg":"MS_LOGIN","args":{"sdkType":"wechat"}}']);

  const waiting = [1, 2].map(() => center.sendAndWaitNativeMessage(COPY_TO_CLIPBOARD));
  // Neither an answer of another name nor a broken text may complete the two that wait.
  answer(LOGIN_DONE, {});
  globalThis.native?.callJs('{');
  answer(COPY_TO_CLIPBOARD, { success: false });
  // Each listener removes itself while `receive` is still going through the list, and the second
  // must be reached all the same.
  expect(await Promise.all(waiting)).toEqual([{ success: false }, { success: false }]);
});

test('nobody waits for the answer to a message that the app has refused, or could not be given', async () => {
  const send = vi.spyOn(shell, 'send').mockReturnValueOnce(false);
  expect(await NativeMsgCenter.inst.sendAndWaitNativeMessage(LOGIN, LOGIN_DONE)).toBeNull();
  vi.spyOn(Logger, 'error').mockImplementation(() => {});
  // `callNative` catches the error and returns undefined, which ends the wait with null just as a
  // refusal does.
  send.mockImplementationOnce(() => {
    throw new Error('bridge');
  });
  expect(await NativeMsgCenter.inst.sendAndWaitNativeMessage(COPY_TO_CLIPBOARD)).toBeNull();
});

test('a listener that fails does not keep the message from the others', () => {
  const errors = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const heard = vi.fn();
  const center = NativeMsgCenter.inst;
  // Added first, so that its error would keep the message from `heard` if it were not caught.
  center.addListener(NativeMessage.ON_STOP, () => {
    throw new Error('broken listener');
  });
  center.addListener(NativeMessage.ON_STOP, heard);
  answer('onStop', { a: 1 });
  center.removeListener(NativeMessage.ON_STOP, heard);
  answer('onStop', {});
  expect(heard.mock.calls).toEqual([[{ a: 1 }]]);
  // The broken listener is never removed and fails on both messages; `heard` got only the first.
  expect(errors).toHaveBeenCalledTimes(2);
});

test('the back key goes to the game, then to the app, which alone ends it', () => {
  const end = vi.spyOn(lifecycle, 'end').mockImplementation(() => {});
  pressKey(KeyCode.BACK);
  expect(shell.sent).toEqual([]);

  const onKeyDown = vi.fn().mockReturnValueOnce(true).mockReturnValue(false);
  gameLogic().onKeyDown = onKeyDown;
  // The game takes the first BACK by returning true. It declines LEFT and the second BACK, but
  // only BACK is passed on, so the app gets a single exitGame.
  for (const code of [KeyCode.BACK, KeyCode.LEFT, KeyCode.BACK]) pressKey(code);
  expect(onKeyDown).toHaveBeenCalledTimes(3);
  expect(shell.sent).toEqual(['{"msg":"exitGame","args":{}}']);

  // The app may refuse: the game ends only on an answer with success true.
  globalThis.native?.callJsSys('{"msg":"exitGame","args":{"success":false}}');
  expect(end).not.toHaveBeenCalled();
  globalThis.native?.callJsSys('{"msg":"exitGame","args":{"success":true}}');
  expect(end).toHaveBeenCalledTimes(1);
});

test('a logout in the app begins anew, with or without a game', () => {
  const restart = vi.spyOn(lifecycle, 'restart').mockImplementation(() => {});
  const logoutPositive = vi.fn();
  globalThis.native?.callJsSys('{"msg":"logout"}');
  gameLogic().logoutPositive = logoutPositive;
  globalThis.native?.callJsSys('{"msg":"logout","args":{}}');
  // Two logouts give two restarts, but the game's hook was set only before the second. The first
  // message has no args at all and must work too.
  expect([restart.mock.calls.length, logoutPositive.mock.calls.length]).toEqual([2, 1]);
});

test('no log line tells what was exchanged', () => {
  const lines: unknown[] = [];
  for (const level of ['log', 'warn', 'error'] as const) {
    vi.spyOn(Logger, level).mockImplementation((...values) => void lines.push(...values));
  }
  NativeMsgCenter.inst.callNative(LOGIN, { token: 'Geheim-4711' });
  answer(LOGIN_DONE, { info: { token: 'Geheim-4711' } });
  globalThis.native?.callJsSys('{"msg":"logout2","args":{"token":"Geheim-4711"}}');
  // Without a taker in the game the text goes another way, which must not log its content either.
  gameLogic().callJs = undefined;
  answer(LOGIN_DONE, { info: { token: 'Geheim-4711' } });
  // Proves that lines were collected; otherwise the next check would pass on an empty list.
  expect(lines).toContain('MS_LOGIN');
  expect(JSON.stringify(lines)).not.toContain('Geheim');
});
