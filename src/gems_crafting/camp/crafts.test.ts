/*
 * Plays the camp's crafting screens in a game that is entered once for all tests: forge, artisan
 * level, hardening, upgrades, re-rolls, refining, shop and refit. The tests press the pages' own
 * buttons and judge by tips, controller pages and amounts owned. Because the player is shared,
 * stages, levels and pieces carry over, so the order of the tests matters: the forge test needs an
 * artisan below level 2, and the test after it raises him. Tests that change a piece make a new
 * one first.
 */
import '../../testing';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Data } from '../../core/config/data';
import { rpcCall } from '../../core/network/rpc';
import { ResType } from '../../core/player/res_type';
import type { Equip, EquipRecord } from '../../equipment/equip/equip';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { EquipPos } from '../../equipment/equip/positions';
import { EquipChooseWnd } from '../../equipment/equip/windows/equip_choose_wnd';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import type { KitObject } from '../../kit/objects/object';
import { factory } from '../../kit/packages/factory';
import { MessageID } from '../../messages/message_id_pb';
import { ConfirmResWnd } from '../../screens/common/confirm_res_wnd';
import {
  ended,
  enterGame,
  give,
  owned,
  readTips,
  refuseNext,
  screenOf,
  takeErrors,
  waitFor,
} from '../../testing';
import { amountsIn, cellsOf, goHome, pause, putRewardsAway, tipAfter } from '../testing';
import { load } from '.';
import { ArtisanView } from './artisan/artisan_view';
import type { ForgeItemCom } from './artisan/forge_item_com';
import { ForgeLevelUpWnd } from './artisan/forge_level_up_wnd';
import { RefitCom } from './artisan/refit_com';
import { RefitSplitWnd } from './artisan/refit_split_wnd';
import { EnchanterView } from './enchanter/enchanter_view';
import type { LevelupAffixItemCom } from './enchanter/levelup_affix_item_com';
import type { RefineAffixCom } from './enchanter/refine_affix_com';
import { refinePoolOf } from './enchanter/refine_pool';
import { RefinePoolWnd } from './enchanter/refine_pool_wnd';

const { T_GOLD: GOLD, T_JADE: JADE } = ResType;
let tips: string[];

beforeAll(async () => {
  // The single piece added here is the one that the chooser test counts. The 15 has to stay below
  // the 40 that the hardening test reads on the locked tab.
  await enterGame({ commands: ['pass 15', 'addres 1 500000', 'additem CL0002 500', 'addequip 5101 1 1'] });
  await ended(load());
});

beforeEach(() => {
  tips = readTips();
});

afterEach(goHome);

/**
 * Takes the piece with the highest id for the newest: the sort descends, so ids 7, 9 and 8 give 9.
 */
async function newPiece(rare: number): Promise<Equip> {
  await give(`addequip 10701 1 ${rare}`);
  return EquipMgr.inst.getRoleEquips().sort((a, b) => b.id - a.id)[0];
}

/**
 * Answers the chooser in the player's place. The mocked answer serves one call only, so the button
 * has to open the chooser now, or the piece would go to a later call. The pause lets the page take
 * the piece in.
 */
async function choose(button: KitObject, piece: Equip): Promise<void> {
  vi.spyOn(EquipChooseWnd, 'open').mockResolvedValueOnce(piece);
  button.click();
  await pause(1);
}

function visitArtisan(page = ArtisanView.FORGE): Promise<ArtisanView> {
  void ScreenManager.inst.open(ArtisanView, page);
  return screenOf(ArtisanView);
}

/**
 * With null the page opens without a piece, and the test puts one there through choose.
 */
function visitEnchanter(piece: Equip | null, page: number): Promise<EnchanterView> {
  void ScreenManager.inst.open(EnchanterView, piece, page);
  return screenOf(EnchanterView);
}

/**
 * Pairs of id and roll in the order of the affixes. They are new arrays, so a snapshot taken
 * before a re-roll can be compared with the piece afterwards.
 */
const rolls = (piece: Equip) => piece.affixs.map(({ confId, float }) => [confId, float]);

test('the chooser brings the pieces of earlier days', async () => {
  void EquipChooseWnd.open();
  const window = await screenOf(EquipChooseWnd);
  expect(window.m_list_equip.itemCount).toBe(1);
});

