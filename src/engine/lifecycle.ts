import { EventDispatcher } from '../framework/events';
import { TimerService } from '../framework/timers';
import { host } from './host';

const events = new EventDispatcher();
let hidden = false;

/** What happens to the game as a whole: it is put aside and taken up again, begun anew, ended. */
export const lifecycle = {
  get hidden(): boolean {
    return hidden;
  },

  onHide(callback: () => void, owner?: object): void {
    events.addEventListener('hide', callback, owner);
  },

  /** Some hosts report one change twice; it is passed on as often. */
  onShow(callback: () => void, owner?: object): void {
    events.addEventListener('show', callback, owner);
  },

  offShow(callback: () => void, owner?: object): void {
    events.removeEventListener('show', callback, owner);
  },

  /** A mini-game host may refuse to close the game, which then runs on. */
  onEndRefused(callback: () => void): void {
    events.addEventListener('end refused', callback);
  },

  /** Tells the game that it was put aside or taken up; the page and the hosts do, and tests. */
  setHidden(value: boolean): void {
    hidden = value;
    events.dispatch(value ? 'hide' : 'show');
  },

  /** Follows the page or host from now on; called once, when the stage is made. */
  watch(): void {
    if (host.miniGame) {
      host.miniGame.onHide(() => lifecycle.setHidden(true));
      host.miniGame.onShow(() => lifecycle.setHidden(false));
    } else {
      hidden = document.hidden;
      document.addEventListener('visibilitychange', () => lifecycle.setHidden(document.hidden));
    }
    // A hidden game gets no frames, but its pings and count-downs go on.
    setInterval(() => {
      if (hidden) TimerService.inst.update();
    }, 1000);
  },

  /** Begins anew from the first scene. Nothing that runs now survives. */
  restart(): void {
    if (!host.miniGame) location.reload();
    else if (host.miniGame.restartMiniProgram) host.miniGame.restartMiniProgram();
    else lifecycle.end();
  },

  /** Closes the app or mini-game. A browser page cannot close itself and begins anew. */
  end(): void {
    if (host.miniGame) {
      host.miniGame.exitMiniProgram().catch(() => events.dispatch('end refused'));
    } else if (host.native) window.close();
    else location.reload();
  },

  /** In a page and in the app; mini-game hosts open nothing. */
  openUrl(address: string): void {
    window.open(address, '_blank', 'noopener');
  },
};

export enum KeyCode {
  LEFT = 37,
  UP = 38,
  RIGHT = 39,
  DOWN = 40,
  BACK = 1000,
}

export const keys = {
  /** Calls back when a key goes down, not again while it is held. */
  onDown(callback: (code: number) => void): void {
    globalThis.addEventListener?.('keydown', event => {
      // The native app sends its back key as "GoBack", which has no number of its own.
      if (!event.repeat) callback(event.key === 'GoBack' ? KeyCode.BACK : event.keyCode);
    });
  },
};
