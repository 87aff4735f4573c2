import { Color } from '../../framework/geometry';
import { ObservableModel, observable } from '../../framework/model';

export const WHITE = new Color(255, 255, 255);

/** A text that floats up from a fighter. */
export interface Popup {
  readonly text: string;
  readonly color: Color;
  readonly critical: boolean;
}

/** The texts of one fighter that wait for its view. */
export class PopupMgr extends ObservableModel {
  @observable accessor sig = 0;
  private popups: Popup[] = [];

  add(text: string, color: Color, critical = false): void {
    this.popups.push({ text, color, critical });
    this.sig++;
  }

  drain(): Popup[] {
    const { popups } = this;
    if (popups.length > 0) this.popups = [];
    return popups;
  }
}
