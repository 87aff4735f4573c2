import { gameLogic } from '../engine/host';
import { KeyCode } from '../engine/lifecycle';
import { EventHub } from '../framework/events';
import { Logger } from '../framework/logger';
import { ScreenManager } from '../framework/screens';
import { singleton } from '../framework/singleton';
import { LocalStore } from '../framework/store';
import { GlobalConfig } from './config/global_config';
import { Event, LocalStorageKey } from './define';
import { LaunchMgr } from './launch/launch_mgr';
import { callJS } from './native/native_msg_center';

/** The game as the loading bundle sees it. */
export class Entry {
  @singleton static accessor inst: Entry;

  /** Puts the game's members on the object on which it meets the loading bundle. */
  static setupInterfaceForJs(): void {
    Object.assign(gameLogic(), {
      entry: () => void Entry.inst.main(),
      start: () => {},
      destroy: () => {},
      update: (seconds: number) => Entry.inst.onUpdate(seconds),
      callJs: callJS,
      onKeyDown: (code: number) => Entry.inst.onKeyDown(code),
      onKeyUp: (code: number) => EventHub.inst.dispatch(Event.KeyUpEv, code),
      logoutPositive: () => Entry.inst.forgetHostLogin(),
    });
  }

  async main(): Promise<void> {
    Logger.log('[Main] launch start');
    await LaunchMgr.inst.startGame();
    Logger.log('[Main] launch done');
  }

  onUpdate(seconds: number): void {
    const config = GlobalConfig.inst;
    if (seconds > 0) config.realFps = 1 / seconds;
    config.frame++;
  }

  /** True when a screen has used the back key. */
  private onKeyDown(code: number): boolean {
    if (code === KeyCode.BACK) return ScreenManager.inst.handleBackKey();
    EventHub.inst.dispatch(Event.KeyDownEv, code);
    return false;
  }

  /** The host has ended the session, and is about to begin the client anew. */
  private forgetHostLogin(): void {
    LocalStore.remove(LocalStorageKey.LSK_SDK_EXT);
    LocalStore.remove(LocalStorageKey.LSK_SDK_TYPE);
  }
}
