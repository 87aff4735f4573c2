/*
 * Shows one group at a time and keeps a single activity page inside, which is reused for whichever
 * tab is selected. A change of the group's activities refills the tabs and then shows the selected
 * one; a tap on a tab does only the latter.
 */
import { ModelBinding, observes } from '../../framework/binding';
import { build } from '../../kit/packages/binding';
import { UI_act_enter_common } from '../../screen_bindings/activity';
import { ActGroup } from './act_group';
import { ActivityCom } from './activity_com';
import { fillTabs } from './tabs';

/** The page of a group: a tab for each of its activities, and the chosen one below. */
export class ActGroupCom extends UI_act_enter_common {
  static override create(): ActGroupCom {
    return build(ActGroupCom.URL, ActGroupCom);
  }

  group: ActGroup | null = null;
  private readonly page = ActivityCom.create();

  override onConstruct(): void {
    super.onConstruct();
    const holder = this.m_event_detail;
    holder.addChild(this.page).setSize(holder.width, holder.height);
    this.page.relations.add(holder, 'wh');
    this.m_page_list.on('clickItem', this.showChosen, this);
  }

  bindGroup(group: ActGroup | null): void {
    this.visible = group !== null;
    // The old group is unbound before the field changes, or its later changes would still refill
    // the tabs. The new one is bound last, since showTabs reads this field.
    ModelBinding.unbindAll(this);
    this.group = group;
    ModelBinding.bind(this, group);
  }

  @observes(() => ActGroup, 'activities')
  protected showTabs(): void {
    this.ctr_type.selectedIndex = this.group?.isStandAlone ? 0 : 1;
    fillTabs(this.m_page_list, this.group?.activities ?? [], this.page.activity);
    this.showChosen();
  }

  private showChosen(): void {
    // An index without an activity gives null, which hides the page.
    this.page.show(this.group?.activities[this.m_page_list.selectedIndex] ?? null);
  }
}
