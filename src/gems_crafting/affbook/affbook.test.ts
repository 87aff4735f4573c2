/*
 * Drives the rune screens and AffixBookMgr against a test server, from the press of a button to
 * the message that is asked and the tip that is shown. The character is set up once, with a ring
 * on each hand and a helmet. The manager is replaced before each test, so a test puts in its own
 * runes and tells the server how to answer before it opens a window. Requests are read back
 * through the spies that agreeTo sets, and tips through the shared list.
 */
import '../../testing';
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ResType } from '../../core/player/res_type';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { EquipPos } from '../../equipment/equip/positions';
import { ScreenManager } from '../../framework/screens';
import { Leader } from '../../hero/role/leader';
import { AffixBookRefineType, AffixBookSchema } from '../../messages/affbook_pb';
import { MessageID } from '../../messages/message_id_pb';
import {
  ended,
  enterGame,
  give,
  readTips,
  screenOf,
  serverHandlers,
  takeErrors,
  waitFor,
} from '../../testing';
import { cellsOf, goHome, pause, tipAfter } from '../testing';
import { load } from '.';
import { AffixBook, PreviewAffixBook } from './affix_book';
import { AffixBookMgr } from './affix_book_mgr';
import type { AffixBookCom } from './screens/affix_book_com';
import { AffixBookComposeView } from './screens/affix_book_compose_view';
import { AffixBookInfoWnd } from './screens/affix_book_info_wnd';
import { AffixBookRefineWnd } from './screens/affix_book_refine_wnd';
import { AffixBookWearMultiTarChooseWnd } from './screens/affix_book_wear_multi_tar_choose_wnd';

const [WAND, HELMET, NECKLACE, RING] = [6, 51, 60, 59];
/**
 * Lies above MIN_LIMIT_AFFIX_CONF_ID, so a rune with this ConfigId has isLimit true.
 */
const SPECIAL = 1000001;
let tips: string[];

type Init = Omit<MessageInitShape<typeof AffixBookSchema> & { $typeName?: undefined }, '$typeName'>;

/** The server gives no runes, so these are the test's own. */
const record = (more: Init = {}) =>
  create(AffixBookSchema, {
    Id: 1,
    ConfigId: 1004,
    Float: 0.25,
    MaxFloat: 0.5,
    Rare: 2,
    EqType: RING,
    ...more,
  });
const rune = (more?: Init) => new AffixBook(record(more));

/**
 * Writes straight into the map and leaves dirtySig alone, so the runes have to be in place before
 * a window that lists them is opened.
 */
function own(...runes: AffixBook[]): void {
  for (const book of runes) AffixBookMgr.inst.books.set(book.id, book);
}

/** Lets the server agree, and tells what it was asked. */
function agreeTo(id: MessageID, reply?: object): () => unknown[] {
  // Spying again on a method that is already spied gives back the same mock, so mockClear is
  // needed to keep the calls of an earlier test out of the count.
  const handler = vi.spyOn(serverHandlers, id).mockClear().mockReturnValue(reply);
  // The calls are read when the returned function is called, so one handle can be checked several
  // times while a test goes on.
  return () => handler.mock.calls.map(([, message]) => message);
}

beforeAll(async () => {
  await enterGame({
    commands: ['addres 1 5000', 'addequip 5901 1 4', 'addequip 5901 1 4', 'addequip 5101 1 3'],
  });
  await ended(load());
  await ended(EquipMgr.inst.fetchRoleEquips());
  // Sorting by id is meant to give the order of the addequip commands: the two rings first, the
  // helmet last. The positions below depend on it.
  const [first, second, helmet] = EquipMgr.inst.getRoleEquips().sort((a, b) => a.id - b.id);
  await ended(Leader.inst.changeEquip(EquipPos.LeftRing, first));
  await ended(Leader.inst.changeEquip(EquipPos.RightRing, second));
  await ended(Leader.inst.changeEquip(EquipPos.Head, helmet));
});

// A fresh manager drops the runes and the special-rune counts of the test before. The worn
// equipment stays, as it belongs to EquipMgr.
beforeEach(() => {
  tips = readTips();
  AffixBookMgr.inst = new AffixBookMgr();
});

afterEach(goHome);

// The rows follow the order of the checks in piecesFor, and each rune passes the checks before its
// own. The last one is a ring rune, so it finds willing pieces first and fails only on the count
// of special runes.
test.each([
  [{ EqType: WAND }, '符文为#cy秘法师#n专属，当前角色不可穿戴'],
  [{ EqId: 7 }, '该符文已镶嵌'],
  [{ EqType: NECKLACE }, '没有可以镶嵌的装备'],
  [{ EqType: HELMET }, '装备没有橙色以上品质或无符文槽或已有该属性'],
  [{ ConfigId: SPECIAL }, '特效符文最多镶嵌3个'],
])('a rune with %o is not worn', async (more, reason) => {
  // Three is already the limit, since the check is >=. Only the row with the special rune is
  // stopped by it, because the count is not looked at for basic runes.
  AffixBookMgr.inst.wearId2LimitCnt.set(EquipMgr.inst.curWearId, 3);
  expect(await AffixBookMgr.inst.autoWearBook(rune(more))).toEqual({ succ: false, reason });
});

