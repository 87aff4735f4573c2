// What a late player's screens are opened with. Those that are not named here need nothing.

import { create } from '@bufbuild/protobuf';
import { Data } from '../../../src/core/config/data';
import { rpcCall } from '../../../src/core/network/rpc';
import { Player } from '../../../src/core/player/player';
import { ResType } from '../../../src/core/player/res_type';
import { BagMgr } from '../../../src/equipment/bag/bag_mgr';
import { ItemInfoWnd } from '../../../src/equipment/bag/windows/item_info_wnd';
import { RewardSelectWnd } from '../../../src/equipment/bag/windows/reward_select_wnd';
import { EquipMgr } from '../../../src/equipment/equip/equip_mgr';
import { EquipChooseWnd } from '../../../src/equipment/equip/windows/equip_choose_wnd';
import { EquipCmpWnd } from '../../../src/equipment/equip/windows/equip_cmp_wnd';
import { EquipInfoWnd } from '../../../src/equipment/equip/windows/equip_info_wnd';
import { BattlePassMgr } from '../../../src/features/battlepass/battle_pass_mgr';
import { Tier } from '../../../src/features/battlepass/bp_level_data';
import { PayConfirmWnd } from '../../../src/features/battlepass/pay_confirm_wnd';
import { UnlockFuncId } from '../../../src/features/home/unlock_func_id';
import { MailInfoWnd } from '../../../src/features/mail/mail_info_wnd';
import { MailMgr } from '../../../src/features/mail/mail_mgr';
import { ExchangeGemWnd } from '../../../src/features/shop/exchange/exchange_gem_wnd';
import { AffixBookComposeView } from '../../../src/gems_crafting/affbook/screens/affix_book_compose_view';
import { AffixBookInfoWnd } from '../../../src/gems_crafting/affbook/screens/affix_book_info_wnd';
import { AffixBookRefineWnd } from '../../../src/gems_crafting/affbook/screens/affix_book_refine_wnd';
import { AffixBookWearMultiTarChooseWnd } from '../../../src/gems_crafting/affbook/screens/affix_book_wear_multi_tar_choose_wnd';
import { RefitSplitWnd } from '../../../src/gems_crafting/camp/artisan/refit_split_wnd';
import { EnchanterView } from '../../../src/gems_crafting/camp/enchanter/enchanter_view';
import { RefinePoolWnd } from '../../../src/gems_crafting/camp/enchanter/refine_pool_wnd';
import { GemItemInfoWnd } from '../../../src/gems_crafting/gem/catalogue/gem_item_info_wnd';
import { GemComposeOpWnd } from '../../../src/gems_crafting/gem/compose/gem_compose_op_wnd';
import { GemInfoWnd } from '../../../src/gems_crafting/gem/detail/gem_info_wnd';
import { GemUpgradeWnd } from '../../../src/gems_crafting/gem/detail/gem_upgrade_wnd';
import { GemDisassembleWnd } from '../../../src/gems_crafting/gem/dismantle/gem_disassemble_wnd';
import { GemMgr } from '../../../src/gems_crafting/gem/gem_mgr';
import { Leader } from '../../../src/hero/role/leader';
import { PreviewRole } from '../../../src/hero/role/preview/preview_role';
import { PreviewRoleWnd } from '../../../src/hero/role/preview/preview_role_wnd';
import { RoleCreateView } from '../../../src/hero/role/role_create_view';
import { RoleListView } from '../../../src/hero/role/role_list_view';
import { RolePropWnd } from '../../../src/hero/role/sheet/role_prop_wnd';
import { SkillInfoWnd } from '../../../src/hero/skill/bar/skill_info_wnd';
import { SkillSelectWnd } from '../../../src/hero/skill/bar/skill_select_wnd';
import { SpInfoWnd } from '../../../src/hero/skill/specialize/sp_info_wnd';
import { SpPreviewWnd } from '../../../src/hero/skill/specialize/sp_preview_wnd';
import { SpecializeMgr } from '../../../src/hero/skill/specialize/specialize_mgr';
import { AdvDunBuffSchema } from '../../../src/messages/adventure_pb';
import { MessageID } from '../../../src/messages/message_id_pb';
import { DunBuff } from '../../../src/modes/adventure/dun_buff';
import { AdventureDungeonBuffChooseWnd } from '../../../src/modes/adventure/screens/adventure_dungeon_buff_choose_wnd';
import { AdventureDungeonInfoWnd } from '../../../src/modes/adventure/screens/adventure_dungeon_info_wnd';
import { AdventureGoldInfoWnd } from '../../../src/modes/adventure/screens/adventure_gold_info_wnd';
import { AdventureDunRewardView } from '../../../src/modes/reward/results/adventure_dun_reward_view';
import { AdventureGoldRewardView } from '../../../src/modes/reward/results/adventure_gold_reward_view';
import { BossRewardView } from '../../../src/modes/reward/results/boss_reward_view';
import { DungeonRewardView } from '../../../src/modes/reward/results/dungeon_reward_view';
import { OfflineRewardView } from '../../../src/modes/reward/results/offline_reward_view';
import { RewardTipsWnd } from '../../../src/modes/reward/results/reward_tips_wnd';
import { RewardView } from '../../../src/modes/reward/results/reward_view';
import { RiftRewardView } from '../../../src/modes/reward/results/rift_reward_view';
import { StageRewardView } from '../../../src/modes/reward/results/stage_reward_view';
import { RewardItem } from '../../../src/modes/reward/reward_item';
import { RKey } from '../../../src/modes/reward/reward_kinds';
import { RiftInfoWnd } from '../../../src/modes/rift/rift_info_wnd';
import { RiftSkillWnd } from '../../../src/modes/rift/rift_skill_wnd';
import { DungeonInfoWnd } from '../../../src/modes/stage/dungeons/dungeon_info_wnd';
import { RealmInfoWnd } from '../../../src/modes/stage/dungeons/realm_info_wnd';
import { StageInfoWnd } from '../../../src/modes/stage/screens/stage_info_wnd';
import { ConfirmResWnd } from '../../../src/screens/common/confirm_res_wnd';
import { DescTipsWnd } from '../../../src/screens/common/desc_tips_wnd';
import { ExchangeItemWnd } from '../../../src/screens/common/exchange_item_wnd';
import { FuncResConfirmWnd } from '../../../src/screens/common/func_res_confirm_wnd';
import { FunctionUnlockPanel } from '../../../src/screens/common/function_unlock_panel';

