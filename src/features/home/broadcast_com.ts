/*
 * Plays waiting broadcast lines one at a time. A signal from the manager or the end of a line
 * leads to playNext, which takes another line or hides the component.
 */
import { ModelBinding, observes } from '../../framework/binding';
import { ColorMarkup } from '../../framework/markup';
import { UI_boardcast_com } from '../../screen_bindings/common';
import { BroadcastMgr } from './broadcast_mgr';

/** Shows the broadcasts one after another, while it is bound. */
export class BroadcastCom extends UI_boardcast_com {
  private bound = false;

  bind(): void {
    // Set before the binding, since playNext takes no line while this is false.
    this.bound = true;
    this.m_content.parser = ColorMarkup.parse;
    ModelBinding.bind(this, BroadcastMgr.inst);
  }

  /** The line that plays ends; the others wait. */
  unbind(): void {
    this.bound = false;
    ModelBinding.unbindAll(this);
  }

  @observes(() => BroadcastMgr, 'dirtySig')
  protected playNext(): void {
    // A signal during a line can be passed over, because playNext runs again when the line
    // finishes.
    if (this.tra_show.playing) return;
    const line = this.bound ? BroadcastMgr.inst.popBcItem() : undefined;
    this.visible = line !== undefined;
    if (line === undefined) return;
    this.m_content.text = line;
    this.tra_show.play(1, finished => finished && this.playNext());
  }
}
