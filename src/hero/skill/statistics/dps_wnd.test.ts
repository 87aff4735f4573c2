/*
 * Records hits in the shared statistics of StatisticCollect, runs frames on the test clock and
 * reads back what the open damage window shows. The steps build on each other: the later pages and
 * the reset are checked against the hits recorded at the start.
 */
import '../../../testing';
import { expect, test, vi } from 'vitest';
import { StatisticCollect } from '../../../battle/skills/statistics/statistic_collect';
import { runFrames } from '../../../engine/testing';
import { ScreenManager } from '../../../framework/screens';
import { testClock } from '../../../framework/testing';
import { enterGame, screenOf } from '../../../testing';
import type { DpsCom } from './dps_com';
import type { DpsItemCom } from './dps_item_com';
import { DpsWnd } from './dps_wnd';

await enterGame();

const rowsOf = (panel: DpsCom) =>
  (panel.m_list.children as DpsItemCom[]).map(({ m_name, m_pro }) => [
    m_name.text,
    m_pro.m_dps.text,
    m_pro.m_title.text,
  ]);

test('the panel follows the battle, lists a burst of sources once, and clears only the page shown', async () => {
  const { dpsStat, htsStat } = StatisticCollect.inst;
  void ScreenManager.inst.open(DpsWnd);
  const window = await screenOf(DpsWnd);
  const listings = vi.spyOn(dpsStat, 'getNames');
  dpsStat.addTimeElapse(2000);
  dpsStat.recordDamage('b', 10_000, '', '');
  dpsStat.recordDamage('a', 10_000, '', '');
  htsStat.recordDamage('wolf', 7, '', '');
  await runFrames(testClock, 0.2);
  dpsStat.recordDamage('b', 20_000, '', '');
  dpsStat.addTimeElapse(2000);
  await runFrames(testClock, 0.2);

  const dealt = window.m_role;
  // The rates fit the two seconds that follow each source's first hit: 10000 / 2 = 5000 and 30000
  // / 2 = 1.5万. The header divides 40000 by all four.
  const rows = [
    ['a：1万 / 1次 / 1万/次', '5000,', '25%'],
    ['b：3万 / 2次 / 1.5万/次', '1.5万,', '75%'],
  ];
  expect([dealt.m_time.text, dealt.m_dps.text, dealt.m_totle.text]).toEqual([
    '时长：4.0秒',
    '秒伤：1.0万',
    '总伤害：4.0万',
  ]);
  expect(rowsOf(dealt)).toEqual(rows);
  // Two new sources in one burst cost one listing, and the second hit of b costs none.
  expect(listings).toHaveBeenCalledOnce();

  window.ctr_type.selectedIndex = 1;
  await runFrames(testClock, 0.2);
  expect(rowsOf(window.m_ser)).toEqual([['wolf：7 / 1次 / 7/次', '', '100%']]);
  window.m_btn_delete.click();
  await runFrames(testClock, 0.2);
  expect([rowsOf(window.m_ser), rowsOf(dealt)]).toEqual([[], rows]);
});
