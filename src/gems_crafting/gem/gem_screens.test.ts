/*
 * Drives the gem windows and GemMgr through one game session: a single login comes first, then the
 * tests add gems and currency by command, click controls and compare tips, amounts and hero
 * properties with what is expected. The tests share that session and nothing puts the gems back
 * between them. Later tests therefore meet what earlier ones left worn, locked or spent, and some
 * expected values hold only in this order.
 */
import '../../testing';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { LocalStorageKey } from '../../core/define';
import { ResType } from '../../core/player/res_type';
import { EquipPos } from '../../equipment/equip/positions';
import { ScreenManager } from '../../framework/screens';
import { LocalStore } from '../../framework/store';
import { TimerService } from '../../framework/timers';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import { factory } from '../../kit/packages/factory';
import { MessageID } from '../../messages/message_id_pb';
import { FuncResConfirmWnd } from '../../screens/common/func_res_confirm_wnd';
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
import { type GemItemCom, gemItemComPool } from './cells/gem_item_com';
import { GemAdvComposeCom } from './compose/gem_adv_compose_com';
import { GemComposeOpWnd } from './compose/gem_compose_op_wnd';
import type { GemInfoItemCom } from './detail/gem_info_item_com';
import { GemInfoWnd } from './detail/gem_info_wnd';
import { GemUpgradeWnd } from './detail/gem_upgrade_wnd';
import { GemDisassembleBatchWnd } from './dismantle/gem_disassemble_batch_wnd';
import { GemDisassembleWnd } from './dismantle/gem_disassemble_wnd';
import type { Gem } from './gem';
import { GemMgr } from './gem_mgr';
import { SlotMgr } from './slot_mgr';
import { GemAdvOpView } from './workshop/gem_adv_op_view';

/**
 * The commands name resources by number: as the amounts expected below show, 105 adds T_GEM_ENG
 * and 116 adds T_GEM_ELITE.
 */
const { T_GEM_ENG: ENERGY, T_GEM_ELITE: ELITE, T_GOLD: GOLD } = ResType;
let tips: string[];

beforeAll(async () => {
  await enterGame({ commands: ['pass 8', 'addres 1 50000'] });
  await ended(GemMgr.inst.fetchRoleGems());
});

// The slot test waits until its tips hold two successes, so tips carried over from an earlier test
// would end that wait too soon.
beforeEach(() => {
  tips = readTips();
});

afterEach(goHome);

/**
 * Adds a gem by command and polls until it turns up in GemMgr. The first match is taken, and isNew
 * is what tells it from older gems of the same kind, so a pair of config and affix must not be
 * asked for again while an earlier such gem is still new. The pair 303 and 2004 comes back only
 * after the batch test has destroyed its first one.
 */
async function find(config: number, affix: number): Promise<Gem> {
  await give(`addgem ${config} ${affix}`);
  return waitFor(() =>
    GemMgr.inst.getAllGem().find(gem => gem.isNew && gem.configId === config && gem.getAffixId() === affix),
  );
}

async function openOn(gem: Gem): Promise<GemInfoWnd> {
  void GemInfoWnd.open(gem);
  return screenOf(GemInfoWnd);
}

/**
 * A function, not a value, so that each call reads the property as it stands after the latest
 * change.
 */
const dexterity = () => Leader.inst.playerChar.getPropVal('DEX');

test('the workshop opens the ticked slot for the price that it shows, and moves on', async () => {
  void GemAdvOpView.open();
  const page = (await screenOf(GemAdvOpView)).m_levelup;
  expect(await tipAfter(tips, page.m_btn_comfirm)).toMatch(/数量不足$/);
  await give('addres 105 20');
  const gold = owned(GOLD);
  expect(amountsIn(page.m_list_cost)).toEqual({ [GOLD]: 100, [ENERGY]: 20 });

  // The head starts out ticked; this click unticks it, which is why the next tip asks for a
  // position.
  page.m_gem.m_head.click();
  expect(await tipAfter(tips, page.m_btn_comfirm)).toBe('请选择要打孔的部位');
  page.m_gem.m_neck.click();
  expect(await tipAfter(tips, page.m_btn_comfirm)).toBe('打孔成功');

  // The 20 energy given were exactly the price. The next test builds on this zero when it gives
  // 60, spends 60 and expects 0.
  expect([gold - owned(GOLD), owned(ENERGY)]).toEqual([100, 0]);
  expect(page.m_gem.m_neck.m_gem1.ctr_unlock.selectedIndex).toBe(1);
  expect([page.m_gem.m_neck.selected, page.m_gem.m_head.selected]).toEqual([false, true]);
  // The price depends on how many slots have been opened and not on the position, so the head now
  // costs twice what the neck did.
  expect(amountsIn(page.m_list_cost)).toEqual({ [GOLD]: 200, [ENERGY]: 40 });
});

