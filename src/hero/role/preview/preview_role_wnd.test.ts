/*
 * Opens the preview window on the player's own hero, as if he were someone else's. One hero is
 * prepared for the whole file with a weapon, gems, two skills and one plan, and the tests read
 * these back from the window's cells. Because the previewed role is also the own one, the file can
 * compare the hero before and after a look at him. The server's answer is altered in a single
 * test, for a single call.
 */
import '../../../testing';
import { create } from '@bufbuild/protobuf';
import { expect, test, vi } from 'vitest';
import * as clipboard from '../../../core/misc/clipboard';
import { Player } from '../../../core/player/player';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EquipPos } from '../../../equipment/equip/positions';
import { EquipInfoWnd } from '../../../equipment/equip/windows/equip_info_wnd';
import { ScreenManager } from '../../../framework/screens';
import { AffixBookSchema } from '../../../messages/affbook_pb';
import { MessageID } from '../../../messages/message_id_pb';
import { type PlayerRole, PlayerRoleSchema } from '../../../messages/role_pb';
import { ended, enterGame, readTips, screenOf, serverHandlers, takeErrors } from '../../../testing';
import { unserialize } from '../../skill/specialize/share_code';
import { SpPreviewWnd } from '../../skill/specialize/sp_preview_wnd';
import { SpecializeMgr } from '../../skill/specialize/specialize_mgr';
import { Leader } from '../leader';
import { PreviewRoleWnd } from './preview_role_wnd';

/**
 * Stored on the server during setup, and expected again in the opened plan and in the copied code.
 */
const plan = { MainSkId: 21000, Sks: [{ SkId: 21012, SkLv: 3 }] };

await enterGame({
  career: 2,
  commands: ['pass 8', 'addres 100 2800', 'addres 103 3', 'addequip 10701 5 3', 'addgem 103 2001'],
  async play(client) {
    const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
    // The tests count on the last piece listed being the two-handed weapon, of level 5 and rarity
    // 3.
    await client.call(MessageID.C2S_CHANGE_EQUIP, { Pos: EquipPos.MainHand, EqId: Equips.at(-1)?.Id });
    await client.call(MessageID.C2S_AUTO_CHANGE_GEM);
    // Slot 3 becomes the first cell of the window and slot 4 the second; only 21000 gets a plan.
    await client.call(MessageID.C2S_CHANGE_SKILLS, { Poses: [3, 4], SkIds: [21000, 22000] });
    await client.call(MessageID.C2S_SET_SP_SK_PLAN, { ...plan, WearId: 1 });
  },
});

async function preview(): Promise<PreviewRoleWnd> {
  await ended(PreviewRoleWnd.open(BigInt(Player.inst.uidNum), 2));
  return screenOf(PreviewRoleWnd);
}

test('a role is shown with its pieces, and a two-handed weapon fills both hands', async () => {
  const { m_mainhand: main, m_offhand: off, m_neck: neck } = await preview();
  expect([main.m_level.text, main.ctr_rare.selectedIndex, neck.ctr_equiped.selectedIndex]).toEqual([
    '5级',
    3,
    0,
  ]);
  // The off hand has no piece of its own: it repeats the main hand's icon and hides the level.
  expect([off.m_icon.url, off.ctr_twohand.selectedIndex, off.m_level.visible]).toEqual([
    main.m_icon.url,
    1,
    false,
  ]);
  main.click();
  await screenOf(EquipInfoWnd);
});

test('a piece shows its gems, and the runes that came with the role', async () => {
  const fetch = MessageID.C2S_FETCH_PLAYER_ROLE;
  const answer = serverHandlers[fetch];
  // The real handler still answers; the rune is then added to its answer. The once keeps later
  // tests on the plain answer.
  vi.spyOn(serverHandlers, fetch).mockImplementationOnce((...args) => {
    const role = create(PlayerRoleSchema, answer(...args) as PlayerRole);
    role.WearAffixBooks = [
      create(AffixBookSchema, { Id: 9, ConfigId: 1000001, Float: 1, Level: 1, Rare: 4 }),
    ];
    // The piece names its rune by id, so this 9 must match the Id of the record above.
    role.PosEquip.find(({ Pos }) => Pos === EquipPos.MainHand)?.Eq?.AffBookIds.push(9);
    return role;
  });
  const { m_mainhand: bow } = await preview();
  const marks = [
    bow.m_gem1.ctr_gem,
    bow.m_gem2.ctr_gem,
    bow.ctr_rune,
    bow.m_rune1.ctr_limit,
    bow.m_rune1.ctr_rare,
  ];
  // The first gem socket is filled and the second empty; there is one rune, a limited one, with
  // the rarity 4 from the record.
  expect(marks.map(mark => mark.selectedIndex)).toEqual([1, 0, 1, 1, 4]);
  bow.click();
  await screenOf(EquipInfoWnd);
});

test('its skills lead to their plans, and all plans are copied as one code', async () => {
  const tips = readTips();
  const copy = vi.spyOn(clipboard, 'copyAndTell').mockResolvedValue();
  const window = await preview();
  window.m_skill2.click();
  // The fifth cell holds no skill and stays silent, so the single tip comes from the second, whose
  // skill has no plan.
  window.m_skill5.click();
  window.m_btn_specialize_copy.click();
  window.m_skill1.click();
  expect(tips).toEqual(['该技能未设定专精！']);
  expect((await screenOf(SpPreviewWnd)).m_sp.m_s2.m_level.text).toBe('3/5');
  // The code also carries main skills without a plan, each with an empty list.
  const empty = (MainSkId: number) => ({ MainSkId, Sks: [] });
  expect(unserialize(copy.mock.calls[0][0])).toEqual({ data: [plan, empty(22000), empty(23000)], career: 2 });
});

test('looking at the own role leaves the hero as he is', async () => {
  const state = () => {
    // Worked out anew each time, so that a change left behind by the preview would reach the
    // numbers. They are cloned, since one shared object would equal itself whatever happened.
    Leader.inst.recalculate();
    const bow = EquipMgr.inst.pos2Equip.getValue(EquipPos.MainHand);
    return [Leader.inst.playerChar.props.clone(), bow?.previewRole, SpecializeMgr.inst.curWear?.serialize()];
  };
  const before = state();
  await preview();
  expect(state()).toEqual(before);
  // Null rather than undefined also proves that a weapon was found, and that the preview marked
  // only its own copy.
  expect(before[1]).toBeNull();
});

test('a role that the server does not know opens nothing', async () => {
  const open = vi.spyOn(ScreenManager.inst, 'open');
  await ended(PreviewRoleWnd.open(4711n, 2));
  expect([open.mock.calls, takeErrors().length]).toEqual([[], 1]);
});
