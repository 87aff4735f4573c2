import { outside as network } from '../../core/network/outside';
import { TimerService } from '../../framework/timers';
import { FakeProgress } from './fake_progress';
import { WaitPanel } from './wait_panel';

const LOADING_DELAY_MS = 100;

/** Keeps the player from touching anything while the server is asked or a screen is loaded. */
export class MaskUtils {
  private static netMask: WaitPanel | null = null;
  private static loadMask: WaitPanel | null = null;
  private static readonly progress = new FakeProgress(percent =>
    MaskUtils.loadMask?.updateProgress(percent / 100),
  );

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

  /** The mask for as long as packages load. */
  static async showFakeLoadingMask(on: boolean): Promise<void> {
    MaskUtils.loadMask ??= createLoadingMask();
    const { loadMask } = MaskUtils;
    if (on) {
      MaskUtils.progress.start();
      return loadMask.open(LOADING_DELAY_MS);
    }
    MaskUtils.progress.stop();
    // Whoever has seen the progress sees its end for a frame; a quicker load loses none.
    if (loadMask.showsSign) {
      loadMask.updateProgress(1);
      await TimerService.inst.waitTime(1);
    }
    await loadMask.close();
  }
}

function createLoadingMask(): WaitPanel {
  const panel = WaitPanel.create();
  panel.initUI();
  panel.name = '$loadMask';
  return panel;
}
