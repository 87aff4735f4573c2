/*
 * Opens the character sheet once for a hero with hand-set properties, then checks its rows against
 * `sheetRows` and against fixed texts. The cases share this one window.
 */
import '../../../testing';
import { expect, test } from 'vitest';
import { ScreenManager } from '../../../framework/screens';
import { UI_prop_item } from '../../../screen_bindings/common';
import { DescTipsWnd } from '../../../screens/common/desc_tips_wnd';
import { ended, enterGame, screenOf } from '../../../testing';
import { Leader } from '../leader';
import { RolePropWnd } from './role_prop_wnd';
import { sheetRows } from './sheet_rows';

await enterGame({ career: 2 });
const hero = Leader.inst.playerChar;
// Chosen for the edge cases: a negative armour, an attack speed above the cap, and 4711, an id
// without a skill, which the help must skip.
hero.props.assign({
  AMR: -25,
  EDR: { 0: 50, 3: 100 },
  CHC: 0.07,
  SK_CHC: { 0: 0.5, 21000: 0.03, 4711: 1 },
  EDI: { 0: 0.1, 2: 0.25 },
  EDM: { 0: 3, 22000: 4.4 },
  SPC: 0.1,
  RCR: 0.05,
  APS: 12,
});
void ScreenManager.inst.open(RolePropWnd, hero);
const sheet = (await screenOf(RolePropWnd)).m_prop;

test('every row of the sheet is filled, and no help keeps a placeholder', () => {
  const rows = sheetRows(hero);
  // Checks both directions: a visible item without a row would throw here, and a row without an
  // item is caught at the end.
  for (const { name, data } of sheet.children.filter(row => row instanceof UI_prop_item && row.visible)) {
    expect(rows[name].value + (rows[name].help?.(data) ?? data), name).not.toMatch(
      /[{}]|NaN|undefined|Infinity/,
    );
  }
  expect(Object.keys(rows).filter(name => !sheet.child(name))).toEqual([]);
});

// At level 1, armour of -25 gives -25 / 50 = -50%, and resistance 3 gives 150 / (150 + 50) = 75%.
// The 7 for 散射 is 3 + 4.4, rounded after adding.
test.each([
  ['AMR', '-25', /面对1级敌人时减免-50.00%$/],
  ['EDR', '50', /减免50.00%$/],
  ['EDR_3', '150', /减免75.00%$/],
  ['CHC', '▪7.0%', /几率\n精准射击: 10.0%$/],
  ['EDM', '▪3', /\n散射: 7$/],
  ['EDI', '▪10.0%', /^提高各类元素伤害\n物理加成：10.0%\n冰霜加成：35.0%\n.*奥术加成：10.0%$/s],
  ['FCR', '▪15.0%', /消耗\n$/],
  ['ODM', '0', /^副手武器未装备$/],
])('%s shows %s and explains it', async (name, value, help) => {
  const row = sheet.child(name) as UI_prop_item;
  row.m_btn_faq.click();
  expect(row.m_value.text).toBe(value);
  expect((await screenOf(DescTipsWnd)).m_text.text).toMatch(help);
  // The tip must be gone before the next case, which would otherwise find this one's text.
  await ended(ScreenManager.inst.close(DescTipsWnd.URL));
});

test('no more than ten attacks a second are shown', () => {
  expect(sheet.m_APS.m_value.text).toBe('10.00');
});
