/*
 * Runs the specializations in a game that is entered once for all tests: single points, then
 * plans, then the screens, and last the texts in the config. The tests share one hero and his
 * points, and each begins with the tree of SHOT emptied. Actions go through the manager or through
 * clicks; their effect is read from the trees, the points left, the tips and the recorded
 * questions.
 */
import '../../../testing';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { Combat } from '../../../battle/combat';
import { CombatFlow } from '../../../battle/combat_flow';
import { Data } from '../../../core/config/data';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { calcDesc } from '../../../equipment/equip/calc_desc';
import { HomeView } from '../../../features/home/home_view';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { CombatType } from '../../../messages/battle_pb';
import { MessageID } from '../../../messages/message_id_pb';
import { HintMgr } from '../../../screens/hint/hint_mgr';
import { HintType } from '../../../screens/hint/hint_type';
import {
  ended,
  enterGame,
  give,
  readTips,
  refuseNext,
  screenOf,
  takeErrors,
  waitFor,
} from '../../../testing';
import { Leader } from '../../role/leader';
import { CareerLevelView } from '../../role/trainer/career_level_view';
import { career2Skills, spSkillConf } from '../skill_tables';
import { type SpPlan, serialize } from './share_code';
import { SpConfWnd } from './sp_conf_wnd';
import { SpInfoWnd } from './sp_info_wnd';
import { SpPreviewWnd } from './sp_preview_wnd';
import type { SpSkill } from './sp_skill';
import { SpWnd } from './sp_wnd';
import { SpecializeMgr } from './specialize_mgr';

const SHOT = 21000;
const [SHARP, CALM, LIGHT, EYE] = [21011, 21012, 21021, 21022];

// Seven points are the whole stock: those in the trees and those left add up to 7, and the
// expected numbers rest on that.
await enterGame({ career: 2, commands: ['addres 100 1000000', 'addres 103 7'] });
const manager = SpecializeMgr.inst;
const points = () => ResourceMgr.inst.getResource(ResType.T_SP);
/**
 * Covers every tree of the loadout but leaves out level 0, so an empty object means that no points
 * stand anywhere.
 */
const learnt = () =>
  Object.fromEntries(manager.getAllSkills().flatMap(s => (s.level ? [[s.skId, s.level]] : [])));
const plan = (...levels: [number, number][]): SpPlan => ({
  MainSkId: SHOT,
  Sks: levels.map(([SkId, SkLv]) => ({ SkId, SkLv })),
});

let tips: string[];
let questions: string[];
let accepts: boolean;

beforeEach(async () => {
  tips = readTips();
  questions = [];
  accepts = true;
  vi.spyOn(TipToaster.inst, 'confirm').mockImplementation(async text => {
    questions.push(text);
    return accepts;
  });
  await ended(manager.resetSpSkill(SHOT));
});

