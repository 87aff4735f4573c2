// Hosts for tests in Node. Import it first.
import '../kit/headless';
import { afterEach, vi } from 'vitest';
import { GlobalConfig } from '../core/config/global_config';
import { installDefaultAdapters } from '../core/launch/default_adapters';
import { NativeMsgCenter } from '../core/native/native_msg_center';
import { createFakeMiniGame, createFakeShell, type FakeMiniGame } from '../engine/fakes';
import { gameLogic, host } from '../engine/host';
import { createMiniGameHost, type HostApi } from '../engine/hosts/minigame_api';
import { build } from '../framework/build';
import { DeviceInfo } from '../framework/device';
import { setHttpTransport } from '../framework/http';
import { Logger, LogLevel } from '../framework/logger';
import { dropInst } from '../framework/singleton';
import { storeIn } from '../framework/testing';
import { MiniGameFileSystem } from './minigame/mini_game_file_system';
import { MiniGameMgr } from './minigame/mini_game_mgr';

Logger.level = LogLevel.NONE;
installDefaultAdapters();
afterEach(() => vi.restoreAllMocks());

/** A device that has stored nothing. */
function newDevice(): void {
  storeIn(new Map());
  dropInst(GlobalConfig);
  globalThis.support = { topMargin: 0, bottomMargin: 0, nativeSound: false, record: false };
}

type Args = Record<string, unknown>;
type Reply = [name: string, args: object];

export interface FakeApp {
  /** What the client has sent. */
  readonly heard: { msg: string; args: Args }[];
  /** By the name of the client's message; others are not answered. */
  readonly answers: Record<string, ((args: Args) => Reply) | undefined>;
}

/** Puts the client into a native app that tells this of itself. */
export async function runInApp(system: 'android' | 'ios', config: object = {}): Promise<FakeApp> {
  const app: FakeApp = { heard: [], answers: { MS_GET_CONFIG: () => ['MS_GET_CONFIG', config] } };
  newDevice();
  DeviceInfo.override({ isNative: true, isAndroid: system === 'android', isIOS: system === 'ios' });
  host.native = createFakeShell();
  gameLogic().callNative = text => {
    const message = JSON.parse(text);
    const reply = app.answers[message.msg]?.(message.args);
    app.heard.push(message);
    if (reply) queueMicrotask(() => NativeMsgCenter.inst.receive(...reply));
    return true;
  };
  await GlobalConfig.inst.initGlobalConfig();
  app.heard.length = 0;
  return app;
}

/** Puts the client on a mini-game host, which has these functions besides the usual ones. */
export function runAsMiniGame(type: 'wxgame' | 'qqgame' | 'ttgame', functions: HostApi = {}): FakeMiniGame {
  const game = createFakeMiniGame();
  newDevice();
  Object.assign(build, { miniGameType: type });
  DeviceInfo.override({ isMiniGame: true });
  DeviceInfo.markMiniGameType(type);
  host.miniGame = createMiniGameHost(Object.assign(game.api, functions));
  dropInst(MiniGameFileSystem);
  dropInst(MiniGameMgr);
  return game;
}

/** Lets the update server answer these, by the name of the endpoint. Gives the addresses that are asked for. */
export function updateServerAnswers(replies: Record<string, object>): string[] {
  const asked: string[] = [];
  setHttpTransport(async url => {
    asked.push(url);
    return { kind: 'done', status: 200, text: JSON.stringify({ code: 0, ...replies[url.split('?')[0]] }) };
  });
  return asked;
}

/** Gives all that was logged from now on, at whatever level. */
export function readLog(): () => string {
  const lines = (['log', 'info', 'warn', 'error'] as const).map(level => vi.spyOn(Logger, level));
  return () => JSON.stringify(lines.map(spy => spy.mock.calls));
}
