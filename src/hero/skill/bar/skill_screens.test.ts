/*
 * Runs the skill windows and the slot button against one hero of career 2, from choosing a skill
 * to spending points on it. The hero and his slots carry over from test to test, while the windows
 * are closed after each. The first test waits for windows to close or open, because these steps
 * follow the finished change of the slot.
 */
import '../../../testing';
import { beforeEach, expect, test } from 'vitest';
import { HomeView } from '../../../features/home/home_view';
import { ScreenManager } from '../../../framework/screens';
import { factory } from '../../../kit/packages/factory';
import { ended, enterGame, give, readTips, screenOf, waitFor } from '../../../testing';
import { Leader } from '../../role/leader';
import { SpecializeMgr } from '../specialize/specialize_mgr';
import type { SkillChk } from './skill_chk';
import { SkillCom } from './skill_com';
import { SkillInfoWnd } from './skill_info_wnd';
import { SkillSelectWnd } from './skill_select_wnd';

const [SHOT, FAN, BURST, SPRINT, FALCON] = [21000, 22000, 23000, 24000, 26000];

await enterGame({ career: 2, commands: ['addres 100 2800'] });
const hero = Leader.inst.playerChar;

// Vitest runs the function that beforeEach returns after the test, so this closes what a test left
// open.
beforeEach(() => () => ended(ScreenManager.inst.closeAllExcept(HomeView.URL)));

function slotButton(slot: number): SkillCom {
  const button = factory.create(SkillCom.URL, SkillCom) as SkillCom;
  button.bind(slot);
  return button;
}

async function details(skId: number, slot: number): Promise<SkillInfoWnd> {
  await ended(ScreenManager.inst.open(SkillInfoWnd, skId, slot));
  return screenOf(SkillInfoWnd);
}

test('a skill is chosen for an empty slot and taken off again', async () => {
  const button = slotButton(7);
  button.click();
  const { m_list } = await screenOf(SkillSelectWnd);
  const cells = m_list.children as SkillChk[];
  expect(cells.filter(cell => cell.touchable).map(cell => cell.skId)).toEqual([SHOT, FAN, BURST, SPRINT]);
  cells[1].click();
  (await screenOf(SkillInfoWnd)).m_btn_set.click();
  // confirm closes the window only after changeSkill, so its absence tells that the slot is
  // filled.
  await waitFor(() => !ScreenManager.inst.getView(SkillInfoWnd.URL));
  expect([hero.skId2Pos.get(FAN), button.ctr_skill.selectedIndex, button.m_skill.m_cost.title]).toEqual([
    7,
    1,
    '20',
  ]);

  button.click();
  (await screenOf(SkillInfoWnd)).m_btn_setoff.click();
  await screenOf(SkillSelectWnd);
  expect([hero.skId2Pos.has(FAN), button.ctr_skill.selectedIndex]).toEqual([false, 0]);
});

test('a slot shows the cooldown of its skill, and that a point can be spent on it', async () => {
  await ended(hero.changeSkill(6, BURST));
  const button = slotButton(6);
  const skill = hero.pos2Sk.get(6);
  const shadeAt = (cd: number) => {
    // maxCd goes in first, because setting cd redraws the shade against it: 9 / 6 is capped at the
    // full 64, and 1.5 / 6 gives 16.
    Object.assign(skill ?? {}, { maxCd: 6, cd });
    return [button.m_cd.height, button.m_cdtxt.text];
  };
  expect([9, 1.5, 0].map(shadeAt)).toEqual([
    [64, '9.0'],
    [16, '1.5'],
    [0, ''],
  ]);

  await give('addres 103 9');
  expect(button.ctr_hint.selectedIndex).toBe(1);
  await ended(SpecializeMgr.inst.apply({ MainSkId: BURST, Sks: [{ SkId: 23011, SkLv: 5 }] }));
  expect(button.ctr_hint.selectedIndex).toBe(0);
});

test('turning to a skill without a tree leaves no button of the former one', async () => {
  const window = await details(BURST, 7);
  const buttons = () => window.m_sp.children.filter(button => button.visible).length;
  expect(buttons()).toBe(6);
  // The pages end at SPRINT, since FALCON is still locked; hence no arrow to the right afterwards.
  window.m_btn_right.click();
  expect([window.m_name.text, buttons(), window.m_btn_right.visible]).toEqual(['疾风步', 0, false]);
});

test('cost and cooldown follow the points, also of a skill that is not on the bar', async () => {
  const window = await details(FAN, 7);
  // FAN left the bar in the first test, so the redraw has to come from the hero's own signal.
  // These points lower the cost from 20 to 17 and leave the cooldown at 4.
  await ended(SpecializeMgr.inst.apply({ MainSkId: FAN, Sks: [{ SkId: 22012, SkLv: 4 }] }));
  expect(window.m_cost.text).toBe('专注消耗：#cb17#n点(#cb20#n)');
  expect(window.m_cd.text).toBe('冷却技能：#c00ffff4.00#n秒(#cb4.00#n)');
});

test('a skill that is still locked is a page of its own and cannot be put on', async () => {
  const tips = readTips();
  const window = await details(FALCON, 7);
  window.m_btn_set.click();
  // One step left of FALCON is SPRINT. The arrow back stays, because the opened skill was added to
  // the pages.
  window.m_btn_left.click();
  expect([tips, window.m_name.text, window.m_btn_right.visible]).toEqual([['等级不足'], '疾风步', true]);
});
