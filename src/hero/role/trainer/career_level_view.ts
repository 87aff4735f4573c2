/*
 * Frames the track of career levels with a top bar of three resources; opening first has the track
 * set up its rows and bind to the leader, then runs the inherited opening.
 */
import { ResType } from '../../../core/player/res_type';
import { coveringHome } from '../../../features/home/covering_home';
import { setUpTopBar } from '../../../features/home/top_bar';
import { UI_career_panel } from '../../../screen_bindings/trainer';

/** Where the player buys career levels. */
export class CareerLevelView extends coveringHome(UI_career_panel) {
  override initUI(): void {
    super.initUI();
    setUpTopBar(this, [ResType.T_GOLD, ResType.T_JADE, ResType.T_SP]);
    this.m_career_com.height -= support.topMargin / 2;
  }

  override async open(): Promise<void> {
    this.m_career_com.init();
    await super.open();
  }
}
