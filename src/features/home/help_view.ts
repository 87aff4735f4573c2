import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { UI_help_panel } from '../../screen_bindings/help';
import { toggleHomeView } from './home_mgr';

/** How the game is played. Its texts and their order stand in the package. */
export class HelpView extends UI_help_panel {
  override initUI(): void {
    super.initUI();
    this.m_top.height += support.topMargin / 2;
    this.m_gold.bindRes(ResType.T_GOLD);
    this.m_jade.bindRes(ResType.T_JADE);
    this.m_jl.bindRes(ResType.T_JL, ResourceMgr.inst.maxTl);
  }

  override async open(): Promise<void> {
    await toggleHomeView(false);
    await super.open();
  }

  override async close(): Promise<void> {
    await super.close();
    await toggleHomeView(true);
  }
}