describe('points', () => {
  // Obstacles are tested in a fixed order and the first gives the reason: with SHARP at 4 of 5,
  // LIGHT counts as not unlocked, which is told before the layer that is not full.
  test.each([
    ['addSubSpSkillPt', plan(), 4711, '错误的技能id'],
    ['addSubSpSkillPt', plan([SHARP, 5]), SHARP, '已达最大等级'],
    ['addSubSpSkillPt', plan([SHARP, 4]), LIGHT, '该专精未解锁'],
    ['addSubSpSkillPt', plan([SHARP, 1]), CALM, '已激活了本层的其它技能'],
    ['subSubSpSkillPt', plan([SHARP, 1]), CALM, '未激活该技能'],
    ['subSubSpSkillPt', plan([SHARP, 5], [LIGHT, 1]), SHARP, '后一层已有激活的技能'],
    ['activateSpSk', plan([SHARP, 5]), EYE, '还没有激活的技能'],
    ['activateSpSk', plan([SHARP, 1]), SHARP, '技能已激活'],
  ] as const)('%s refuses (%#)', async (action, before, skId, reason) => {
    await ended(manager.apply(before));
    const tree = learnt();
    expect(await ended(manager[action](SHOT, skId))).toBe(reason);
    expect(learnt()).toEqual(tree);
  });

  test('asked for at once, each finds the tree as the last one left it, and the hero has what it holds', async () => {
    // The calls queue up in the manager's lock. Five raise SHARP to its maximum, the sixth is
    // refused, and the full layer lets EYE take the last two points: 5 + 2 = 7.
    const wanted = [SHARP, SHARP, SHARP, SHARP, SHARP, SHARP, EYE, EYE];
    const reasons = await ended(Promise.all(wanted.map(skId => manager.addSubSpSkillPt(SHOT, skId))));
    expect(reasons).toEqual(['', '', '', '', '', '已达最大等级', '', '']);
    expect(HintMgr.inst.getHint(HintType.HtSp)).toBe(0);

    // All five points move from SHARP to CALM, so the first layer stays full and EYE keeps its
    // own. Taking one from EYE leaves 5 + 1 in the tree and one to spend, which lights the hint.
    await ended(manager.activateSpSk(SHOT, CALM));
    await ended(manager.subSubSpSkillPt(SHOT, EYE));
    expect([learnt(), points(), HintMgr.inst.getHint(HintType.HtSp)]).toEqual([
      { [CALM]: 5, [EYE]: 1 },
      1,
      1,
    ]);
    const { props } = Leader.inst.playerChar;
    expect([SHARP, CALM, EYE].map(skId => props.getNumber('SK_LEVEL', skId))).toEqual([0, 5, 1]);
  });

  test('stay where they are when the server refuses, and in the rift', async () => {
    refuseNext(MessageID.C2S_ADD_SP_SK_PT, 7);
    expect(await ended(manager.addSubSpSkillPt(SHOT, SHARP))).toBe('专精失败，code=7');

    CombatFlow.inst.combat = { type: CombatType.RIFT } as Combat;
    const answers = [await manager.addSubSpSkillPt(SHOT, SHARP), await manager.apply(plan([SHARP, 1]))];
    // Cleared before the expectations, so that a failing one does not leave later tests in the
    // rift.
    CombatFlow.inst.combat = null;
    expect(answers).toEqual(['霜岚幽域禁止更换装备/技能', false]);
    expect([learnt(), points()]).toEqual([{}, 7]);
  });
});

describe('a plan', () => {
  test('is cut where the points end, counting those that the tree gives back', async () => {
    // Leaves 3 points, so the next plan has 3 + 4 = 7 to give out. SHARP takes 5 and EYE the last
    // 2; as EYE is then not full, the plan ends there and 21031 is dropped without a question.
    await ended(manager.apply(plan([CALM, 4])));
    // Another tree's sub-skill is left out.
    expect(await ended(manager.apply(plan([SHARP, 5], [31011, 1], [EYE, 5], [21031, 1])))).toBe(true);
    expect([learnt(), points(), questions]).toEqual([{ [SHARP]: 5, [EYE]: 2 }, 0, []]);
  });

  test('asks first when a layer would get nothing, or the tree would be emptied', async () => {
    await ended(manager.apply(plan([CALM, 5])));
    // Puts the last 2 points into another tree, so that of SHOT has only its own 5 to give out.
    // SHARP would take them all and EYE get none, which brings the first question.
    await ended(manager.apply({ MainSkId: 22000, Sks: [{ SkId: 22011, SkLv: 2 }] }));
    accepts = false;
    expect(await ended(manager.apply(plan([SHARP, 5], [EYE, 1])))).toBe(false);
    expect(await ended(manager.apply(plan([31011, 1])))).toBe(false);
    expect(questions).toEqual(['你的专精点不足，该配置无法完全应用。', '是否重置该技能专精？']);
    // The reset before each test empties only the tree of SHOT.
    await ended(manager.resetSpSkill(22000));
    expect(learnt()).toEqual({ [CALM]: 5 });
  });
});

