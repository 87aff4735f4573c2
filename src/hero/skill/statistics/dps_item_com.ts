/*
 * Shows one source of damage as a row: its count, the damage each time and per second, and a bar
 * for its share. Binding takes the item and its statistic together, since rate and share need
 * both. The texts follow the item's damage, the bar its percentage.
 */
import { StatItem } from '../../../battle/skills/statistics/stat_item';
import type { Statistic } from '../../../battle/skills/statistics/statistic';
import { showDescTipsWnd } from '../../../core/misc/dialogs';
import { formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { bigNumber } from '../../../framework/text';
import { UI_dps_item } from '../../../screen_bindings/skill';

const short = (value: number) => bigNumber(value, true);

/** What one source has done, and its share of the whole. */
export class DpsItemCom extends UI_dps_item {
  private item: StatItem | null = null;
  private statistic: Statistic | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', this.explain, this);
  }

  bind(item: StatItem | null, statistic: Statistic | null): void {
    // Stops the previous item from writing into this row. Both fields are set before the new
    // binding because the handlers read them.
    ModelBinding.unbindAll(this);
    this.item = item;
    this.statistic = statistic;
    ModelBinding.bind(this, item);
  }

  @observes(() => StatItem, 'dmg')
  protected showDamage(dmg: number): void {
    if (!this.item || !this.statistic) return;
    const { name, icon, cnt } = this.item;
    const { elapseMs } = this.statistic;
    this.m_icon.url = icon;
    this.m_name.text = formatStr('{0}：{1} / {2}次 / {3}/次', name, short(dmg), cnt, short(dmg / cnt));
    // 3000 damage in 2000 ms give 1500; at time 0 the text stays empty instead of dividing by
    // zero.
    this.m_pro.m_dps.text = elapseMs > 0 ? formatStr('{0},', short((1000 * dmg) / elapseMs)) : '';
  }

  @observes(() => StatItem, 'percent')
  protected showShare(): void {
    this.m_pro.max = Math.floor(this.statistic?.totalDmg ?? 0);
    this.m_pro.value = Math.floor(this.item?.dmg ?? 0);
  }

  private explain(): void {
    if (this.item?.detail) void showDescTipsWnd(this.item.detail, this);
  }
}
