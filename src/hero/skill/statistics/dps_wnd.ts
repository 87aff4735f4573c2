import { StatisticCollect } from '../../../battle/skills/statistics/statistic_collect';
import { UI_dps_wnd } from '../../../screen_bindings/skill';

/** The damage of the running battle: a page for what the hero deals, and one for what he takes. */
export class DpsWnd extends UI_dps_wnd {
  override initUI(): void {
    super.initUI();
    this.ctr_type.on('change', this.showPage, this);
    this.m_btn_delete.on('click', () => this.page.statistic.reset());
    this.closeOnTap(this.m_btn_confirm);
  }

  override async open(): Promise<void> {
    this.showPage();
    await super.open();
  }

  private get page() {
    const { dpsStat, htsStat } = StatisticCollect.inst;
    return this.ctr_type.selectedIndex === 0
      ? { panel: this.m_role, statistic: dpsStat }
      : { panel: this.m_ser, statistic: htsStat };
  }

  private showPage(): void {
    const { panel, statistic } = this.page;
    panel.bindStatistic(statistic);
  }
}