describe('on the screen', () => {
  beforeEach(() => () => ended(ScreenManager.inst.closeAllExcept(HomeView.URL)));

  async function paste(code: string): Promise<SpPreviewWnd> {
    void ScreenManager.inst.open(SpConfWnd, SHOT);
    const sharing = await screenOf(SpConfWnd);
    sharing.m_preview.type(` ${code}\n`);
    sharing.m_btn_set.click();
    return screenOf(SpPreviewWnd);
  }

  test('a pasted code is shown with its own levels, applied, and found in the list of trees', async () => {
    await ended(manager.apply(plan([SHARP, 5])));
    const preview = await paste(serialize({ data: [plan([SHARP, 2])], career: 2 }));
    preview.m_sp.m_s1.click();
    expect((await screenOf(SpInfoWnd)).m_desc.text).toBe('#cffff002/5#n：#cffffff伤害倍率提高6%#n');

    preview.m_btn_apply.click();
    const { m_sp_com: tree } = await screenOf(SpWnd);
    expect(ScreenManager.inst.getView(SpConfWnd.URL)).toBeNull();
    const buttons = [tree.m_s1, tree.m_s2, tree.m_s4];
    // A row has three places, so s4 is the first button of the second layer.
    expect(buttons.map(button => [button.m_level.text, button.ctr_status.selectedIndex])).toEqual([
      ['2/5', 2],
      ['0/5', 0],
      ['0/5', 0],
    ]);
  });

  // The refusals are the tips in the order in which they come, and the last one is waited for.
  // Both sub-skills of the last code pass the cut by points, 5 + 1 of 7, as that does not look at
  // layers.
  test.each([
    ['of another career', plan([SHARP, 1]), 3, ['该专精为#cy秘法师#n专用，与当前职业不符']],
    ['without a career', plan([SHARP, 1]), 0, ['该配置版本过时，请重新获取']],
    ['with a skill of another career', { MainSkId: 31000, Sks: [] }, 2, ['技能不存在', '设置失败']],
    ['with two sub-skills of one layer', plan([SHARP, 5], [CALM, 1]), 2, ['设置失败']],
  ])('a code %s is refused', async (_what, pasted, career, refusal) => {
    (await paste(serialize({ data: [pasted], career }))).m_btn_apply.click();
    await waitFor(() => tips.includes(refusal[refusal.length - 1]));
    expect([tips.filter(tip => !tip.includes('errcode')), learnt(), points()]).toEqual([refusal, {}, 7]);
    takeErrors();
  });

  test('an open sub-skill follows its points; without any the player is sent to the trainer only when he can pay there', async () => {
    const eye = manager.getSpDataByMainSkId(SHOT)?.getSk(EYE) as SpSkill;
    void ScreenManager.inst.open(SpInfoWnd, eye, false);
    const { m_btn_add, m_level } = await screenOf(SpInfoWnd);
    // Uses up all 7 points, and changes the level on the same object with which the screen was
    // opened.
    await ended(manager.apply(plan([SHARP, 5], [EYE, 2])));
    expect(m_level.text).toBe('2/5');
    HintMgr.inst.setHint(HintType.HtCareerLevel, 0);
    m_btn_add.click();
    await waitFor(() => tips.some(tip => tip.endsWith('数量不足')));
    await give('addres 1 5000');
    m_btn_add.click();
    await screenOf(CareerLevelView);
    expect(questions).toEqual(['你的专精点不足，是否前往导师获取更多专精点？']);
  });
});

test('every skill and sub-skill has a finished description at every level', () => {
  const descOf = (skId: number) => Data.skill.get(skId)?.desc ?? '';
  // Tries levels up to 3 beyond the maximum, so 1 to 8 for a maximum of 5. A missing description
  // becomes an empty text, which fails the first pattern because that wants at least one
  // character.
  const ofSubs = spSkillConf
    .values()
    .flatMap(({ skill, max }) =>
      Array.from({ length: max + 3 }, (_, i) => calcDesc(descOf(skill), 0, i + 1)),
    );
  for (const text of [...career2Skills.values().flat().map(descOf), ...ofSubs]) {
    expect(text).toMatch(/^[^{}$]+$/);
    expect(text).not.toMatch(/undefined|NaN|\.\d{3}/);
  }
});