// Both rings take the rune, so piecesFor returns two pieces and autoWearBook has to ask through
// outside.choosePiece.
test('of two pieces that would take a rune the player chooses one, or none', async () => {
  const asked = agreeTo(MessageID.C2S_EQUIP_WEAR_AFFIX_BOOK);
  void AffixBookInfoWnd.open(rune({ ConfigId: SPECIAL }), false);
  const info = await screenOf(AffixBookInfoWnd);
  info.m_btn_seton.click();
  // Closing the chooser without a choice yields the null that init passes as the default answer,
  // and autoWearBook turns it into a refusal.
  await ended(ScreenManager.inst.closeView(await screenOf(AffixBookWearMultiTarChooseWnd)));
  // Gives the refusal time to come through, so that the empty list of requests below means
  // something.
  await pause();
  expect([tips, asked()]).toEqual([['取消'], []]);

  info.m_btn_seton.click();
  (await screenOf(AffixBookWearMultiTarChooseWnd)).m_btn_eq2.click();
  await waitFor(() => info.disposed);
  expect(asked()).toMatchObject([{ WearPos: EquipPos.RightRing, AffixBookId: 1 }]);
});

// Locking and taking off are both sent from the info window; only taking off closes it.
test('a worn rune is locked, and taken off the piece that holds it', async () => {
  const [locked, taken] = [MessageID.C2S_LOCK_AFFIX_BOOK, MessageID.C2S_EQUIP_UNWEAR_AFFIX_BOOK].map(id =>
    agreeTo(id),
  );
  // It has to be the id of a piece that is really worn: unwearBookFromEquip looks the piece up by
  // it and sends nothing when none is found.
  const EqId = EquipMgr.inst.curWear?.getEquipByPos(EquipPos.LeftRing)?.id;
  const book = rune({ EqId });
  // The lock method finds the rune through the manager's map. Without this the server would agree,
  // but isLock would stay false and the wait below would not end.
  own(book);
  void AffixBookInfoWnd.open(book, false);
  const info = await screenOf(AffixBookInfoWnd);
  info.m_btn_protect.click();
  await waitFor(() => book.isLock && info.m_btn_unprotect.shown);
  info.m_btn_setoff.click();
  await waitFor(() => info.disposed);
  expect([...locked(), ...taken()]).toMatchObject([
    { Id: 1, Lock: true },
    { EqId, WearPos: EquipPos.LeftRing, AffixBookId: 1 },
  ]);
});

test('a promised rune is only shown', async () => {
  void AffixBookInfoWnd.open(new PreviewAffixBook(1004, 3));
  const info = await screenOf(AffixBookInfoWnd);
  expect([info.m_name.text, info.m_etype.title, info.m_btn_seton.shown]).toEqual(['生机', '随机', false]);
  expect(info.m_detail.text).toMatch(/符文效果.*\n.*生命\+400 - 600/);
});

// The view opens with the rune as its one material, hence 20%. The list comes from the manager,
// which is empty, so the hint shows and the automatic fill finds too few. Composing looks the id
// up in the manager and finds nothing.
test('a rune that the player does not own reaches the compose view, and is not composed', async () => {
  void AffixBookInfoWnd.open(rune({ Rare: 3 }), false);
  (await screenOf(AffixBookInfoWnd)).m_btn_compose.click();
  const view = await screenOf(AffixBookComposeView);
  expect([view.ctr_rare.selectedIndex, view.m_txt.text, view.m_hint.visible]).toEqual([
    3,
    '成功率：20%',
    true,
  ]);
  expect(await tipAfter(tips, view.m_btn_auto)).toBe('可添加的符文不足5个');
  expect(await tipAfter(tips, view.m_btn_compose)).toBe('数据错误');
});