test('a gem is socketed, upgraded, taken out and rolled back, and the hero follows', async () => {
  const bare = dexterity();
  const wnd = await openOn(await find(103, 2101));
  const card = wnd.m_gem;
  const [line] = cellsOf<GemInfoItemCom>(wnd.m_gem_list);
  card.m_btn_seton.click();
  await waitFor(() => wnd.ctr_status.selectedIndex === 1 && dexterity() > bare);
  const socketed = dexterity();
  expect(await tipAfter(tips, card.m_btn_back)).toBe('1级宝石无法回退');

  await give('addres 105 60');
  // Energy alone is enough for no red dot; the upgrade also takes 3 of the elite resource, which
  // come with the next command.
  expect([card.m_btn_levelup.m_red_hint.visible, line.m_redhint.visible]).toEqual([false, false]);
  await give('addres 116 3');
  expect([card.m_btn_levelup.m_red_hint.visible, line.m_redhint.visible]).toEqual([true, true]);
  card.m_btn_levelup.click();
  const upgrade = await screenOf(GemUpgradeWnd);
  expect(amountsIn(upgrade.m_list_cost)).toEqual({ [ENERGY]: 60, [ELITE]: 3 });
  expect(upgrade.m_detail_new.text).toContain('敏捷+3');
  expect(await tipAfter(tips, upgrade.m_btn_confirm)).toBe('升级成功');
  expect([owned(ENERGY), card.m_level.text, line.m_level.text]).toEqual([0, '2级/20级', '2']);
  expect(dexterity()).toBe(socketed + 1);
  upgrade.m_btn_cancel.click();

  expect(await tipAfter(tips, card.m_btn_back)).toBe('回退前请先卸下宝石');
  line.m_btn_setoff.click();
  await waitFor(() => wnd.ctr_status.selectedIndex === 0 && dexterity() === bare);
  expect(line.m_desc.text).toBe('未镶嵌');

  // The gem stays locked from here on. Rolling back is still allowed, and the batch test relies on
  // the lock to keep this gem.
  expect(await tipAfter(tips, card.m_chk_lock)).toBe('已锁定');
  card.m_btn_back.click();
  const rollBack = await screenOf(GemDisassembleWnd);
  expect(amountsIn(rollBack.m_list_reward)).toEqual({ [ENERGY]: 60, [ELITE]: 3 });
  rollBack.m_btn_sold.click();
  await putRewardsAway();
  expect([owned(ENERGY), owned(ELITE), card.m_level.text]).toEqual([60, 3, '1级/20级']);
});

