// All that the client knows of the player, as plain data.
import { Player } from '../core/player/player';
import { ResType } from '../core/player/res_type';
import { ResourceMgr } from '../core/player/resource_mgr';
import { BagMgr } from '../equipment/bag/bag_mgr';
import type { Equip } from '../equipment/equip/equip';
import { EquipMgr } from '../equipment/equip/equip_mgr';
import { ALL_EQ_POS } from '../equipment/equip/positions';
import { ActivityMgr } from '../features/activity/activity_mgr';
import { BattlePassMgr } from '../features/battlepass/battle_pass_mgr';
import { MailMgr } from '../features/mail/mail_mgr';
import { ShopMgr } from '../features/shop/shop_mgr';
import { ForgeMgr } from '../gems_crafting/camp/artisan/forge_mgr';
import { CampMgr } from '../gems_crafting/camp/camp_mgr';
import { GemMgr } from '../gems_crafting/gem/gem_mgr';
import { placesOf } from '../gems_crafting/gem/gem_places';
import { SlotMgr } from '../gems_crafting/gem/slot_mgr';
import { BuffMgr } from '../hero/buff/buff_mgr';
import { Leader } from '../hero/role/leader';
import { SpecializeMgr } from '../hero/skill/specialize/specialize_mgr';
import { BuffType } from '../messages/buff_pb';
import { HintMgr } from '../screens/hint/hint_mgr';
import { HintType } from '../screens/hint/hint_type';
import { pass } from './time';

/** Lists are fetched as their screens do it: a client that has them already does not ask again. */
export async function readState() {
  // These requests go out one after another, and all are answered before anything is read below.
  await EquipMgr.inst.fetchRoleEquips();
  await EquipMgr.inst.fetchPublicEquips();
  await GemMgr.inst.fetchRoleGems();
  await MailMgr.inst.fetchMail();
  await BattlePassMgr.inst.fetchData();
  // The details come first, because offers() reads the items of these same activities.
  for (const activity of activities()) await activity.prepareDetail();
  // Lets a second of frames run, so that what the answers set off can settle. Reading the state
  // therefore moves the test clock on.
  await pass(1);
  // Nothing is awaited from here on, so all parts show the same moment.
  return {
    player: pick(Player.inst, 'name', 'avatarUrl', 'totalRecharge'),
    hero: hero(),
    resources: byName(ResType, kind => ResourceMgr.inst.getResource(kind)),
    redDots: byName(HintType, id => HintMgr.inst.getHint(id)),
    items: each(BagMgr.inst.getCollectedItems(), 'id', 'amount'),
    equipment: equipment(),
    gems: gems(),
    modes: modes(),
    camp: camp(),
    offers: offers(),
  };
}

function hero() {
  // Drops the properties whose key begins with CUR_ or LOS_; all others are compared.
  const { playerChar, skillBar } = Leader.inst;
  // What he has left of life and resource counts only within a battle.
  const lasting = playerChar.props.keys.filter(key => !/^(CUR|LOS)_/.test(key));
  // The numbers become text with six decimals, so that sums added up in another order still agree:
  // 0.1 + 0.2 and 0.3 both read 0.300000. The bar and the skills are sorted, because the order in
  // which a client came to know them must not count.
  return {
    ...pick(Leader.inst, 'career', 'level', 'clevel', 'maxExp', 'combatId', 'restBuyOffBonusCnt'),
    combatVal: playerChar.combatVal,
    numbers: Object.fromEntries(lasting.map(key => [key, playerChar.props.getNumber(key).toFixed(6)])),
    bar: [...skillBar.slots].filter(([, skill]) => skill).sort(),
    skills: [...playerChar.skId2Sk.keys()].sort(),
    specializations: each(SpecializeMgr.inst.getAllSkills(), 'skId', 'level'),
  };
}

function equipment() {
  const equips = EquipMgr.inst;
  // Without a piece the result is undefined, so an empty position keeps its place in the list of
  // worn pieces.
  const piece = (eq: Equip | undefined) =>
    eq && {
      ...pick(
        eq,
        'id',
        'confId',
        'level',
        'rare',
        'score',
        'isNew',
        'isLock',
        'upgradeCnt',
        'magicCnt',
        'cmpHints',
      ),
      affixes: each(eq.affixs, 'desc', 'refineCnt'),
      offered: each(eq.lastRefineAffixs, 'desc'),
    };
  // Without a comparator sort() goes by text, so 9 and 10 come out as 10, 9. That is enough here:
  // the same ids give the same order in either client. It also sorts the given array in place.
  const pieces = (ids: number[]) => ids.sort().map(id => piece(equips.getEquip(id)));
  return {
    ...pick(equips, 'curRoleEquipCnt', 'curPublicEquipCnt', 'eqLevelUpCnt', 'eqHardenCnt', 'eqForgeCnt'),
    ...pick(equips, 'maxRoleEquipCnt', 'maxPublicEquipCnt', 'curRoleEqBagLv', 'curWearId', 'autoSellEqRares'),
    worn: ALL_EQ_POS.map(pos => piece(equips.curWear?.getEquipByPos(pos))),
    bag: pieces(equips.getRoleEquipIds()),
    depot: pieces(equips.getPublicEquipIds()),
    collection: equips.getIllustratedEquipProgress(Leader.inst.career),
  };
}