test('the forge says what is missing, then makes one piece for the price that it shows', async () => {
  const page = (await visitArtisan()).m_forge;
  const cells = cellsOf<ForgeItemCom>(page.m_list_forge);
  expect(await tipAfter(tips, page.m_btn_forge)).toBe('请先选择要打造的装备');
  // The refusals come one by one: nothing chosen, then an artisan level that is too low, then
  // missing materials. Cell 6 needs level 2, and cell 0 gets past that check.
  cells[6].click();
  expect(await tipAfter(tips, page.m_btn_forge)).toBe('需要工匠等级2');
  cells[0].click();
  expect(await tipAfter(tips, page.m_btn_forge)).toMatch(/数量不足$/);

  await give('additem CL0001 100');
  const [gold, pieces] = [owned(GOLD), EquipMgr.inst.curRoleEquipCnt];
  page.m_btn_forge.click();
  // The second press comes before the first has been waited for. One price paid and one piece more
  // show that it forged nothing.
  page.m_btn_forge.click();
  await putRewardsAway();
  expect(gold - owned(GOLD)).toBe(amountsIn(page.m_list_cost)[GOLD]);
  expect(EquipMgr.inst.curRoleEquipCnt).toBe(pieces + 1);
});

test('the artisan rises once the hero is far enough, which frees his list at once', async () => {
  const page = (await visitArtisan()).m_forge;
  page.m_btn_level.click();
  const wnd = await screenOf(ForgeLevelUpWnd);
  expect(await tipAfter(tips, wnd.m_acceptBtn)).toBe('角色等级不足！');
  await give('addres 100 50000', 'additem CL0011 5');
  // The window stays open after the refusal, so the same button is pressed again once the gifts
  // have arrived.
  expect(await tipAfter(tips, wnd.m_acceptBtn)).toBe('升级成功！当前工匠等级2');
  // Read from the page that was opened before the rise, without visiting it again. It is the cell
  // that the forge test found locked.
  const unlocked = cellsOf<ForgeItemCom>(page.m_list_forge)[6].ctr_unlock.selectedIndex;
  expect([page.m_btn_level.title, unlocked]).toEqual(['工匠等级2', 1]);
});

test('hardening opens with its stage, shows its result, and lets go of a piece that can go no higher', async () => {
  const view = await visitArtisan(ArtisanView.HARDEN);
  expect([view.m_chk2.title, view.m_chk2.touchable]).toEqual(['40关解锁', false]);
  // The view is already open, so its tab has to change from the unlock note to its name by itself.
  await give('pass 60');
  expect([view.m_chk2.title, view.m_chk2.touchable]).toEqual(['淬火', true]);

  const page = view.m_harden;
  const piece = await newPiece(2);
  await ended(Leader.inst.changeEquip(EquipPos.MainHand, piece));
  await choose(page.m_btn_select, piece);
  // The refused request must leave the page on its input state and report exactly one error, which
  // is taken here.
  refuseNext(MessageID.C2S_HARDEN_EQUIP, 5);
  expect(await tipAfter(tips, page.m_btn_confirm)).toBe('淬火失败');
  expect([page.ctr_status.selectedIndex, takeErrors().length]).toEqual([0, 1]);
  // Each row holds the rare after one more hardening and the page of ctr_equip after going back.
  // The piece starts at 2: at 3 it stays for another round, and at 4 it is let go.
  for (const [rare, staysOnPage] of [
    [3, 1],
    [4, 0],
  ]) {
    // Read before the press, since the price to compare is the one shown at that moment.
    const [gold, price] = [owned(GOLD), amountsIn(page.m_list_cost)[GOLD]];
    page.m_btn_confirm.click();
    await waitFor(() => page.ctr_status.selectedIndex === 1);
    page.m_btn_back.click();
    expect([piece.rare, gold - owned(GOLD), page.ctr_equip.selectedIndex]).toEqual([
      rare,
      price,
      staysOnPage,
    ]);
  }
  // A piece at 4 can still be chosen, but then the button is disabled.
  await choose(page.m_btn_select, piece);
  expect(page.m_btn_confirm.enabled).toBe(false);
});

test('an upgrade flashes in the affixes, and a reset takes it back for jade, with its costs', async () => {
  const piece = await newPiece(3);
  // Read before the upgrade, so that a difference of 0 after the reset means that all the gold
  // spent has come back.
  const gold = owned(GOLD);
  const page = (await visitEnchanter(piece, EnchanterView.LEVELUP)).m_levelup;
  const [line] = cellsOf<LevelupAffixItemCom>(page.m_list_affixs);
  expect([line.m_time.text, line.tra_upgrade.playing]).toEqual(['', false]);
  expect(await tipAfter(tips, page.m_btn_confirm)).toBe('强化成功！当前+1');
  expect([line.m_time.text, line.tra_upgrade.playing, page.m_times.text]).toEqual([
    '+2%',
    true,
    '已强化1/10次',
  ]);

  await give('addres 2 100');
  // Read after the gift, so the difference of 100 is the price of the reset alone.
  const jade = owned(JADE);
  page.m_btn_reset.click();
  expect(await tipAfter(tips, (await screenOf(ConfirmResWnd)).m_acceptBtn)).toBe('已重置');
  expect([piece.upgradeCnt, jade - owned(JADE), gold - owned(GOLD), line.m_time.text]).toEqual([
    0,
    100,
    0,
    '',
  ]);
  // The count is back at 0, so a second reset has nothing to undo and is refused with a tip.
  expect(await tipAfter(tips, page.m_btn_reset)).toBe('该装备还没有强化过！');
});