/**
 * A pair in the form that the Map constructor takes, so the lists of all the functions below can
 * be spread straight into the one Map of occasions().
 */
type Occasion = [url: string, args: unknown[]];

/**
 * Pairs a screen's address with arguments that the compiler checks against that screen's own
 * open(). When the parameters of an open() change, the entry here stops compiling instead of
 * failing in the page. The never[] in the constraint lets a screen with any parameter list pass.
 */
function on<T extends { open(...args: never[]): unknown }>(
  screen: (new () => T) & { readonly URL: string },
  ...args: Parameters<T['open']>
): Occasion {
  return [screen.URL, args];
}

/**
 * Throws at once, so that no screen is opened with nothing to show. The test is for falsiness, so
 * 0, an empty string and false count as lacking too, not only null and undefined.
 */
function some<T>(thing: T | null | undefined): T {
  if (!thing) throw new Error('The player lacks something that a screen shows');
  return thing;
}

/**
 * Fills the places where a screen wants a callback; whatever the screen reports through it has no
 * effect.
 */
const ignore = () => {};

/** The local server gives no runes. */
export const outOfReach = [
  AffixBookInfoWnd,
  AffixBookComposeView,
  AffixBookRefineWnd,
  AffixBookWearMultiTarChooseWnd,
];

/**
 * Needs a Leader that is already filled, so the player must have entered the game before. It is
 * asynchronous only because the role preview is built from an answer of the server.
 */
async function hero(): Promise<Occasion[]> {
  const { playerChar, career, skillBar } = Leader.inst;
  // Only the first tree is taken. It must exist and hold at least one skill, since both windows of
  // specialization below are opened from it.
  const [tree] = SpecializeMgr.inst.getAllSpSkData();
  // The player asks for himself: with his own uid and career the server has a role to describe,
  // and no second player is needed.
  const self = { Uid: some(Player.inst.uid), RoleCareer: career };
  const { reply } = await rpcCall(MessageID.C2S_FETCH_PLAYER_ROLE, self);
  // The reply passes through some(), so an answer without a body ends the preparation here and not
  // later inside the preview window.
  return [
    on(RoleListView, ignore),
    on(RoleCreateView, ignore),
    on(RolePropWnd, playerChar),
    on(PreviewRoleWnd, new PreviewRole(some(reply))),
    on(SkillInfoWnd, skillBar.basicSkill, 1),
    on(SkillSelectWnd, 2),
    on(SpInfoWnd, tree.getAllSkills()[0], false),
    on(SpPreviewWnd, tree.toPlan(), career),
  ];
}

/**
 * Takes everything from what the player owns, so he must have at least two worn pieces with rare
 * 5, one gem and one selectable item in the bag.
 */
