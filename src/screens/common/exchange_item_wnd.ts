import type { Cost } from '../../core/misc/dialogs';
import { ColorMarkup } from '../../framework/markup';
import { ScreenManager } from '../../framework/screens';
import { format, thousands } from '../../framework/text';
import { UI_confirmMultiRsPanel } from '../../screen_bindings/basic';
import { Answer } from '../answer';
import { holdingOf } from './holding';
import type { RewardItem } from './outside';

const MOST_AT_ONCE = 100;
/** Boxes of which players buy as many as they can. */
const boughtInBulk = /BX000[12]/;

/** Lets the player choose how many of something to buy. */
export class ExchangeItemWnd extends UI_confirmMultiRsPanel {
  private readonly answer = new Answer<[affordable: boolean, count: number]>(false, 0);
  private target: RewardItem | null = null;
  private price = 0;
  private cost: Cost = 0;

  override initUI(): void {
    super.initUI();
    this.m_title.parser = ColorMarkup.parse;
    this.m_addBtn.on('click', () => this.changeCount(1));
    this.m_subBtn.on('click', () => this.changeCount(-1));
    this.m_slid.on('change', this.update, this);
    this.m_acceptBtn.on('click', this.accept, this);
    this.m_cancelBtn.on('click', () => void ScreenManager.inst.closeView(this));
  }

  /** A `limit` of 0 or less is none. */
  override async open(
    target: RewardItem,
    cost: Cost,
    price: number,
    limit: number,
    callback?: (affordable: boolean, count: number) => void,
  ): Promise<void> {
    this.answer.promise(callback);
    await super.open(target, cost, price, limit, callback);
    this.target = target;
    this.price = price;
    this.cost = cost;
    this.m_acceptBtn.m_res_icon.url = holdingOf(cost)?.icon ?? '';
    const affordable = Math.max(1, Math.floor(this.owned / price));
    this.offer(Math.min(affordable, limit > 0 ? limit : MOST_AT_ONCE, MOST_AT_ONCE));
    this.update();
  }

  private offer(most: number): void {
    const slider = this.m_slid;
    slider.min = 1;
    slider.max = most;
    slider.value = boughtInBulk.test(this.target?.id ?? '') ? most : Math.min(slider.value, most);
    this.ctr_status.selectedIndex = most === 1 ? 0 : 1;
  }

  private changeCount(change: 1 | -1): void {
    const { min, max, value } = this.m_slid;
    this.m_slid.value = Math.max(min, Math.min(value + change, max));
    this.update();
  }

  private get owned(): number {
    return holdingOf(this.cost)?.amount ?? 0;
  }

  private get affordable(): boolean {
    return this.owned >= this.price * this.m_slid.value;
  }

  private update(): void {
    const { target } = this;
    if (!target) return;
    const count = this.m_slid.value;
    this.m_title.text = format(
      '确定兑换 {0}x{1} 吗？\n\n{2}',
      target.getName(),
      thousands(target.amount * count),
      target.getDesc(),
    );
    this.m_acceptBtn.m_res.text = thousands(this.price * count);
    this.m_acceptBtn.ctr_enough.selectedIndex = this.affordable ? 0 : 1;
  }

  private accept(): void {
    this.answer.choose(this.affordable, this.m_slid.value);
    void ScreenManager.inst.closeView(this);
  }

  override async close(): Promise<void> {
    await super.close();
    this.answer.give();
  }
}
