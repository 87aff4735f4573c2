// One hunter's way through his equipment, on the role page and against the server. Each test goes on from the last.
import '../../../testing';
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { RIFT_REFUSAL } from '../../../battle/rift_ban';
import { beginLocalCombat } from '../../../battle/testing';
import { rpcCall } from '../../../core/network/rpc';
import { runFrames } from '../../../engine/testing';
import { Tab } from '../../../features/home/home_pages';
import { HomeView } from '../../../features/home/home_view';
import { ScreenManager } from '../../../framework/screens';
import { testClock } from '../../../framework/testing';
import { TipToaster } from '../../../framework/tips';
import { CampMgr } from '../../../gems_crafting/camp/camp_mgr';
import { Leader } from '../../../hero/role/leader';
import type { KitObject } from '../../../kit/objects/object';
import { CombatType } from '../../../messages/battle_pb';
import { EquipPosInfoSchema } from '../../../messages/equip_pb';
import { MessageID } from '../../../messages/message_id_pb';
import { TargetGoods_GoodsType } from '../../../messages/shop_pb';
import { FuncResConfirmWnd } from '../../../screens/common/func_res_confirm_wnd';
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
import type { EquipInfoCom } from '../../equip/cards/equip_info_com';
import { Arrow } from '../../equip/cells/arrow';
import type { EquipItemCom } from '../../equip/cells/equip_item_com';
import type { Equip } from '../../equip/equip';
import { EquipMgr } from '../../equip/equip_mgr';
import { EquipWear } from '../../equip/equip_wear';
import { EquipPos } from '../../equip/positions';
import { EquipChooseWnd } from '../../equip/windows/equip_choose_wnd';
import { EquipCmpWnd } from '../../equip/windows/equip_cmp_wnd';
import { EquipInfoWnd } from '../../equip/windows/equip_info_wnd';
import { EquipSoldWnd } from '../../equip/windows/equip_sold_wnd';
import type { BagCom } from './bag_com';

const [KNIFE, BOW, SHIELD, HELMET, RING, STAFF] = [701, 10701, 1201, 5101, 5901, 10401];
/**
 * The first three are pieces like those above; SET_BONUS is looked for among the hero's skills.
 */
const [SET_HELMET, SET_CHEST, SET_BOOTS, SET_BONUS] = [5105, 5305, 5605, 71020];
const PASS = 2;
/** The tavern's task that counts dismantled pieces. */
const DISMANTLING = 2;

/**
 * The page and the manager live through the whole run, and so does the bag behind them. Later
 * totals such as 2/100 count on the pieces that earlier tests leave there, so adding, dropping or
 * moving a test can change them.
 */
let page: BagCom;
let manager: EquipMgr;
let tips: string[];

beforeAll(async () => {
  await enterGame({ commands: ['pass 60', 'addres 100 50000', 'addres 1 1000000', 'additem CL0002 500'] });
  manager = EquipMgr.inst;
  page = (await ended((await screenOf(HomeView)).turnTo(Tab.Role))) as BagCom;
});

// The array goes on filling while a test runs, which is why tipAfter empties it in place instead
// of taking another.
beforeEach(() => {
  tips = readTips();
});

// The role page belongs to the home view, so it stays open for the next test.
afterEach(() => ended(ScreenManager.inst.closeAllExcept(HomeView.URL)));

const hint = (type: HintType) => HintMgr.inst.getHint(type);
const wornAt = (pos: EquipPos) => manager.pos2Equip.getValue(pos);
/**
 * Compares the piece itself, not its id or kind. Without a cell it gives undefined, so it serves
 * to wait for a piece to appear as well as to vanish.
 */
const cellOf = (piece: Equip) =>
  (page.m_list_equip.children as EquipItemCom[]).find(cell => cell.piece === piece);

/**
 * The new piece is known by not having been in the bag before, so nothing else may arrive
 * meanwhile. The command wants the level before the rarity, the reverse of the order here:
 * drop(HELMET, 4, 900) sends "addequip 5101 900 4".
 */
async function drop(config: number, rare = 1, level = 5): Promise<Equip> {
  const before = manager.getRoleEquips();
  await give(`addequip ${config} ${level} ${rare}`);
  const piece = await waitFor(() => manager.getRoleEquips().find(eq => !before.includes(eq)));
  await waitFor(() => cellOf(piece));
  return piece;
}

