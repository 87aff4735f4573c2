import { ObservableModel, observable } from '../../../framework/model';
import { StatItem } from './stat_item';

/** A tally of damage by source, with its average over the battle time counted. */
export class Statistic extends ObservableModel {
  @observable accessor totalDmg = 0;
  @observable accessor elapseMs = 0;
  @observable accessor dps = 0;
  /** Rises when the list of sources changes. */
  @observable accessor signal = 0;

  private readonly items = new Map<string, StatItem>();

  recordDamage(name: string, amount: number, icon: string, detail: string): void {
    this.totalDmg += amount;
    const item = this.items.get(name) ?? this.addItem(name);
    item.cnt++;
    item.icon = icon;
    item.detail = detail;
    // Rows of the panel draw all of their item when this changes.
    item.dmg += amount;
    for (const each of this.items.values()) each.percent = this.totalDmg > 0 ? each.dmg / this.totalDmg : 0;
  }

  addTimeElapse(ms: number): void {
    this.elapseMs += ms;
    this.dps = this.elapseMs > 0 ? (this.totalDmg / this.elapseMs) * 1000 : 0;
  }

  /** By character code: "10" comes before "9". */
  getNames(): string[] {
    return [...this.items.keys()].sort();
  }

  getItem(name: string): StatItem | undefined {
    return this.items.get(name);
  }

  getDps(): number {
    return this.dps;
  }

  reset(): void {
    this.items.clear();
    this.totalDmg = 0;
    this.elapseMs = 0;
    this.dps = 0;
    this.signal++;
  }

  private addItem(name: string): StatItem {
    const item = new StatItem(name);
    this.items.set(name, item);
    this.signal++;
    return item;
  }
}