// The two rows differ in affix because choosePlace refuses a gem whose type and effect are already
// worn at the same level, and the gem of the first row is still in its slot when the second one
// runs.
test.each([
  ['before', 0, 2003, 1],
  ['after', 300, 2004, 2],
])(
  'a line opens its slot and sockets the gem when the news comes %s the answer',
  async (_, delay, affix, idx) => {
    // Taken from the prototype and bound, so that the delayed call reaches the real method and not
    // the spy set on the instance.
    const updateSlot = GemMgr.prototype.updateSlot.bind(GemMgr.inst);
    // Only the first slot push is held back, by 300 ms, so the answer to the request overtakes it.
    // This exercises the wait in Slot.waitUntilOpen; the push handler looks updateSlot up at each
    // call and so meets the spy.
    if (delay) {
      vi.spyOn(GemMgr.inst, 'updateSlot').mockImplementationOnce(
        info => void TimerService.inst.waitTime(delay).then(() => updateSlot(info)),
      );
    }
    await give('addres 105 200');
    const gem = await find(201, affix);
    const wnd = await openOn(gem);
    // Slots count from 1 and the lines from 0.
    cellsOf<GemInfoItemCom>(wnd.m_gem_list)[idx - 1].m_btn_seton.click();
    (await screenOf(FuncResConfirmWnd)).m_acceptBtn.click();

    await waitFor(() => GemMgr.inst.curWear?.getGemByPosAndIdx(EquipPos.Head, idx)?.id === gem.id);
    expect(tips.at(-1)).toBe('打孔成功');
    expect(SlotMgr.inst.isSlotUnlock(EquipPos.Head, idx)).toBe(true);

    // The gem stays where it is when yet another slot is opened.
    const closed = cellsOf<GemInfoItemCom>(wnd.m_gem_list).filter(line => line.m_btn_seton.title === '打孔');
    closed.at(-1)?.m_btn_seton.click();
    (await screenOf(FuncResConfirmWnd)).m_acceptBtn.click();
    // The first opening left the same text, so the second can only be told by counting.
    await waitFor(() => tips.filter(tip => tip === '打孔成功').length === 2);
    // Leaves time for a wrongly repeated socketing to show its own tip, which would then be the
    // last one.
    await pause();
    expect(tips.at(-1)).toBe('打孔成功');
  },
);

test('the skill of a gem gives what its card says, at each level', async () => {
  const damage = () => Leader.inst.playerChar.getPropVal('DMI');
  const bare = damage();
  const loose = await find(105, 2008);
  await give('addres 105 100', 'addres 116 5');
  // To choosePlace, a position and an index of 0 mean that any fitting free slot will do.
  await ended(GemMgr.inst.changeGem(0, 0, loose));
  await ended(GemMgr.inst.autoUpgradeGem(loose));
  await pause();
  expect(GemMgr.inst.findGem(loose.id)?.desc).toMatch(/伤害提高1(\.0+)?%/);
  // The property is a fraction, so the 1% on the card is a gain of 0.01.
  expect(damage() - bare).toBeCloseTo(0.01, 5);
});

test('a precious gem is destroyed only after a question, and a locked one not at all', async () => {
  const gem = await find(405, 2008);
  // The first question is answered with no, all later ones with yes.
  const confirm = vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValueOnce(false).mockResolvedValue(true);
  await ended(GemMgr.inst.lockGem(gem, true));
  void GemDisassembleWnd.open(gem);
  const { m_btn_sold: button } = await screenOf(GemDisassembleWnd);
  expect(await tipAfter(tips, button)).toBe('宝石已锁定');

  await ended(GemMgr.inst.lockGem(gem, false));
  button.click();
  // A declined question brings no tip to wait for, hence the plain pause.
  await pause();
  refuseNext(MessageID.C2S_DISASSEMBLE_GEM, 5);
  expect(await tipAfter(tips, button)).toBe('操作失败');
  // After the refusal the gem must still be there, and exactly one error has been recorded.
  expect([GemMgr.inst.getGem(gem.id), takeErrors().length]).toEqual([gem, 1]);

  button.click();
  await putRewardsAway();
  // Three questions: the declined one, the one before the refused request and the one that
  // succeeded. The click on the locked gem asked nothing.
  expect([GemMgr.inst.getGem(gem.id), confirm.mock.calls.length]).toEqual([undefined, 3]);
});

