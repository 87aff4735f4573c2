import { copyToClipboard } from '../../../core/misc/clipboard';
import { Player } from '../../../core/player/player';
import { shownName } from '../../../core/player/player_name';
import { ModelBinding, observes } from '../../../framework/binding';
import { textColors } from '../../../framework/geometry';
import { ScreenManager } from '../../../framework/screens';
import { shorten } from '../../../framework/text';
import { TimerService } from '../../../framework/timers';
import { TipToaster } from '../../../framework/tips';
import { Leader } from '../../../hero/role/leader';
import { UI_modify_name, type UI_prop_brief } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';

const NAME_WIDTH = 16;
const ROLL_STEPS = 20;
const ROLL_STEP_MS = 16;

/** The hero on the role page: his figure, name and levels, and his combat value, which rolls to each new number. */
export class HeroPanel {
  private roll = { from: 0, to: 0, step: 0 };

  constructor(private readonly view: UI_prop_brief) {
    for (const control of [view.m_btn_copy, view.m_copy]) onPress(control, copyUid);
    for (const control of [view.m_btn_modify, view.m_modify]) {
      onPress(control, () => ScreenManager.inst.open(UI_modify_name.URL));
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
    if (value === this.roll.to) return;
    this.roll = { from: this.roll.to, to: value, step: 0 };
    TimerService.inst.add(ROLL_STEP_MS, ROLL_STEPS, this.rollOn, this);
  }

  private rollOn(): void {
    const { from, to } = this.roll;
    const done = ++this.roll.step / ROLL_STEPS;
    const moving = to > from ? textColors.green : textColors.red;
    this.view.m_score.text = String(Math.round(from + (to - from) * done ** 2));
    this.view.m_score.color = done < 1 ? moving : textColors.white;
  }
}

async function copyUid(): Promise<void> {
  if (await copyToClipboard(String(Player.inst.uid))) TipToaster.inst.tip('UID已复制到剪贴板');
}
