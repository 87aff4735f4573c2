import type { Cost } from '../../core/misc/dialogs';
import { clamp } from '../../framework/geometry';
import { thousands } from '../../framework/text';
import type { UI_confirmMultiRsPanel } from '../../screen_bindings/basic';
import { Answer } from '../answer';
import type { BaseWindow } from '../base_window';
import { holdingOf } from './holding';

const MOST_AT_ONCE = 100;

type PickerWindow = BaseWindow &
  Pick<UI_confirmMultiRsPanel, 'm_slid' | 'm_addBtn' | 'm_subBtn' | 'm_acceptBtn' | 'ctr_status'>;

export type CountCallback = (affordable: boolean, count: number) => void;

/** The slider and the buttons with which a window asks how many to buy. Only the accept button gives a count. */
export class CountPicker {
  readonly answer: Answer<Parameters<CountCallback>>;
  private price = 0;
  private cost: Cost = 0;

  constructor(
    private readonly window: PickerWindow,
    private readonly onCount?: (count: number) => void,
  ) {
    this.answer = new Answer<Parameters<CountCallback>>(window, false, 0);
  }

  /** To be called when the window has its children. */
  initUI(): void {
    const { m_addBtn, m_subBtn, m_slid, m_acceptBtn } = this.window;
    m_addBtn.on('click', () => this.choose(m_slid.value + 1));
    m_subBtn.on('click', () => this.choose(m_slid.value - 1));
    m_slid.on('change', () => this.choose(m_slid.value));
    m_acceptBtn.on('click', this.accept, this);
  }

  /** Offers as many as the player can pay, but at least one. A `limit` of 0 or less is none. */
  offer(cost: Cost, price: number, limit: number, first = 1): void {
    const { m_slid, m_acceptBtn, ctr_status } = this.window;
    this.price = price;
    this.cost = cost;
    m_acceptBtn.m_res_icon.url = holdingOf(cost)?.icon ?? '';
    const affordable = Math.max(1, Math.floor(this.owned / price));
    m_slid.min = 1;
    m_slid.max = Math.min(affordable, limit > 0 ? limit : MOST_AT_ONCE, MOST_AT_ONCE);
    ctr_status.selectedIndex = m_slid.max === 1 ? 0 : 1;
    this.choose(first);
  }

  private get owned(): number {
    return holdingOf(this.cost)?.amount ?? 0;
  }

  private get affordable(): boolean {
    return this.owned >= this.price * this.window.m_slid.value;
  }

  private choose(count: number): void {
    const { m_slid, m_acceptBtn } = this.window;
    m_slid.value = clamp(count, m_slid.min, m_slid.max);
    m_acceptBtn.m_res.text = thousands(this.price * m_slid.value);
    m_acceptBtn.ctr_enough.selectedIndex = this.affordable ? 0 : 1;
    this.onCount?.(m_slid.value);
  }

  private accept(): void {
    void this.answer.finish(this.affordable, this.window.m_slid.value);
  }
}