test('a re-roll is dropped, or waits through a closed screen and a refusal until it is kept', async () => {
  const piece = await newPiece(3);
  const first = rolls(piece);
  let page = (await visitEnchanter(null, EnchanterView.ENCHANT)).m_enchant;
  await choose(page.m_btn_select, piece);
  page.m_btn_confirm.click();
  await waitFor(() => page.ctr_result.selectedIndex === 1);
  page.m_btn_cancel.click();
  await waitFor(() => page.ctr_result.selectedIndex === 0);
  // Dropping the roll leaves the affixes as they were, though the roll still counts, as the total
  // at the end shows.
  expect(rolls(piece)).toEqual(first);

  page.m_btn_confirm.click();
  await waitFor(() => page.ctr_result.selectedIndex === 1);
  // The piece is upgraded while the roll waits. The offered text is read only after that, so it is
  // the text that the kept piece has to show.
  await ended(EquipMgr.inst.upgradeEquip(piece));
  const offered = page.m_new_equip.m_detail.title;
  await goHome();
  // The first page went with its screen, so the variable has to take the new one. The waiting roll
  // must appear there once the piece is chosen.
  page = (await visitEnchanter(null, EnchanterView.ENCHANT)).m_enchant;
  await choose(page.m_btn_select, piece);
  refuseNext(MessageID.C2S_SAVE_OR_DROP_MAGIC, 5);
  expect([await tipAfter(tips, page.m_btn_save), takeErrors().length]).toEqual(['操作失败', 1]);
  // The refusal has not used up the offer, so the same button can save it now.
  page.m_btn_save.click();
  await waitFor(() => page.ctr_result.selectedIndex === 0);
  expect(rolls(piece)).not.toEqual(first);
  // The count is 2: one roll was dropped and one kept, and neither the upgrade nor the refused
  // save adds to it.
  expect([page.m_equip.m_detail.title, piece.magicCnt]).toEqual([offered, 2]);
});

/** Ends when the roll waits for the player's choice. */
async function reRollNewPiece() {
  const piece = await newPiece(3);
  const page = (await visitEnchanter(null, EnchanterView.ENCHANT)).m_enchant;
  await choose(page.m_btn_select, piece);
  page.m_btn_confirm.click();
  await waitFor(() => page.ctr_result.selectedIndex === 1);
  return { piece, page };
}

test('a re-roll is not offered any more when the server has made a later one', async () => {
  const { piece, page } = await reRollNewPiece();
  // The client gets no answer to this one, only the record of the piece.
  const { reply } = await ended(rpcCall(MessageID.C2S_MAGIC_EQUIP, { EqId: piece.id }));
  EquipMgr.inst.updateEquip(reply?.CurEqData as EquipRecord);
  // Two rolls of ten are used, one by the page and one by the direct call, which leaves 8. Page 0
  // means that the earlier offer is gone.
  expect([page.ctr_result.selectedIndex, page.m_time.text]).toEqual([0, '可幻变：8/10']);
});

test('a re-roll that the server no longer holds can still be dropped', async () => {
  const { piece, page } = await reRollNewPiece();
  // Settles the roll on the server without telling the page, which goes on showing the offer. The
  // cancel is then refused, yet the page must return to 0, or the player could not leave the
  // offer.
  await ended(rpcCall(MessageID.C2S_SAVE_OR_DROP_MAGIC, { EqId: piece.id, Save: true }));
  expect([await tipAfter(tips, page.m_btn_cancel), takeErrors().length]).toEqual(['操作失败', 1]);
  expect(page.ctr_result.selectedIndex).toBe(0);
});

test('hardening asks before it voids a re-roll', async () => {
  const { piece } = await reRollNewPiece();
  const { m_harden } = await visitArtisan(ArtisanView.HARDEN);
  await choose(m_harden.m_btn_select, piece);
  const ask = vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValueOnce(false);
  m_harden.m_btn_confirm.click();
  // After a no there is no change to wait for, so a pause gives a wrong hardening time to show.
  // The rare must still be 3.
  await pause();
  expect([ask.mock.calls.length, piece.rare]).toEqual([1, 3]);
  ask.mockResolvedValueOnce(true);
  m_harden.m_btn_confirm.click();
  await waitFor(() => piece.rare === 4);
});

