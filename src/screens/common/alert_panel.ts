import type { AlertPanel as Panel } from '../../framework/tips';
import { build } from '../../kit/packages/binding';
import { UI_alertPanel } from '../../screen_bindings/basic';
import { panelOf } from './panel';

/** Shows every alert of the game, one after another. */
export class AlertPanel extends panelOf(UI_alertPanel) implements Panel {
  static override create(): AlertPanel {
    return build(AlertPanel.URL, AlertPanel);
  }
}