function gems() {
  // By id, so that the order in which the gems arrived makes no difference.
  const all = GemMgr.inst.getAllGem().sort((a, b) => a.id - b.id);
  return {
    all: each(all, 'id', 'level', 'wearPos', 'lock', 'affixDesc'),
    echo: GemMgr.inst.echoVal,
    slotLevel: SlotMgr.inst.slotLevel,
    openSlots: placesOf().filter(({ pos, idx }) => SlotMgr.inst.isSlotUnlock(pos, idx)),
  };
}

function modes() {
  const { stage, adventure, rift } = Leader.inst;
  // The boxes form one list for each stage. Where gold or dun is missing, the empty value itself
  // is kept, since pick would fail on it.
  return {
    ...pick(stage, 'curStageId', 'maxPassedStageId', 'maxUnlockStageId', 'freeMopCnt'),
    ...pick(rift, 'curRiftId', 'maxUnlockRiftId'),
    boxes: stage.getAllStages().map(({ boxes }) => each(boxes, 'passed', 'rewarded')),
    gold: adventure.gold && pick(adventure.gold, 'restCnt', 'passed'),
    dungeon: adventure.dun && pick(adventure.dun, 'restCnt', 'difficulty', 'buffCnt'),
  };
}

function camp() {
  // The tasks are not sorted: two clients that hold them in a different order count as different.
  return {
    ...pick(CampMgr.inst, 'tlSt', 'xsSt', 'xsTaskCnt', 'xsTaskRwdCnt', 'exploreLevel', 'exploredHours'),
    tasks: each(CampMgr.inst.taskMgr.getAllTasks(), 'id', 'cnt', 'st'),
    artisan: ForgeMgr.inst.level,
  };
}

function offers() {
  const passes = BattlePassMgr.inst;
  // Lists keep the order of their managers. The cards are always two entries, Vip before SVip,
  // with undefined for a buff that he lacks. Of the pass levels only the status is kept, in one
  // flat list for jade and one for gold.
  return {
    mail: each(MailMgr.inst.mails, 'id', 'isRead', 'isReward'),
    cards: [BuffType.Vip, BuffType.SVip].map(type => BuffMgr.inst.getBuff(type)?.cumuReward),
    jade: each(ShopMgr.inst.jadeItems, 'id', 'isFirst'),
    shop: each([...ShopMgr.inst.giftItems, ...ShopMgr.inst.goodsItems], 'id', 'restCnt'),
    pass: pick(passes, 'level', 'exp'),
    passLevels: [passes.jade, passes.gold].map(({ levels }) => levels.flat().map(({ status }) => status)),
    activities: activities().map(activity => each(activity.getAllItems(), 'id', 'finishCnt', 'status')),
  };
}

/**
 * Used twice in a reading: once to fetch the details and once to read the items.
 */
function activities() {
  return ActivityMgr.inst.getGroups().flatMap(group => group.activities);
}

/**
 * Reads each value at the time of the call, getters included, but makes no copy: an object or
 * array that the model hands out goes into the result as it is. Since the keys are typed by the
 * model, a misspelt one does not compile.
 */
function pick<T>(model: T, ...keys: (keyof T)[]): Record<string, unknown> {
  return Object.fromEntries(keys.map(key => [key, model[key]]));
}

/**
 * Keeps the order and the number of the models; an empty list stays empty.
 */
function each<T>(models: readonly T[], ...keys: (keyof T)[]): Record<string, unknown>[] {
  return models.map(model => pick(model, ...keys));
}

function byName(
  kinds: Record<string, string | number>,
  read: (kind: number) => number,
): Record<string, number> {
  // A numeric enum also maps each number back to its name: { A: 1 } holds A: 1 and '1': 'A' at run
  // time. Only entries with a number as value are read, so each name appears once and the reverse
  // ones drop out.
  return Object.fromEntries(
    Object.entries(kinds).flatMap(([name, kind]) => (typeof kind === 'number' ? [[name, read(kind)]] : [])),
  );
}