/** The card that a tap opens; of two, the one of the loose piece. */
async function cardOf(target: KitObject | undefined): Promise<EquipInfoCom> {
  // A card left open would otherwise be found at once and taken for the one that the tap opens.
  await ended(ScreenManager.inst.closeAllExcept(HomeView.URL));
  target?.click();
  // Which of the two windows opens depends on the piece, so the first one found is taken.
  const opened = () => [EquipCmpWnd, EquipInfoWnd].find(({ URL }) => ScreenManager.inst.getView(URL));
  const window = await screenOf<EquipCmpWnd | EquipInfoWnd>(await waitFor(opened));
  return window.children.at(-1) as EquipInfoCom;
}

async function wear(piece: Equip): Promise<void> {
  const card = await cardOf(cellOf(piece));
  card.m_btn_seton.click();
  // Being worn and the closing of the card are separate results, and a test that went on after
  // just one of them could meet the old card.
  await waitFor(() => piece.isWorn && !card.parent);
}

async function tipAfter(button: KitObject): Promise<string | undefined> {
  // At 60 frames a second this is three frames. The tips are emptied after them, so that a late
  // one from the step before is not taken for the answer to this click.
  await runFrames(testClock, 0.05);
  tips.length = 0;
  button.click();
  return waitFor(() => tips.find(tip => !tip.includes(' code ')));
}

test('a better bow makes a red dot, is compared and worn, and the hero is worked out once', async () => {
  const [old, value] = [wornAt(EquipPos.MainHand), Leader.inst.combatVal];
  const bow = await drop(BOW, 4);
  expect([cellOf(bow)?.ctr_hint.selectedIndex, hint(HintType.HtEqUpHint)]).toEqual([Arrow.Better, 1]);
  expect((await cardOf(cellOf(bow))).ctr_hint.selectedIndex).toBe(Arrow.Better);
  // The spy still calls the real method. Set after the drop and the comparison, it counts just
  // what the wearing causes.
  const recalculate = vi.spyOn(Leader.inst, 'recalculate');
  await wear(bow);
  // The knife that was worn is now the one piece in the bag, and since nothing there is better
  // than the bow, the red dot goes out.
  expect([manager.getRoleEquips(), bow.isNew, hint(HintType.HtEqUpHint)]).toEqual([[old], false, 0]);
  expect([recalculate.mock.calls.length, page.m_offhand.ctr_twohand.selectedIndex]).toEqual([1, 1]);
  expect(Leader.inst.combatVal).toBeGreaterThan(value);
  await waitFor(() => page.m_prop.m_score.text === String(Leader.inst.combatVal));
});

test('a shield drives the bow out, a bow both knife and shield; rings take one finger each', async () => {
  // The bow of the test before is still worn, so the shield has to drive it out first. The second
  // ring must find the free finger instead of replacing the first.
  for (const config of [SHIELD, KNIFE, RING, RING]) await wear(await drop(config));
  // 1 and 2 are the main hand and the off hand, 11 and 12 the two rings.
  const worn = () => [1, 2, 11, 12].map(pos => wornAt(pos)?.confId);
  expect([worn(), page.m_offhand.ctr_twohand.selectedIndex]).toEqual([[KNIFE, SHIELD, RING, RING], 0]);
  expect(wornAt(EquipPos.OffHand)?.baseDesc).toContain('格挡几率：25.0%');
  const bow = await drop(BOW);
  const arrows = [cellOf(bow), await cardOf(cellOf(bow))].map(shown => shown?.ctr_hint.selectedIndex);
  expect(arrows).toEqual([Arrow.Worse, Arrow.Worse]);
  await wear(bow);
  // The bow lies in the main hand, and the off hand is empty although nothing was put there.
  expect(worn()).toEqual([BOW, undefined, RING, RING]);
});

test('a piece of whose dismantling only a push tells leaves the bag, and counts in the tavern', async () => {
  const piece = await drop(HELMET);
  const count = manager.curRoleEquipCnt;
  // Sent past the manager's own sellEquip, so that no code of the manager waits for this reply.
  await ended(rpcCall(MessageID.C2S_SELL_EQUIP, { EqIds: [piece.id] }));
  await waitFor(() => !cellOf(piece));
  // `count` was taken with the piece in the bag, hence one less. It is the first piece dismantled
  // in this run, so the task stands at exactly 1.
  expect([manager.curRoleEquipCnt, CampMgr.inst.taskMgr.getTask(DISMANTLING)?.cnt]).toEqual([count - 1, 1]);
});

