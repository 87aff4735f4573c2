import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { APP_ORIENTATION, Orientation } from '../define';

/** What browsers call the same three things: asking, leaving, and the event of a change. */
const dialects = [
  ['requestFullscreen', 'exitFullscreen', 'fullscreenchange'],
  ['requestFullScreen', 'exitFullScreen', 'fullScreenchange'],
  ['webkitRequestFullScreen', 'webkitCancelFullScreen', 'webkitfullscreenchange'],
  ['mozRequestFullScreen', 'mozCancelFullScreen', 'mozfullscreenchange'],
  ['msRequestFullscreen', 'msExitFullscreen', 'MSFullscreenChange'],
] as const;

/** Takes the page of a phone's browser to full screen at the first tap, and again after the player has left it. */
export class FullScreenMgr {
  @singleton static accessor inst: FullScreenMgr;

  private asked = false;

  start(): void {
    if (!DeviceInfo.isMobileBrowser) return;
    const [request, , changed] = dialects.find(([, exit]) => exit in document) ?? [];
    if (changed) {
      document.addEventListener(changed, () => {
        this.asked = false;
      });
    }
    document.addEventListener('click', () => {
      if (!this.asked) void this.ask(request);
      this.asked = true;
    });
  }

  /** The browser may refuse both. */
  private async ask(request?: string): Promise<void> {
    try {
      const page = document.documentElement as unknown as Record<string, (() => unknown) | undefined>;
      if (request) await page[request]?.();
      const orientation = screen.orientation as { lock?(kind: string): Promise<void> } | undefined;
      await orientation?.lock?.(
        APP_ORIENTATION === Orientation.LANDSCAPE ? 'landscape-primary' : 'portrait-primary',
      );
    } catch (error) {
      Logger.log('The browser stays as it is', error);
    }
  }
}