test('a batch takes what it lists, pays what it shows, and remembers the ticks', async () => {
  // Ticking 3 takes the two 303 gems and leaves 301 and 305.
  await give('addgem 301 2003', 'addgem 303 2003', 'addgem 303 2004', 'addgem 305 2003');
  void ScreenManager.inst.open(GemDisassembleBatchWnd);
  const wnd = await screenOf(GemDisassembleBatchWnd);
  // This click leaves no rarity ticked, so confirming only brings the tip.
  wnd.m_l1.click();
  expect(await tipAfter(tips, wnd.m_btn_confirm)).toBe('请选择分解的宝石品质');
  wnd.m_l3.click();
  const energy = owned(ENERGY);
  expect(amountsIn(wnd.m_list_reward)).toEqual({ [ENERGY]: 60, [ELITE]: 2 });

  wnd.m_btn_confirm.click();
  await putRewardsAway();
  expect([owned(ENERGY) - energy, wnd.m_list_gem.itemCount]).toEqual([60, 0]);
  // The locked one of the rarity has stayed.
  expect(GemMgr.inst.getAllGem().map(gem => gem.configId)).toEqual([105, 305, 103, 201, 201, 301]);
  expect(LocalStore.get(LocalStorageKey.LSK_DISASSEMBLE_GEM)).toBe('[3]');
});

test('a cell that has gone back to the pool follows its gem no more', async () => {
  const gem = await find(401, 2001);
  const cell = gemItemComPool.getObject() as GemItemCom;
  cell.bindGem(gem);
  gem.lock = true;
  expect([cell.m_name.text, cell.ctr_lock.selectedIndex, cell.m_new.alpha]).toEqual(['敏捷', 1, 1]);
  gemItemComPool.returnObject(cell);
  gem.lock = true;
  expect([cell.m_name.text, cell.ctr_lock.selectedIndex, cell.m_icon.url]).toEqual(['', 0, '']);
  // The lock was set straight on the gem and not through lockGem, so it is taken off the same way.
  gem.lock = false;
});

test('the compose panel takes gems of one type and level, and is told that composing is closed', async () => {
  const gems = [await find(305, 2004), await find(303, 2004), await find(301, 2004), await find(101, 2002)];
  // Levels are set on the models alone. The first two gems match, 301 fails on its level of 6, and
  // 101 has the right level but is of type 1 instead of 3.
  for (const gem of gems) gem.level = gem.configId === 301 ? 6 : 5;
  // Built by the factory and not opened as a screen, so the test calls onFocus and dispose itself.
  const panel = factory.create(GemAdvComposeCom.URL, GemAdvComposeCom) as GemAdvComposeCom;
  await panel.onFocus();
  for (const gem of gems) {
    cellsOf<GemItemCom>(panel.m_list_gem)
      .find(cell => cell.gem === gem)
      ?.click();
    const chooser = await waitFor(() => ScreenManager.inst.getView<GemComposeOpWnd>(GemComposeOpWnd.ADDRESS));
    await pause();
    chooser.m_btn_confirm.click();
    // Lets this choice finish before the next round looks for a chooser at the same address.
    await pause();
  }
  expect([tips.slice(-2), panel.m_chance.text]).toEqual([
    ['宝石等级不一致', '宝石类型不一致'],
    '当前几率：30%',
  ]);
  expect(await tipAfter(tips, panel.m_btn_comfirm)).toBe('功能关闭');
  panel.m_g1.click();
  // Taking out the first gem does not move the second one up; with a single gem left there is no
  // chance to show.
  expect([panel.m_g2.m_gem.gem, panel.m_chance.text]).toEqual([gems[1], '至少放入2颗同级宝石']);
  panel.dispose();
});

test('the touch that sets all gems never makes the hero weaker, and leaves out what he cannot use', async () => {
  await give('addres 105 200');
  // Inside this test the name dexterity is a gem and hides the helper above.
  const [dexterity, intelligence] = [await find(101, 2001), await find(105, 2202)];
  await ended(GemMgr.inst.changeGem(EquipPos.MainHand, 1, dexterity));
  for (let level = 1; level < 4; level++) await ended(GemMgr.inst.autoUpgradeGem(dexterity));
  const before = Leader.inst.combatVal;

  await ended(GemMgr.inst.autoChangeGem());
  expect(Leader.inst.combatVal).toBeGreaterThanOrEqual(before);
  expect(GemMgr.inst.findGem(dexterity.id)?.wearPos).toBe(EquipPos.MainHand);
  // A wearPos of 0 means that the gem is not worn.
  expect(GemMgr.inst.findGem(intelligence.id)?.wearPos).toBe(0);
});