test('two pieces of a set give its bonus, in their own wear set only', async () => {
  for (const config of [SET_HELMET, SET_CHEST]) await wear(await drop(config, 5));
  // Both tips are still there because wear, unlike tipAfter, does not empty the list. This check
  // therefore has to come before the first tipAfter.
  expect(tips.filter(tip => tip.startsWith('已'))).toEqual([
    '已收集猎手头盔，敏捷+1，体能+1',
    '已收集猎手胸甲，敏捷+1，体能+1',
  ]);
  // The bonus, the filled head cell and the chosen button of the second wear set are read
  // together, so a switch that changes just some of them is noticed.
  const state = () => [
    Leader.inst.playerChar.skills.has(SET_BONUS),
    page.m_head.ctr_equiped.selectedIndex,
    page.m_btn_wear2.selected,
  ];
  expect(state()).toEqual([true, 1, false]);
  expect(await tipAfter(page.m_btn_wear2)).toBe('已切换至装备方案2');
  expect(state()).toEqual([false, 0, true]);
  await tipAfter(page.m_btn_wear1);
  expect(state()).toEqual([true, 1, false]);
});

test('neither a record of the other wear set nor a preview touches what the hero wears', () => {
  const helmet = wornAt(EquipPos.Head);
  // The record has no piece, so it would empty the head if it were applied to the first wear set,
  // which is the current one.
  manager.updatePosEquip(create(EquipPosInfoSchema, { WearSet: 2, Pos: EquipPos.Head }));
  const Eq = { Id: manager.Head, ConfigId: SET_HELMET, Level: 1, Rare: 5 };
  // The preview gets the id of the helmet that is worn, but with level 1. It has to build a piece
  // of its own, or the real helmet would take on the values of the preview.
  expect(new EquipWear(0).updatePosEquip({ Pos: EquipPos.Head, Eq })).not.toBe(helmet);
  expect(manager.Head).toBe(helmet?.id);
});

// Each row is the button, the request to be refused, the error code and the expected tip. Refused
// with 20006 the wearing names the reason, with 1 it gives the general tip.
test.each([
  ['m_btn_seton', MessageID.C2S_CHANGE_EQUIP, 20006, '包裹空间不足'],
  ['m_btn_seton', MessageID.C2S_CHANGE_EQUIP, 1, '装备失败'],
  ['m_btn_sell', MessageID.C2S_SELL_EQUIP, 1, '分解失败'],
  ['m_chk_lock', MessageID.C2S_LOCK_EQUIP, 1, '操作失败'],
  ['m_btn_depot', MessageID.C2S_PUT_EQ_TO_POOL, 10002, '仓库已经满了'],
] as const)('a refusal of %s changes nothing but the tip', async (button, id, code, tip) => {
  const piece = await drop(HELMET);
  const card = await cardOf(cellOf(piece));
  // Has to be set before the click that sends the request.
  refuseNext(id, code);
  expect(await tipAfter(card[button])).toBe(tip);
  // The card stays open, the piece stays in the bag, and the lock shows as open, also in the row
  // where the player has just clicked it.
  expect([card.shown, manager.isInRoleBag(piece), card.m_chk_lock.selected]).toEqual([true, true, false]);
  takeErrors();
});

test('a dismantled piece that a list of rewards still shows cannot be used, and its card closes', async () => {
  const piece = await drop(HELMET);
  await ended(manager.sellEquip([piece]));
  // Each answer closes the card, so every button needs a card opened anew. The window is opened
  // directly because the piece no longer has a cell to tap.
  for (const button of ['m_btn_seton', 'm_btn_sell', 'm_chk_lock', 'm_btn_depot'] as const) {
    await ended(EquipInfoWnd.open(null, piece));
    const card = (await screenOf(EquipInfoWnd)).children.at(-1) as EquipInfoCom;
    expect(await tipAfter(card[button])).toBe('该装备已不存在');
    await waitFor(() => !card.parent);
  }
});

// The arrow is judged apart from the level: the helmet of level 900 is refused and still shown as
// better.
test.each([
  [STAFF, 5, '职业不符合', Arrow.Worse],
  [HELMET, 900, '等级不足', Arrow.Better],
])('piece %i of level %i cannot be worn', async (config, level, tip, arrow) => {
  const card = await cardOf(cellOf(await drop(config, 4, level)));
  expect([await tipAfter(card.m_btn_seton), card.ctr_hint.selectedIndex]).toEqual([tip, arrow]);
});

