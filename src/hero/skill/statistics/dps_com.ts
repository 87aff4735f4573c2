/*
 * Shows one running tally of damage. Once a statistic is bound, its observed values write the
 * time, the damage per second and the total straight into the labels, while a change of its
 * sources only starts a timer. When that runs out, the names are read anew and the virtual list
 * takes its length from them.
 */
import { Statistic } from '../../../battle/skills/statistics/statistic';
import { formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { bigNumber } from '../../../framework/text';
import { TimerService } from '../../../framework/timers';
import { UI_dps_com } from '../../../screen_bindings/skill';
import { setOwnVisible } from '../../../screens/own_members';
import type { DpsItemCom } from './dps_item_com';

/** New sources come in bursts; the list is built once they have ended. */
const REFRESH_DELAY_MS = 100;

/** One tally: its time and sums, and a row for each source. */
export class DpsCom extends UI_dps_com {
  private statistic: Statistic | null = null;
  private names: readonly string[] = [];

  override onConstruct(): void {
    super.onConstruct();
    this.m_list.virtual = true;
    // Rows find their item by name whenever the list draws them, so `names` and the item count
    // must change together.
    this.m_list.renderItem = (index, row: DpsItemCom) =>
      row.bind(this.statistic?.getItem(this.names[index]) ?? null, this.statistic);
  }

  bindStatistic(statistic: Statistic | null): void {
    if (statistic === this.statistic) return;
    ModelBinding.unbindAll(this);
    // A list build that is still waiting was asked for by the previous statistic.
    TimerService.inst.remove(this.listSources, this);
    this.statistic = statistic;
    ModelBinding.bind(this, statistic);
  }

  @observes(() => Statistic, 'signal')
  protected onSourcesChanged(): void {
    TimerService.inst.add(REFRESH_DELAY_MS, 1, this.listSources, this);
  }

  private listSources(): void {
    this.names = this.statistic?.getNames() ?? [];
    this.m_list.itemCount = this.names.length;
    setOwnVisible(this, '_empty', this.names.length === 0);
  }

  @observes(() => Statistic, 'elapseMs')
  protected showTime(ms: number): void {
    // 1234 ms are shown as 1.2 seconds.
    this.m_time.text = formatStr('时长：{0}秒', (ms / 1000).toFixed(1));
  }

  @observes(() => Statistic, 'dps')
  protected showDps(dps: number): void {
    this.m_dps.text = formatStr('秒伤：{0}', bigNumber(dps, false));
  }

  @observes(() => Statistic, 'totalDmg')
  protected showTotal(total: number): void {
    this.m_totle.text = formatStr('总伤害：{0}', bigNumber(total, false));
  }
}
