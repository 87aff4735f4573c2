import { Deferred, Lock, nextTask } from './async';
import { callSafely, logError } from './callbacks';
import { type Layer, LayerHost } from './layers';
import { Logger } from './logger';
import type { Screen } from './screens';
import { singleton } from './singleton';
import { TimerService } from './timers';

export interface TextPart {
  text: string;
}

export interface ButtonPart {
  title: string;
  /** `again`: the press is the second half of a double tap. */
  on(event: 'click', callback: (press: { readonly again: boolean }) => void, owner?: object): void;
}

export interface AlertPanel extends Screen {
  getTitle(): TextPart;
  getAcceptBtn(): ButtonPart;
  setFont(): void;
}

export interface ConfirmPanel extends AlertPanel {
  getCancelBtn(): ButtonPart;
}

export interface Tip {
  /** Ends when the tip has floated away. */
  show(text: string): Promise<void>;
  dispose(): void;
}

/** Between two tips, so that each can be read. */
const TIP_DISTANCE_MS = 250;

/** A panel that asks one question at a time; its first button accepts. */
class Dialog {
  private readonly ownLabels: readonly string[];
  private answer = new Deferred<boolean>();

  constructor(
    private readonly panel: AlertPanel,
    private readonly buttons: readonly ButtonPart[],
  ) {
    if (!panel.isInit()) panel.initUI();
    this.ownLabels = buttons.map(button => button.title);
    for (const button of buttons) {
      // The first half has answered the question before.
      button.on('click', ({ again }) => again || this.answer.resolve(button === buttons[0]), this);
    }
  }

  async ask(text: string, labels: readonly (string | undefined)[], layer: Layer): Promise<boolean> {
    this.answer = new Deferred();
    this.panel.getTitle().text = text;
    this.buttons.forEach((button, index) => {
      button.title = labels[index] || this.ownLabels[index];
    });
    this.panel.setFont();
    this.panel.modal = true;
    layer.showWindow(this.panel);
    const accepted = await this.answer.promise;
    layer.hideWindow(this.panel);
    return accepted;
  }
}

/** Short tips, alerts and questions. All texts may hold colour markup. */
export class TipToaster {
  @singleton static accessor inst: TipToaster;

  private readonly tips = new Lock();
  private readonly waitingTips = new Set<string>();
  private readonly questions = new Lock();
  private alertDialog = new Deferred<Dialog>();
  private confirmDialog = new Deferred<Dialog>();
  private createTip: (() => Tip) | null = null;
  private asking = false;
  private alone = false;

  /** Whether an alert or a question stands on the screen. */
  get isAsking(): boolean {
    return this.asking;
  }

  setAlertPanel(panel: AlertPanel): void {
    this.alertDialog = renew(this.alertDialog, new Dialog(panel, [panel.getAcceptBtn()]));
  }

  setConfirmPanel(panel: ConfirmPanel): void {
    const buttons = [panel.getAcceptBtn(), panel.getCancelBtn()];
    this.confirmDialog = renew(this.confirmDialog, new Dialog(panel, buttons));
  }

  setTipFactory(create: () => Tip): void {
    this.createTip = create;
  }

  /** Shows a text that floats away by itself, unless the same one still waits for its turn. */
  tip(text: string): void {
    if (!text || this.alone || this.waitingTips.has(text)) return;
    this.waitingTips.add(text);
    void this.tips.run(() => {
      this.waitingTips.delete(text);
      callSafely(logError, this.showTip, this, text);
      return TimerService.inst.waitTime(TIP_DISTANCE_MS);
    });
  }

  /** A tip in place of all that is said of the same event: what others make of it until the next task is not shown. */
  tipAlone(text: string): void {
    if (this.alone) return;
    this.tip(text);
    this.alone = true;
    void nextTask().then(() => {
      this.alone = false;
    });
  }

  /** Ends when the player has pressed the button. Without a label the panel's own is shown. */
  async alert(text: string, okLabel?: string, layer?: Layer): Promise<void> {
    await this.ask(() => this.alertDialog.promise, text, [okLabel], layer);
  }

  /** True when the player accepts. */
  confirm(text: string, okLabel?: string, cancelLabel?: string): Promise<boolean> {
    return this.ask(() => this.confirmDialog.promise, text, [okLabel, cancelLabel]);
  }

  private async showTip(text: string): Promise<void> {
    if (!this.createTip) {
      Logger.info('tip without a screen:', text);
      return;
    }
    const tip = this.createTip();
    LayerHost.inst.top.addChild(tip);
    try {
      await tip.show(text);
    } finally {
      tip.dispose();
    }
  }

  /** Questions stand one at a time, in the order of asking; those asked before the panels exist wait. */
  private ask(
    dialog: () => Promise<Dialog>,
    text: string,
    labels: (string | undefined)[],
    layer?: Layer,
  ): Promise<boolean> {
    return this.questions.run(async () => {
      const panel = await dialog();
      this.asking = true;
      try {
        return await panel.ask(text, labels, layer ?? LayerHost.inst.top);
      } finally {
        this.asking = false;
      }
    });
  }
}

/** A later value replaces the first one, for which others may be waiting. */
function renew<T>(slot: Deferred<T>, value: T): Deferred<T> {
  const renewed = slot.settled ? new Deferred<T>() : slot;
  renewed.resolve(value);
  return renewed;
}