test('a better piece counts for the red dot only in the bag and unlocked', async () => {
  // Taken before the ring drops, so that pieces which count already cancel out below.
  const count = hint(HintType.HtEqUpHint);
  const ring = await drop(RING, 4);
  const counts = [];
  // The steps are functions, so each one starts after the one before has ended and its count was
  // read.
  for (const step of [
    () => manager.depositEquip(ring),
    () => manager.withdrawEquip(ring),
    () => manager.lockEquip(ring, true),
    () => manager.lockEquip(ring, false),
    () => manager.sellEquip([ring]),
  ]) {
    await ended<unknown>(step());
    counts.push(hint(HintType.HtEqUpHint) - count);
  }
  // The depot takes the ring out of the count, the return brings it back, the lock takes it out
  // again, opening the lock brings it back, and dismantling ends it.
  expect(counts).toEqual([0, 1, 0, 1, 0]);
});

test('refining and re-rolling change the piece only as the player chooses', async () => {
  const piece = await drop(HELMET, 3);
  await ended(manager.refineEquip(piece, piece.affixs[1]));
  // The server's offers lie beside the piece until one is saved. The second, at index 1, is
  // remembered here because saving empties the list.
  const choice = piece.lastRefineAffixs[1].confId;
  await ended(manager.saveRefineAffix(piece, piece.affixs[1], 1));
  expect([piece.affixs[1].confId, piece.refineCnt, piece.lastRefineAffixs]).toEqual([choice, 1, []]);
  await give('addres 2 5000');
  const candidate = await ended(manager.magicEquip(piece));
  // The attempt is counted at once, but the piece keeps its old affix until the candidate is
  // accepted.
  expect([piece.affixs[1].confId, piece.magicCnt]).toEqual([choice, 1]);
  // `true` takes the candidate. The piece stays in the bag with a magicCnt of 1, and the
  // dismantling by rarity further down relies on that.
  await ended(manager.saveMagicEquip(piece, true));
  expect(piece.affixDesc).toBe(candidate?.affixDesc);
});

test('the chooser puts last what will not do, says why, and answers every closing', async () => {
  const legendary = await drop(SET_BOOTS, 5);
  // 4 is the highest rarity that will do, so the boots of rarity 5 are listed but cannot be
  // chosen.
  const answer = EquipChooseWnd.open(4);
  const window = await screenOf(EquipChooseWnd);
  const list = window.m_list_equip;
  list.scrollToItem(list.itemCount - 1);
  expect((list.cellAt(list.itemCount - 1) as EquipItemCom).piece).toBe(legendary);
  // The worn set helmet has rarity 5 as well. Refusing it leaves the window open, so the ring can
  // be clicked next.
  expect(await tipAfter(window.m_head)).toBe('需要#cffff00史诗及以下#n装备');
  window.m_ring1.click();
  expect(await ended(answer)).toBe(wornAt(EquipPos.LeftRing));
  const none = EquipChooseWnd.open();
  (await screenOf(EquipChooseWnd)).m_btn_back.click();
  // Going back without a choice still resolves the promise, with null, so nobody who awaits it is
  // left hanging.
  expect(await ended(none)).toBeNull();
});

test('dismantling by rarity spares what is worn, locked or re-rolled, and asks about the legendary', async () => {
  const locked = await drop(RING);
  const card = await cardOf(cellOf(locked));
  // The order counts: the first click locks the piece, and the second is refused because of it.
  expect([await tipAfter(card.m_chk_lock), await tipAfter(card.m_btn_sell)]).toEqual([
    '已锁定',
    '该装备已锁定',
  ]);
  const [before, worn] = [manager.getRoleEquips(), manager.pos2Equip.values()];
  // The first question is answered with no, every later one with yes.
  const ask = vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true).mockResolvedValueOnce(false);
  page.m_btn_equip_sold.click();
  const window = await screenOf(EquipSoldWnd);
  for (const rare of [1, 2, 3, 4, 5]) window.child(`chk_rare${rare}`)?.click();
  window.m_btn_confirm.click();
  // The first confirmation was answered with no and sends no request, so this refusal meets the
  // second.
  refuseNext(MessageID.C2S_SELL_EQUIP, 1);
  expect(await tipAfter(window.m_btn_confirm)).toBe('分解失败');
  // Two questions have been asked by now, and neither the no nor the refusal by the server has
  // cost a piece.
  expect([ask.mock.calls.length, manager.getRoleEquips()]).toEqual([2, before]);
  await runFrames(testClock, 0.05);
  window.m_btn_confirm.click();
  // Left are the helmet that was re-rolled and the ring that was locked.
  await waitFor(() => page.m_amount.text === '2/100');
  expect(manager.getRoleEquips().map(eq => [eq.isLock, eq.magicCnt])).toEqual([
    [false, 1],
    [true, 0],
  ]);
  expect(manager.pos2Equip.values()).toEqual(worn);
});

