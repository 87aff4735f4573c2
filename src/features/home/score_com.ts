/*
 * Shows how much the leader's combat value has changed and lets the number roll. `bind` ties it to
 * the leader; from then on changes arrive at `showChange`.
 */
import { ModelBinding, observes } from '../../framework/binding';
import { type Tweening, tweenValue } from '../../framework/tweens';
import { Leader } from '../../hero/role/leader';
import { UI_score_tips } from '../../screen_bindings/common';

const ROLL_MS = 320;

/** Comes up for a moment when the hero's combat value changes, and rolls to the new one. */
export class ScoreCom extends UI_score_tips {
  private roll: Tweening | null = null;

  bind(): void {
    ModelBinding.bind(this, Leader.inst);
  }

  /**
   * From 1000 to 1200 it shows "+200" on page 0, and back again "-200" on page 1. Without an old
   * value the change is 0 and nothing appears.
   */
  @observes(() => Leader, 'combatVal')
  protected showChange(value: number, old = value): void {
    const change = value - old;
    if (change === 0) return;
    this.ctr_type.selectedIndex = change > 0 ? 0 : 1;
    this.m_value.text = change > 0 ? `+${change}` : String(change);
    this.visible = true;
    this.tra_show.play(1, finished => {
      if (finished) this.visible = false;
    });
    this.showScore(old);
    // Two rolls at once would both write the same label.
    this.roll?.stop();
    this.roll = tweenValue(old, value, ROLL_MS, 'quadIn', shown => this.showScore(shown));
  }

  private showScore(value: number): void {
    this.m_score.text = String(Math.round(value));
  }
}
