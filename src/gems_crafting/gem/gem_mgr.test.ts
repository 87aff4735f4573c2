/*
 * Checks what gems tell and return, where they may go and which slots get a red dot, mostly by
 * handing GemMgr the messages that a server would send. Each test starts with a new manager, two
 * gem sets of which the first is current, three open slots and no gem energy. Slots, resources and
 * hints live in shared singletons, so the setup has to reset what the tests rely on. Hints are
 * worked out by a timer, and tests await dots() before they read them.
 */
import '../../testing';
import { create } from '@bufbuild/protobuf';
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { EquipPos } from '../../equipment/equip/positions';
import { TimerService } from '../../framework/timers';
import { Leader } from '../../hero/role/leader';
import { type Gem as GemMsg, GemPosInfoSchema, GemSchema } from '../../messages/gem_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RoleSchema } from '../../messages/role_pb';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { ended, enterGame, refuseNext, serverHandlers, takeErrors } from '../../testing';
import { buildCatalogue } from './catalogue/catalogue';
import { Gem } from './gem';
import { GemMgr } from './gem_mgr';
import { getGemPosHintType, placesOf } from './gem_places';
import { choosePlace } from './gem_rules';
import { GemWear } from './gem_wear';

// Red gems (1xx) fit both hands, green ones (2xx) the armour; the last digit is the rarity.
const [DEX, RARE_DEX, INT, VIT, DAMAGE, SKILL] = [2001, 2101, 2002, 2003, 2007, 2008];
const { MainHand, OffHand, Head } = EquipPos;
/**
 * Written as position_index. The off hand has its first slot locked and its second open, so a
 * search there has something to pass over.
 */
const OPEN = ['1_1', '1_2', '2_2'];

/**
 * The level at which it was found is fixed at 1, so any Level above 1 makes the gem an upgraded
 * one.
 */
function gem(id: number, ConfigId: number, affix: number, Level = 1, { Amount = 1, IsNew = false } = {}) {
  const Affixs = [{ ConfigId: affix }];
  return create(GemSchema, { Id: BigInt(id), ConfigId, Level, OriginLevel: 1, Amount, IsNew, Affixs });
}

/**
 * Without a gem, the message says that the slot is empty.
 */
const worn = (Pos: number, PosIdx: number, Gem?: GemMsg, WearSet = 1) =>
  create(GemPosInfoSchema, { WearSet, Pos, PosIdx, Gem });

let gems: GemMgr;

/** The slots with a red dot, once a burst of changes is over. */
async function dots(): Promise<string[]> {
  // calcHint waits for 1, so after 5 it has run.
  await ended(TimerService.inst.waitTime(5));
  return placesOf()
    .filter(({ pos, idx }) => HintMgr.inst.getHint(getGemPosHintType(pos, idx)) > 0)
    .map(({ pos, idx }) => `${pos}_${idx}`);
}

beforeAll(() => enterGame({ commands: ['pass 8'] }));

beforeEach(() => {
  // The constructor of the former manager registered resource listeners, and its timers may still
  // be pending; left alone, they would go on setting hints during later tests.
  ResourceMgr.inst.removeOwner(GemMgr.inst);
  TimerService.inst.removeOwner(GemMgr.inst);
  ResourceMgr.inst.setResource(ResType.T_GEM_ENG, 0);
  gems = GemMgr.inst = new GemMgr();
  const SlotGem = placesOf().map(({ pos, idx }, i) => ({
    Id: i + 1,
    Pos: pos,
    PosIdx: idx,
    Unlock: OPEN.includes(`${pos}_${idx}`),
  }));
  gems.update(create(RoleSchema, { SlotGem, MaxGemWear: 2, CurGemWear: 1 }));
  Leader.inst.recalculate();
});

describe('a gem', () => {
  test('tells its effect, and without affixes that it will get one', () => {
    // Four levels at 1.5 each make the 6 in the description.
    expect(Gem.from(gem(1, 103, RARE_DEX, 4))).toMatchObject({
      type: 1,
      fullName: '红晶·敏捷',
      hint: '[每级+1.5]',
      descWithEcho: expect.stringMatching(/^宝石增辉 \+12\n.*敏捷\+6/),
    });
    // No affix comes of 404, so the texts fall back to those for a gem without affixes.
    expect(Gem.from(gem(1, 305, 404))).toMatchObject({
      affixName: '随机效果',
      desc: '宝石效果随机生成',
      hint: '宝石成长',
      poses: { length: 13 },
    });
  });

  test('returns what its upgrades have cost, or else its scrap', () => {
    // From level 1 to 4 there are three steps, whose energy costs are the three numbers; 9 is the
    // elite of all three together. The gem in the next line was never upgraded and gives its scrap
    // value instead.
    expect(Gem.from(gem(1, 103, DEX, 4)).disassembleReturn).toEqual({ eng: 60 + 120 + 180, elite: 9 });
    expect(Gem.from(gem(1, 103, DEX)).disassembleReturn).toEqual({ eng: 30, elite: 1 });
  });
});