test('the holder of the pass has pieces dismantled as they drop, and does not collect them', async () => {
  await give('addres 200 680');
  await ended(rpcCall(MessageID.C2S_BUY_GOODS, { Id: PASS, Type: TargetGoods_GoodsType.Vip }));
  page.m_btn_equip_sold.click();
  const window = await screenOf(EquipSoldWnd);
  for (const rare of [1, 2, 3, 4]) window.child(`chk_rare${rare}_auto`)?.click();
  window.m_btn_confirm.click();
  // The choice counts once the window is gone; the stage must not be mopped up before.
  await waitFor(() => window.disposed);
  const before = manager.getRoleEquips();
  await ended(rpcCall(MessageID.C2S_MOP_STAGE, { StageId: 1 }));
  // The bag holds the same pieces as before, so whatever dropped went straight to dismantling.
  expect([manager.autoSellEqRares, manager.getRoleEquips()]).toEqual([[1, 2, 3, 4], before]);
  const { reply } = await ended(
    rpcCall(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, { Career: Leader.inst.career }),
  );
  // Looks for kinds that the server has as collected and the client does not. Without a reply this
  // is undefined, which fails the test too.
  expect(reply?.EqRec?.GotEqTypes.filter(kind => !manager.isEqConfIdCollected(kind))).toEqual([]);
});

test('a full bag says so, begins with the best, is filtered, and is enlarged for blueprints', async () => {
  // 97 and 1 join the two pieces left over, which fills the bag to exactly 100.
  await give(...Array(97).fill(`addequip ${HELMET} 1 1`), `addequip ${HELMET} 2 1`);
  await waitFor(() => page.m_amount.text === '100/100');
  const [first] = page.m_list_equip.children as EquipItemCom[];
  // The best is the re-rolled helmet of rarity 3; the other 99 have rarity 1.
  expect(first.piece?.rare).toBeGreaterThan(1);
  // The helmet of level 2 was given last, yet comes before the 97 of level 1.
  expect(manager.getRoleEquips().find(eq => eq.isNew && eq.rare === 1)?.level).toBe(2);
  expect(hint(HintType.HtEquipFull)).toBe(1);
  // Everything but the locked ring is a helmet, so one piece remains. The filter changes the
  // number shown, not what the bag holds.
  page.m_chk12.click();
  await waitFor(() => page.m_amount.text === '1/100');
  const expand = async () => {
    page.m_btn_add.click();
    return tipAfter((await screenOf(FuncResConfirmWnd)).m_acceptBtn);
  };
  expect(await expand()).toBe('蓝图数量不足');
  await give('additem CL0011 5');
  expect(await expand()).toBe('扩充成功！当前装备背包容量为：105');
  // The filter is still on, hence 1. The 100 pieces no longer fill 105 places, so the hint goes
  // out.
  expect([page.m_amount.text, hint(HintType.HtEquipFull)]).toEqual(['1/105', 0]);
});

test('in the rift the hero keeps his pieces and his wear set', async () => {
  // Paused, so that the frames run while waiting for tips do not carry the fight on.
  beginLocalCombat({ type: CombatType.RIFT }).pause = true;
  const helmet = manager.Head;
  expect(await tipAfter(page.m_btn_wear2)).toBe(RIFT_REFUSAL);
  expect(await tipAfter((await cardOf(page.m_head)).m_btn_setoff)).toBe(RIFT_REFUSAL);
  // Both refusals must leave the model as it was: still the first wear set, with the same helmet
  // by its id.
  expect([manager.curWearId, manager.Head]).toEqual([1, helmet]);
});
