import { outside as network } from '../../core/network/outside';
import { TimerService } from '../../framework/timers';
import { WaitPanel } from './wait_panel';

const LOADING_DELAY_MS = 100;

/** Keeps the player from touching anything while the server is asked or a screen is loaded. */
export class MaskUtils {
  private static netMask: WaitPanel | null = null;
  private static loadMask: WaitPanel | null = null;
  /** In percent. Nobody tells how far a package has come, so the progress is a guess. */
  private static fakeProgress = 0;

  /** Gives the connection its mask. */
  static registerNetMask(panel: WaitPanel): void {
    panel.name = '$netMask';
    panel.initUI();
    MaskUtils.netMask = panel;
    network.netMask = { show: MaskUtils.showNetMask, hide: MaskUtils.hideNetMask };
  }

  /** The text appears with the sign of waiting. */
  static showNetMask(text = ''): void {
    void MaskUtils.netMask?.open();
    if (text && MaskUtils.netMask) MaskUtils.netMask.m_hintText.text = text;
  }

  static hideNetMask(): void {
    void MaskUtils.netMask?.close();
  }

  static showLoadingMask(): void {
    MaskUtils.loadMask ??= createLoadingMask();
    void MaskUtils.loadMask.open(LOADING_DELAY_MS);
  }

  static hideLoadingMask(): void {
    void MaskUtils.loadMask?.close();
  }

  static isLoadingMaskShow(): boolean {
    return MaskUtils.loadMask?.isShow() ?? false;
  }

  static updateLoadingMaskProgress(ratio: number, prefix?: string): void {
    if (MaskUtils.isLoadingMaskShow()) MaskUtils.loadMask?.updateProgress(ratio, prefix);
  }

  /** `tick` in seconds. */
  static async showFakeLoadingMask(on: boolean, tick = 0.1): Promise<void> {
    MaskUtils.fakeProgress = 0;
    if (on) {
      MaskUtils.showLoadingMask();
      TimerService.inst.add(tick * 1000, -1, MaskUtils.grow, MaskUtils);
      return;
    }
    TimerService.inst.remove(MaskUtils.grow, MaskUtils);
    // Whoever has seen the progress sees its end for a frame; a quicker load loses none.
    if (MaskUtils.loadMask?.showsSign) {
      MaskUtils.updateLoadingMaskProgress(1);
      await TimerService.inst.waitTime(1);
    }
    MaskUtils.hideLoadingMask();
  }

  private static grow(): void {
    MaskUtils.fakeProgress += 1 + 5 * Math.random();
    MaskUtils.updateLoadingMaskProgress(Math.min(1, MaskUtils.fakeProgress / 100));
  }
}

function createLoadingMask(): WaitPanel {
  const panel = WaitPanel.create();
  panel.initUI();
  panel.name = '$loadMask';
  return panel;
}
