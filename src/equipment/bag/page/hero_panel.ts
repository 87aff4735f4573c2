/*
 * Keeps the hero's figure, name, levels and combat value on the role page in step with `Player`
 * and `Leader`. The constructor connects the controls, writes the UID once and binds both models;
 * from then on the observer methods write the changing texts. The combat value alone is animated,
 * with `combatVal` and `roll` carrying the state from one change to the next.
 */
import { copyToClipboard } from '../../../core/misc/clipboard';
import { Player } from '../../../core/player/player';
import { shownName } from '../../../core/player/player_name';
import { ModifyNameWnd } from '../../../features/home/modify_name_wnd';
import { ModelBinding, observes } from '../../../framework/binding';
import { textColors } from '../../../framework/geometry';
import { ScreenManager } from '../../../framework/screens';
import { shorten } from '../../../framework/text';
import { TipToaster } from '../../../framework/tips';
import { type Tweening, tweenValue } from '../../../framework/tweens';
import { Leader } from '../../../hero/role/leader';
import type { UI_prop_brief } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';

const NAME_WIDTH = 16;
const ROLL_MS = 320;

/** The hero on the role page: his figure, name and levels, and his combat value, which rolls to each new number. */
export class HeroPanel {
  /**
   * The value announced last, not the number on screen, which may still be rolling towards it.
   */
  private combatVal = 0;
  private roll: Tweening | null = null;

  constructor(private readonly view: UI_prop_brief) {
    // The button and the control beside it do the same.
    for (const control of [view.m_btn_copy, view.m_copy]) onPress(control, copyUid);
    for (const control of [view.m_btn_modify, view.m_modify]) {
      onPress(control, () => ScreenManager.inst.open(ModifyNameWnd));
    }
    view.m_id.text = `UID：${Player.inst.uid}`;
    view.m_char.bind(true);
    ModelBinding.bind(this, Player.inst);
    ModelBinding.bind(this, Leader.inst);
  }

  /** Observers and timers end with the view. */
  get disposed(): boolean {
    return this.view.disposed;
  }

  @observes(() => Player, 'name')
  protected showName(name: string): void {
    this.view.m_name.text = shorten(shownName(name), NAME_WIDTH);
  }

  /**
   * Any of the three properties rewrites all three displays. Careers count from 1 and controller
   * pages from 0, so career 1 selects page 0.
   */
  @observes(() => Leader, 'level', 'plevel', 'career')
  protected showLevels(): void {
    const { level, plevel, career } = Leader.inst;
    this.view.m_LVL.m_value.text = String(level);
    this.view.m_PLV.m_value.text = String(plevel);
    this.view.ctr_career.selectedIndex = career - 1;
  }

  @observes(() => Leader, 'combatVal')
  protected rollTo(value: number): void {
    // Every recalculation announces the value, changed or not.
    if (value === this.combatVal) return;
    const { m_score } = this.view;
    const moving = value > this.combatVal ? textColors.green : textColors.red;
    // Without this, two tweens would write to the same text at once.
    this.roll?.stop();
    // Starts from the previous target even if the last roll was cut short: if 1000→1200 is
    // interrupted by 1500, the new roll runs from 1200 to 1500. The number is green while rising
    // and red while falling, and turns white when the shown value equals the target.
    this.roll = tweenValue(this.combatVal, value, ROLL_MS, 'quadIn', shown => {
      m_score.text = String(Math.round(shown));
      m_score.color = shown === value ? textColors.white : moving;
    });
    this.combatVal = value;
  }
}

async function copyUid(): Promise<void> {
  // The tip appears only if the copying is reported as done.
  if (await copyToClipboard(String(Player.inst.uid))) TipToaster.inst.tip('UID已复制到剪贴板');
}
