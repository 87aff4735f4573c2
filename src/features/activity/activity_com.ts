/*
 * Shows the time, text and items of one activity, with list cells from two pools, one for
 * exchanges and one for plain rewards. Choosing an activity binds the page to it, and the observed
 * fields do the rest: an outdated detail is fetched, and its arrival changes endTime and showCnt,
 * which fill the texts and the list.
 */
import { formatStr } from '../../core/misc/values';
import { ModelBinding, observes } from '../../framework/binding';
import { ColorMarkup } from '../../framework/markup';
import { dateText } from '../../framework/text';
import { build } from '../../kit/packages/binding';
import { UI_act_com } from '../../screen_bindings/activity';
import type { ActItem } from './act_item';
import { Activity } from './activity';
import { type ExchangeItemCom, exchangeItemComPool } from './exchange_item_com';
import { type RwdItemCom, rwdItemComPool } from './rwd_item_com';

function describeTime(begin: number, end: number): string {
  if (end === 0) return '活动时间：永久';
  return formatStr('活动时间：{0} ~ {1}', ...[begin, end].map(time => dateText('{0}年{1}月{2}日', time)));
}

/** The page of an activity. It follows only the one that was chosen last, whenever the others' details come. */
export class ActivityCom extends UI_act_com {
  static override create(): ActivityCom {
    return build(ActivityCom.URL, ActivityCom);
  }

  activity: Activity | null = null;
  private items: readonly ActItem[] = [];

  override onConstruct(): void {
    super.onConstruct();
    this.m_text.parser = ColorMarkup.parse;
    this.m_list.virtual = true;
    this.m_list.pool = index => (this.items[index]?.isExchange ? exchangeItemComPool : rwdItemComPool);
    this.m_list.renderItem = (index, cell: ExchangeItemCom | RwdItemCom) => cell.setItem(this.items[index]);
  }

  show(activity: Activity | null): void {
    this.visible = activity !== null;
    // Choosing the same activity again, as happens when the tabs are refilled, keeps its rows and
    // its binding.
    if (activity === this.activity) return;
    ModelBinding.unbindAll(this);
    this.activity = activity;
    // Clears the rows of the previous activity, so that they do not stand under the new one while
    // its detail is on the way.
    this.m_list.itemCount = 0;
    ModelBinding.bind(this, activity);
  }

  /** A new brief makes the detail an old one, also while the player reads it. */
  @observes(() => Activity, 'initialized')
  protected async fetchDetail(isPresent: boolean): Promise<void> {
    // Another activity may be chosen during the wait, so the local keeps the one that this call is
    // about; the flag is removed from that one.
    const { activity } = this;
    if (!isPresent) await activity?.prepareDetail();
    activity?.removeNewFlag();
  }

  @observes(() => Activity, 'endTime')
  protected showTexts(endTime: number | null): void {
    const { activity } = this;
    const known = activity && endTime !== null;
    this.m_time.text = known ? describeTime(activity.beginTime, endTime) : '';
    this.m_text.text = known ? `活动说明：${activity.desc}` : '';
  }

  @observes(() => Activity, 'showCnt')
  protected showItems(): void {
    // Replaced before the count is set, since the list's callbacks look up their item here by
    // index.
    this.items = this.activity?.getAllItems() ?? [];
    this.m_list.itemCount = this.items.length;
  }
}