function belongings(): Occasion[] {
  // The order of getRoleEquips decides: the first match serves every window about equipment, and
  // the second is used only as the other side of the comparison.
  const [first, second] = EquipMgr.inst.getRoleEquips().filter(piece => piece.rare === 5);
  const gem = some(GemMgr.inst.getAllGem()[0]);
  // Walks the ids of the item table in their order and stops at the first one that the bag has and
  // that is selectable. Ids without an item in the bag are passed over by the optional chaining.
  const box = some(Data.item_config.keys.map(id => BagMgr.inst.getItem(id)).find(item => item?.selectable));
  // The last entry is written as a bare pair, because that window keeps its address in ADDRESS and
  // so does not fit on(), which reads URL. Its arguments are therefore not compared with open() by
  // the compiler, and have to be kept in step by hand.
  return [
    on(EquipInfoWnd, first.allPos[0], first),
    on(EquipCmpWnd, first.allPos[0], first, second),
    on(EquipChooseWnd, { rareLimit: 0, rareEqual: 0, careerFit: false, levelLimit: 0 }),
    on(EnchanterView, first),
    on(RefinePoolWnd, Array(12).fill('攻击 +10%')),
    on(RefitSplitWnd, first),
    on(ItemInfoWnd, box, 0, '', true),
    on(RewardSelectWnd, box.id, box.rewardTbl, box.selectCnt),
    on(GemInfoWnd, gem),
    on(GemItemInfoWnd, gem),
    on(GemUpgradeWnd, gem),
    on(GemDisassembleWnd, gem),
    [GemComposeOpWnd.ADDRESS, [gem, false, ignore]],
  ];
}

/**
 * The caller passes the items in, so that the reward screens here and the windows of dealings()
 * show the same RewardItem objects.
 */
function modes(items: RewardItem[]): Occasion[] {
  const { adventure, dungeon, rift, stage } = Leader.inst;
  // One message for each id in the buff table, each at level 1 of 5, made in the form in which the
  // server would send it.
  const picks = Data.adventure_dungeon_buff.keys.map(Id =>
    create(AdvDunBuffSchema, { Id, CurLv: 1, MaxLv: 5 }),
  );
  // The choice window gets only the first three of these, while the adventure's reward screen gets
  // the whole list.
  const buffs = DunBuff.readAll(picks);
  // Shared by the stage and the rift reward, both shown as victories. The same items appear twice
  // in it, as the ordinary and as the extra reward.
  const outcome = { won: true, result: null, items, extraItems: items };
  // The gold adventure, the dungeon adventure and the highest unlocked rift go through some(): a
  // player who lacks one of them stops the whole preparation, not just that one screen.
  return [
    on(StageInfoWnd, stage.showStageId),
    on(DungeonInfoWnd, dungeon.minDunId),
    on(RealmInfoWnd, Data.boss_config.keys[0]),
    on(AdventureGoldInfoWnd, some(adventure.gold)),
    on(AdventureDungeonInfoWnd, some(adventure.dun)),
    on(AdventureDungeonBuffChooseWnd, buffs.slice(0, 3)),
    on(RiftInfoWnd, some(rift.maxUnlockRift)),
    on(RiftSkillWnd, rift.skills),
    on(RewardView, items),
    on(RewardTipsWnd, items.slice(0, 4)),
    on(OfflineRewardView, 3600, items),
    on(BossRewardView, items),
    on(StageRewardView, outcome),
    on(RiftRewardView, outcome),
    on(DungeonRewardView, items, items, 60, dungeon.minDunId),
    on(AdventureGoldRewardView, true, '10', items),
    on(AdventureDunRewardView, true, buffs, items),
  ];
}

async function dealings(items: RewardItem[]): Promise<Occasion[]> {
  // Only the first mail is opened; with an empty mailbox some() throws below.
  const [mail] = await MailMgr.inst.fetchMail();
  // Three items at least are expected from the caller: the exchange windows take the first, and
  // the confirmation takes the first three.
  return [
    on(MailInfoWnd, some(mail)),
    on(PayConfirmWnd, Tier.Advanced, BattlePassMgr.inst.jade),
    on(ExchangeItemWnd, items[0], ResType.T_JADE, 10, 5),
    on(ExchangeGemWnd, items[0], ResType.T_JADE, 10, 5),
    on(ConfirmResWnd, '确认', ResType.T_JADE, 10),
    on(FuncResConfirmWnd, '确认', '确认', items.slice(0, 3)),
    on(DescTipsWnd, ResType.T_JADE),
    on(FunctionUnlockPanel, UnlockFuncId.CAMP),
  ];
}

/**
 * Answers the arguments of open() by screen address. measure() in screens.ts looks each address up
 * here and opens a screen that is missing from the Map with no arguments. One failure in any of
 * the four parts rejects the whole.
 */
export async function occasions(): Promise<Map<string, unknown[]>> {
  // Three each of the first 15 items in the table. Where read gives null or undefined, the empty
  // array makes flatMap drop that id, so the list may be shorter than 15.
  const items = Data.item_config.keys.slice(0, 15).flatMap(id => RewardItem.read(RKey.K_ITEM, id, 3) ?? []);
  // The parts run one after another, from left to right: the hero's answer has come before the
  // belongings are read, and the mail is fetched last. If two pairs had the same address, the
  // later one would win.
  return new Map([...(await hero()), ...belongings(), ...modes(items), ...(await dealings(items))]);
}