test('refining offers from the pool that it shows, and the offer waits through a closed screen', async () => {
  const piece = await newPiece(3);
  let page = (await visitEnchanter(piece, EnchanterView.REFINE)).m_refine;
  expect(await tipAfter(tips, page.m_btn_refine)).toBe('你还没有选择要重铸的属性！');
  const [row] = cellsOf<RefineAffixCom>(page.m_list_affixs);
  const [affix, ...others] = piece.affixs;
  const pool = refinePoolOf(affix, piece, Leader.inst.career);
  // The affix's own id heads the pool. No entry may share a group with one of the piece's other
  // affixes.
  expect(pool[0]).toBe(affix.confId);
  expect(
    pool.filter(id => others.some(({ group }) => group === Data.equip_random_affix.get(id)?.group)),
  ).toEqual([]);
  row.m_btn_faq.click();
  expect((await screenOf(RefinePoolWnd)).m_list.itemCount).toBe(pool.length);
  await ended(ScreenManager.inst.close(RefinePoolWnd.URL));

  row.click();
  page.m_btn_refine.click();
  await waitFor(() => page.ctr_status.selectedIndex === 1);
  await goHome();
  page = (await visitEnchanter(piece, EnchanterView.REFINE)).m_refine;
  expect(await tipAfter(tips, page.m_btn_confirm)).toBe('请选择一条新属性');
  const choice = cellsOf<RefineAffixCom>(page.m_new_affixs)[1];
  // Copied before the confirm, because the cell may show something else afterwards.
  const [id, roll] = [choice.affix?.confId, choice.affix?.float];
  choice.click();
  page.m_btn_confirm.click();
  await waitFor(() => page.ctr_status.selectedIndex === 0);
  // The choice takes over position 0, the place of the affix that was refined.
  expect([pool.includes(id ?? 0), rolls(piece)[0], page.m_list_affixs.itemCount]).toEqual([
    true,
    [id, roll],
    0,
  ]);

  // A worn piece counts for more as soon as it is refined, whatever the player takes.
  await ended(Leader.inst.changeEquip(EquipPos.MainHand, piece));
  // No row is clicked this time: the list is empty after the first refining, and the button works
  // without a choice.
  page.m_btn_refine.click();
  await waitFor(() => page.ctr_status.selectedIndex === 1);
});

test('a piece that is stored while it lies on a page leaves the page', async () => {
  const piece = await newPiece(3);
  const page = (await visitEnchanter(piece, EnchanterView.REFINE)).m_refine;
  // Stored through the manager and not through the page, which has to notice the change and empty
  // itself.
  await ended(EquipMgr.inst.depositEquip(piece));
  expect(page.ctr_equip.selectedIndex).toBe(0);
});

test("the enchanter's shop is filled once", async () => {
  const view = await visitEnchanter(null, EnchanterView.SHOP);
  // Calls init once more on the open shop. A list filled twice would hold more children than there
  // are offers.
  await ended(view.m_shop.init());
  const offers = Data.shop_goods.keys.filter(id => Data.shop_goods.get(id)?.group === 1);
  // The first check keeps the comparison from passing with no offers at all.
  expect([offers.length > 0, view.m_shop.m_list.children.length]).toEqual([true, offers.length]);
});

test('the refit page splits no locked piece, and keeps its piece until one is split', async () => {
  const piece = await newPiece(3);
  // Made directly by the factory and not as part of a screen, so the test disposes of it at the
  // end.
  const page = factory.create(RefitCom.URL, RefitCom) as RefitCom;
  // The split is mocked to succeed, so the piece itself remains and only the page's reaction is
  // tested.
  const split = vi.spyOn(EquipMgr.inst, 'splitEquipToBook').mockResolvedValue(true);
  page.bindEquip(piece);
  await ended(EquipMgr.inst.lockEquip(piece, true));
  page.m_btn_del.click();
  const refused = await screenOf(RefitSplitWnd);
  expect(await tipAfter(tips, refused.m_acceptBtn)).toBe('该装备已被锁定');
  refused.m_cancelBtn.click();
  await pause();
  expect(page.ctr_equip.selectedIndex).toBe(1);

  await ended(EquipMgr.inst.lockEquip(piece, false));
  page.m_btn_del.click();
  (await screenOf(RefitSplitWnd)).m_acceptBtn.click();
  await waitFor(() => page.ctr_equip.selectedIndex === 0);
  // A single call shows that the attempt on the locked piece never reached the manager.
  expect(split).toHaveBeenCalledOnce();
  page.dispose();
});