describe('with a legendary gem of level 5 in the first slot of the main hand', () => {
  // The two numbers are the position and index asked for, 0 meaning any. An object is the place
  // chosen, a string the refusal. The level 6 twin asks for the off hand but is sent to the main
  // hand, where it replaces the level 5 gem with the same effect.
  test.each([
    ['anywhere', gem(9, 101, DEX), 0, 0, { pos: MainHand, idx: 2 }],
    ['past a locked slot', gem(9, 101, DEX), OffHand, 0, { pos: OffHand, idx: 2 }],
    ['in place of another', gem(9, 101, DEX), MainHand, 1, { pos: MainHand, idx: 1 }],
    ['in place of its lower twin', gem(9, 105, DAMAGE, 6), OffHand, 2, { pos: MainHand, idx: 1 }],
    ['not beside its twin', gem(9, 105, DAMAGE, 5), 0, 0, '当前已镶嵌同效果宝石'],
    ['not beside a rival', gem(9, 105, SKILL), 0, 0, '已镶嵌当前类型的传奇宝石，不能同时镶嵌其它传奇宝石'],
    ['not where it does not fit', gem(9, 101, DEX), Head, 0, '当前部位不能镶嵌该类型宝石'],
    ['not into a locked slot', gem(9, 101, DEX), MainHand, 3, '当前孔位未开启'],
    ['not without an open slot', gem(9, 201, VIT), 0, 0, '没有可镶嵌的孔位'],
    ['not if its type fits nothing', gem(9, 901, VIT), 0, 0, '当前不能镶嵌该类型宝石'],
  ])('a gem goes %s', (_, record, pos, idx, expected) => {
    const wear = new GemWear(0);
    wear.update(worn(MainHand, 1, gem(1, 105, DAMAGE, 5)));
    expect(choosePlace(wear, Gem.from(record), { pos, idx })).toEqual(expected);
  });
});

test('a refused request and a slot that is none change nothing', async () => {
  gems.updateGem(gem(1, 101, DEX));
  refuseNext(MessageID.C2S_CHANGE_GEM, 5);
  // The gem has an open slot to go to, so the request is sent and the refusal is the server's.
  expect(await ended(gems.changeGem(0, 0, gems.getGem(1) ?? null))).toEqual({
    succ: false,
    reason: '操作失败',
  });
  // Emptying a slot needs both a position and an index. This one fails before any request, which
  // is why a single error is logged.
  expect(await gems.changeGem(MainHand, 0, null)).toEqual({ succ: false, reason: '参数错误' });
  expect(takeErrors()).toEqual(['[changeGem] errcode = 5']);
});

test('loose gems come and go, and only the newest keeps its mark', () => {
  // The setup has already raised it through update.
  gems.dirtySig = 0;
  gems.updateGem(gem(1, 101, DEX, 1, { IsNew: true }));
  gems.updateGem(gem(2, 105, INT, 1, { IsNew: true }));
  gems.updateGem(gem(3, 999, INT));
  gems.updateGem(gem(4, 101, DEX, 1, { Amount: 0 }));
  expect(gems.getAllGem().map(({ id, isNew }) => [id, isNew])).toEqual([
    [2, true],
    [1, false],
  ]);
  // Only the first two messages count: kind 999 is not in the tables, and gem 4 was not there to
  // be removed.
  expect(gems.dirtySig).toBe(2);

  gems.updateGem(gem(1, 101, DEX, 1, { Amount: 0 }));
  expect([gems.getGem(1), gems.dirtySig]).toEqual([undefined, 3]);
});

