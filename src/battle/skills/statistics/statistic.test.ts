/*
 * Drives a fresh tally in each test and checks its average, its shares and what a watcher sees.
 * Damage and time come in separately, and recording damage alone leaves the average as it was.
 */
import { describe, expect, it } from 'vitest';
import { Statistic } from './statistic';

describe('Statistic', () => {
  it('averages over the time counted, and keeps a settled average from two seconds on', () => {
    const tally = new Statistic();
    tally.addTimeElapse(0);
    expect([tally.dps, tally.getDps()]).toEqual([0, 0]);

    tally.recordDamage('箭', 1200, '', '');
    tally.addTimeElapse(1500);
    expect(tally.getDps()).toBe(800);

    tally.recordDamage('箭', 800, '', '');
    tally.addTimeElapse(1000);
    // 2000 damage over 2500 ms is again 800 a second.
    expect(tally.getDps()).toBe(800);

    tally.reset();
    expect(tally.getNames()).toEqual([]);
    tally.recordDamage('箭', 5, '', '');
    // No time was added since the reset, so the average stays 0.
    expect(tally.getDps()).toBe(0);
  });

  it('announces each source once, and shares the total out among them', () => {
    const tally = new Statistic();
    tally.recordDamage('9', 10, '', '');
    tally.recordDamage('10', 60, '', '');
    tally.recordDamage('9', 10, '', '');

    // The third blow finds its item already there and raises nothing.
    expect(tally.signal).toBe(2);
    expect(tally.getNames().map(name => [name, tally.getItem(name)?.percent])).toEqual([
      ['10', 0.75],
      ['9', 0.25],
    ]);
  });

  it('shows a row the whole blow when its damage changes', () => {
    const tally = new Statistic();
    tally.recordDamage('箭', 10, 'old', '');
    const item = tally.getItem('箭');
    const seen: unknown[] = [];
    // The other fields are already new here because `dmg` is written last.
    item?.watchProp('dmg', dmg => seen.push(dmg, item.cnt, item.icon, item.detail));

    tally.recordDamage('箭', 5, 'new', '详情');

    expect(seen).toEqual([15, 2, 'new', '详情']);
  });
});
