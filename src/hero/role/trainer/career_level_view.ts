import { ResType } from '../../../core/player/res_type';
import { toggleHomeView } from '../../../features/home/home_mgr';
import { UI_career_panel } from '../../../screen_bindings/trainer';

/** Where the player buys career levels. */
export class CareerLevelView extends UI_career_panel {
  override initUI(): void {
    super.initUI();
    this.m_top.height += support.topMargin / 2;
    this.m_career_com.height -= support.topMargin / 2;
    this.m_gold.bindRes(ResType.T_GOLD);
    this.m_jade.bindRes(ResType.T_JADE);
    this.m_jl.bindRes(ResType.T_SP);
  }

  override async open(): Promise<void> {
    this.m_career_com.init();
    await toggleHomeView(false);
    await super.open();
  }

  override async close(): Promise<void> {
    await super.close();
    await toggleHomeView(true);
  }
}
