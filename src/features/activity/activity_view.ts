import { ModelBinding, observes } from '../../framework/binding';
import { UI_act_panel } from '../../screen_bindings/activity';
import { setOwnVisible } from '../../screens/own_members';
import { ActGroup } from './act_group';
import { ActGroupCom } from './act_group_com';
import { ActivityMgr } from './activity_mgr';
import { fillTabs } from './tabs';

/** The window of the activities: a tab for each group, and the chosen one below. */
export class ActivityView extends UI_act_panel {
  private readonly page = ActGroupCom.create();
  /** One that the player finishes keeps its tab while he looks at it. */
  private groups: readonly ActGroup[] = [];

  override initUI(): void {
    super.initUI();
    const holder = this.m_holder;
    holder.addChild(this.page).setSize(holder.width, holder.height);
    this.page.relations.add(holder, 'wh');
    this.m_chk_list.on('clickItem', this.showChosen, this);
    ModelBinding.bind(this, ActivityMgr.inst);
  }

  @observes(() => ActivityMgr, 'groupCnt')
  protected showGroups(): void {
    this.groups = ActivityMgr.inst.getGroups();
    this.ctr_type.selectedIndex = this.groups.length > 1 ? 1 : 0;
    setOwnVisible(this, '_empty', this.groups.length === 0);
    for (const group of this.groups) ModelBinding.bind(this, group);
    this.showChosen();
  }

  /** The red dot of a tab tells of the activities that its group has now. */
  @observes(() => ActGroup, 'activities')
  protected showTabs(): void {
    fillTabs(this.m_chk_list, this.groups, this.page.group);
  }

  private showChosen(): void {
    this.page.bindGroup(this.groups[this.m_chk_list.selectedIndex] ?? null);
  }
}
