/*
 * Plays the talent window against prepared server answers: spending points, then resetting and
 * switching loadouts. Both tests share the one TalentMgr filled at the top, and the second starts
 * from the points that the first has spent, so their order matters. Presses are answered
 * asynchronously, which is why each step waits for a text or a tip.
 */
import '../../testing';
import { create } from '@bufbuild/protobuf';
import { expect, test } from 'vitest';
import { ConfigTable } from '../../core/config/config_table';
import { Data } from '../../core/config/data';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { ScreenManager } from '../../framework/screens';
import { MessageID } from '../../messages/message_id_pb';
import { TalentDataSchema } from '../../messages/skill_pb';
import { answerWith, ended, enterGame, readTips, screenOf, takeErrors, waitFor } from '../../testing';
import { Leader } from '../role/leader';
import { load } from '.';
import type { TalentItemCom } from './talent_item_com';
import { TalentMgr } from './talent_mgr';
import { TalentWnd } from './talent_wnd';

await enterGame({ career: 2 });

const node = { type: 1, max: 0, class: [], icon: '', value1: 0, value2: 0 };
const nodes = {
  1: { ...node, title: '敏捷', prop: ['DEX'], value1: 5, value2: 0.5, max: 3 },
  2: { ...node, title: '暴击', prop: ['CHC'], value2: 0.07 },
  3: { ...node, title: '智力', prop: ['INT'], value1: 5, class: [3] },
};
// The table has to be in place before init, because a record whose node has no row is dropped.
Object.assign(Data, { paragon_config: new ConfigTable('paragon_config', nodes) });
/**
 * Node 3 holds 1 point in loadout 1 and 2 in loadout 2. It belongs to career 3, so this hero of
 * career 2 has no cell for it.
 */
const Items = [1, 2].flatMap(WearId => [1, 2, 3].map(Idx => ({ WearId, Idx, Pts: Idx === 3 ? WearId : 0 })));
TalentMgr.inst.init(create(TalentDataSchema, { MaxWearId: 2, CurWearId: 1, Items }));

async function openWindow() {
  await ended(load());
  void ScreenManager.inst.open(TalentWnd);
  const window = await screenOf(TalentWnd);
  const cells = () => window.m_list_forge.children as TalentItemCom[];
  const read = () => cells().map(cell => `${cell.title} ${cell.m_pro.text} ${cell.m_total.text}`);
  return { window, cells, read };
}

test('points go into the nodes as far as they reach, and count once the window has closed', async () => {
  const tips = readTips();
  const dexterity = () => Leader.inst.playerChar.props.getNumber('DEX');
  const before = dexterity();
  const { window, cells, read } = await openWindow();
  const [capped, endless] = cells();
  // No points are owned yet, so this press brings the shortage tip instead of a request.
  capped.m_btn_add.click();
  await waitFor(() => tips.length > 0);

  answerWith(MessageID.C2S_MOD_TALENT_PTS);
  ResourceMgr.inst.setResource(ResType.T_TALENT, 10);
  capped.m_btn_max.click();
  endless.m_btn_max.click();
  await waitFor(() => endless.m_pro.text === '10');
  // The node is full at 3 of 3, which brings the second tip.
  capped.m_btn_add.click();
  endless.m_btn_dec.click();
  await waitFor(() => endless.m_pro.text === '9');
  // 5 × 3 = 15 and 7% × 9 = 63%. The total of 13 below is 3 + 9 and the 1 point in the hidden
  // node.
  expect(read()).toEqual(['敏捷+5 3/3 总计+15.00', '暴击+7% 9 总计+63.00%']);
  expect([tips, TalentMgr.inst.curWear?.getTotalPts(1)]).toEqual([
    [expect.stringMatching(/数量不足$/), '已达最大点数'],
    13,
  ]);

  // The hero's numbers stand still while the window is open; closing it adds 5 × 3 = 15.
  expect(dexterity()).toBe(before);
  await ended(ScreenManager.inst.closeView(window));
  expect(dexterity()).toBe(before + 15);
});

test('a loadout is switched and reset only when the server agrees', async () => {
  const tips = readTips();
  const { window, read } = await openWindow();
  // No answer is prepared for this request, so it fails with one logged error and the points stay.
  window.m_btn_reset.click();
  await waitFor(() => tips.includes('重置失败'));
  expect([read()[0], takeErrors().length]).toEqual(['敏捷+5 3/3 总计+15.00', 1]);

  answerWith(MessageID.C2S_SWITCH_TALENT_WEAR);
  answerWith(MessageID.C2S_RESET_TALENT_WEAR);
  // Loadout 2 is not current at this moment, so resetting it leaves the hero's numbers valid.
  await ended(TalentMgr.inst.resetWear(2));
  expect(TalentMgr.inst.dirty).toBe(false);
  window.m_btn_wear2.click();
  await waitFor(() => tips.includes('切换成功'));
  expect([read()[0], window.m_btn_wear2.selected, TalentMgr.inst.dirty]).toEqual([
    '敏捷+5 0/3 总计+0.00',
    true,
    true,
  ]);
  await ended(ScreenManager.inst.closeView(window));
});