test('five free runes of one rarity are composed, one of them kept safe for keys', async () => {
  const asked = agreeTo(MessageID.C2S_UPGRADE_AFFIX_BOOK, {});
  own(
    ...[1, 2, 3, 4, 5].map(Id => rune({ Id })),
    rune({ Id: 6, Rare: 3 }),
    rune({ Id: 7, ConfigId: SPECIAL }),
  );
  // None of these three is listed: one has the highest rarity, one is locked and one is set into a
  // piece. That leaves seven cells.
  own(rune({ Id: 8, Rare: 5 }), rune({ Id: 9, IsLock: true }), rune({ Id: 10, EqId: 3 }));
  void ScreenManager.inst.open(AffixBookComposeView);
  const view = await screenOf(AffixBookComposeView);
  const cells = cellsOf<AffixBookCom>(view.m_list_rune);
  expect([cells.length, await tipAfter(tips, view.m_btn_compose)]).toEqual([7, '请放入符文进行合成']);
  // The list is sorted by rarity, then position, then ConfigId: runes 1 to 5, then the special 7,
  // then 6 with rarity 3. The first and the last cell therefore differ in rarity.
  cells[0].click();
  cells[6].click();
  expect(await tipAfter(tips, view.m_btn_compose)).toBe('同品质的符文才能合成');

  // The special rune is left out, so runes 1 to 5 fill the slots. Taking the fifth away leaves
  // four, 4 * 20 = 80%, and drops the lock on the second, since only a full set can have one.
  view.m_btn_auto.click();
  view.m_lock2.click();
  view.m_rune5.click();
  expect([view.ctr_lock.selectedIndex, view.m_lock2.visible, view.m_txt.text]).toEqual([
    0,
    false,
    '成功率：80%',
  ]);
  // Filled again, the lock moves from the second rune to the third, so the request names 3 alone.
  view.m_btn_auto.click();
  view.m_lock2.click();
  view.m_lock3.click();
  expect(await tipAfter(tips, view.m_btn_compose)).toMatch(/数量不足$/);
  await give(`addres ${ResType.T_AFF_LOCK_KEY} 2`);
  // The reply holds no rewards, which counts as bad luck and not as failure: the runes are spent
  // and the slots emptied, so the chance text is blank.
  expect(await tipAfter(tips, view.m_btn_compose)).toBe('运气差了点...');
  expect([asked(), view.m_txt.text]).toMatchObject([[{ AffixBookIds: [1, 2, 3, 4, 5], LockBookId: 3 }], '']);
});

// The values grow with Float: the maximum of 0.5 shows as 200, and the offered 0.4 as 160.
test('the refine window shows the waiting result of the chosen kind; a worn rune keeps its type', async () => {
  const book = rune({ Rare: 4, EqId: 3 });
  void ScreenManager.inst.open(AffixBookRefineWnd, book);
  const wnd = await screenOf(AffixBookRefineWnd);
  expect([wnd.ctr_status.selectedIndex, wnd.m_max.text]).toEqual([0, '数值重铸最大值200']);
  // The server has not been told to agree here, so the request fails and leaves one error, which
  // takeErrors collects.
  expect([await tipAfter(tips, wnd.m_btn_refine), takeErrors().length]).toEqual(['重铸失败', 1]);

  // A LastFloat above 0 creates refineAffix1, and update raises refreshSig, by which the open
  // window draws itself anew.
  book.update(record({ Rare: 4, EqId: 3, LastFloat: 0.4 }));
  expect([wnd.ctr_status.selectedIndex, wnd.m_detail_new.text]).toEqual([
    1,
    expect.stringContaining('生命+160'),
  ]);
  // The other kind shows refineAffix2, which is null as the record has no LastConfId, so the
  // status goes back to 0.
  wnd.ctr_rtype.selectedIndex = 1;
  expect([wnd.ctr_status.selectedIndex, await tipAfter(tips, wnd.m_btn_refine)]).toEqual([
    0,
    '符文已穿戴，无法重铸类型',
  ]);
});

test.each([
  ['m_btn_refine', MessageID.C2S_REFINE_AFFIX_BOOK],
  ['m_btn_confirm', MessageID.C2S_SUB_REFINE_AFFIX_BOOK],
  ['m_btn_cancel', MessageID.C2S_DEL_REFINE_AFFIX_BOOK],
] as const)('%s of the refine window asks for the chosen kind', async (button, id) => {
  const asked = agreeTo(id);
  // Both LastConfId and LastEqType have to be above 0, or there is no refineAffix2 to show.
  void ScreenManager.inst.open(AffixBookRefineWnd, rune({ Rare: 4, LastConfId: 1005, LastEqType: HELMET }));
  const wnd = await screenOf(AffixBookRefineWnd);
  wnd.ctr_rtype.selectedIndex = 1;
  expect([wnd.m_name_new.shown, wnd.m_name_new.text]).toEqual([true, '壁垒']);
  wnd[button].click();
  await waitFor(() => asked().length > 0);
  // A tip would come only after the reply, so the test waits a little longer before it expects
  // none.
  await pause();
  expect([asked(), tips]).toMatchObject([[{ Id: 1, Type: AffixBookRefineType.Type }], []]);
});