test('a gem that moves leaves its old slot, and survives the news that this is empty', () => {
  const seen = vi.fn();
  gems.updatePosGem(worn(MainHand, 1, gem(1, 105, SKILL, 3)));
  // Watched only now, so that the gem's arrival in the slot is not among the calls.
  gems.watchProp('1_1', seen);
  gems.updatePosGem(worn(OffHand, 2, gem(1, 105, SKILL, 3)));
  gems.updatePosGem(worn(MainHand, 1));

  // The value reads id_position_index. Moving the gem has already emptied the key, so the later
  // message about the empty slot changes nothing and there is no second call.
  expect(seen.mock.calls).toEqual([['', '1_1_1']]);
  expect(gems['2_2']).toBe('1_2_2');
  expect(gems.getAllSkills()).toEqual([{ skId: 77010, level: 3 }]);
});

test('what another set wears shows in no slot, and is found after the current one', () => {
  gems.updatePosGem(worn(MainHand, 1, gem(1, 101, DEX), 1));
  gems.updatePosGem(worn(MainHand, 2, gem(1, 101, DEX), 2));
  // Set 1 is current, so the slot that only set 2 fills stays empty, and findGem returns the
  // record of set 1.
  expect([gems['1_1'], gems['1_2'], gems.findGem(1)?.wearIdx]).toEqual(['1_1_1', '', 1]);
  expect(gems.getAllGem()).toHaveLength(2);
});

test('of gems with the same effect only the best is worth wearing, and none beside its twin', async () => {
  const records = [gem(1, 101, DEX, 2), gem(2, 105, DEX), gem(3, 103, DEX, 2), gem(4, 103, DEX, 2)];
  for (const record of [...records, gem(5, 101, INT), gem(6, 201, VIT)]) gems.updateGem(record);
  const worthy = () => gems.getAllGem(false).flatMap(({ id, hintUp }) => (hintUp ? id : []));
  await dots();
  // Gem 3 has a higher level than gem 2, a higher rarity than gem 1, and comes before its equal,
  // gem 4. Gem 5 is alone with its effect. Gem 6 fits only armour, where no slot is open.
  expect(worthy()).toEqual([3, 5]);

  gems.updateGem(gem(3, 103, DEX, 2, { Amount: 0 }));
  gems.updatePosGem(worn(MainHand, 1, gem(7, 101, INT)));
  await dots();
  // With gem 3 gone, gem 4 takes its place; gem 5 now has a twin in the main hand.
  expect(worthy()).toEqual([4]);
});

test('a slot has its dot while a gem waits for it or its own can be upgraded', async () => {
  expect(await dots()).toEqual([]);
  gems.updateGem(gem(1, 101, DEX));
  // A red gem fits both hands, so it lights all three open slots.
  expect(await dots()).toEqual(OPEN);

  gems.updatePosGem(worn(MainHand, 1, gem(2, 101, DEX)));
  // Gem 1 now has a twin in a slot and is no longer worth wearing, and without energy the worn gem
  // cannot be upgraded.
  expect(await dots()).toEqual([]);
  // Enough for the step from level 1 at rarity 1. The loose gem 1 still matters here, since a
  // filled slot gets no dot unless some loose gem fits its position.
  ResourceMgr.inst.setResource(ResType.T_GEM_ENG, 20);
  expect(await dots()).toEqual(['1_1']);

  gems.updateGem(gem(3, 201, VIT));
  // Ids were given in the order of placesOf, so 7 is the first slot of the third position. Once it
  // is open, the green gem lights it.
  gems.updateSlot({ $typeName: 'pb.GemSlotInfo', Id: 7, Pos: Head, PosIdx: 1, Unlock: true });
  expect(await dots()).toEqual(['1_1', '3_1']);
});

test('the loose gems are asked for until they have come once', async () => {
  refuseNext(MessageID.C2S_FETCH_ROLE_GEM, 5);
  for (let tries = 0; tries < 3; tries++) await ended(gems.fetchRoleGems());
  expect(takeErrors()).toHaveLength(1);
  // The first call is refused, the second succeeds, and the third sends nothing.
  expect(serverHandlers[MessageID.C2S_FETCH_ROLE_GEM]).toHaveBeenCalledTimes(2);
});

test('the catalogue has each affix in every kind that can have it, the rarest first', () => {
  // Each entry reads affix id:config id; the last digit of the config id is the rarity, 5 in the
  // first entries and 1 in the last.
  const entries = buildCatalogue(true).map(entry => `${entry.getAffixId()}:${entry.configId}`);
  expect(entries.slice(0, 8)).toEqual([
    ...['2007:105', '2007:305', '2008:105', '2008:205', '2008:305', '2008:405'],
    ...['2201:105', '2201:405'],
  ]);
  expect(entries.at(-1)).toBe('2011:301');
});
