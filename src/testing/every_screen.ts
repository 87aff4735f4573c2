// For whoever opens all screens of a late player: brings them in, and tells what they are opened with.

import { create } from '@bufbuild/protobuf';
import { Data } from '../core/config/data';
import { PrivacyDetailWnd } from '../core/login/privacy_detail_wnd';
import { RatingHelpWnd } from '../core/login/rating_help_wnd';
import { rpcCall } from '../core/network/rpc';
import { Player } from '../core/player/player';
import { ResType } from '../core/player/res_type';
import { BagMgr } from '../equipment/bag/bag_mgr';
import { ItemInfoWnd } from '../equipment/bag/windows/item_info_wnd';
import { RewardSelectWnd } from '../equipment/bag/windows/reward_select_wnd';
import { EquipMgr } from '../equipment/equip/equip_mgr';
import { EquipChooseWnd } from '../equipment/equip/windows/equip_choose_wnd';
import { EquipCmpWnd } from '../equipment/equip/windows/equip_cmp_wnd';
import { EquipInfoWnd } from '../equipment/equip/windows/equip_info_wnd';
import { BattlePassMgr } from '../features/battlepass/battle_pass_mgr';
import { Tier } from '../features/battlepass/bp_level_data';
import { PayConfirmWnd } from '../features/battlepass/pay_confirm_wnd';
import { UnlockFuncId } from '../features/home/unlock_func_id';
import { MailInfoWnd } from '../features/mail/mail_info_wnd';
import { MailMgr } from '../features/mail/mail_mgr';
import { ExchangeGemWnd } from '../features/shop/exchange/exchange_gem_wnd';
import { type Screen, type ScreenClass, ScreenManager } from '../framework/screens';
import { AffixBook } from '../gems_crafting/affbook/affix_book';
import { AffixBookInfoWnd } from '../gems_crafting/affbook/screens/affix_book_info_wnd';
import { AffixBookWearMultiTarChooseWnd } from '../gems_crafting/affbook/screens/affix_book_wear_multi_tar_choose_wnd';
import { RefitSplitWnd } from '../gems_crafting/camp/artisan/refit_split_wnd';
import { EnchanterView } from '../gems_crafting/camp/enchanter/enchanter_view';
import { RefinePoolWnd } from '../gems_crafting/camp/enchanter/refine_pool_wnd';
import { GemItemInfoWnd } from '../gems_crafting/gem/catalogue/gem_item_info_wnd';
import { GemComposeOpWnd } from '../gems_crafting/gem/compose/gem_compose_op_wnd';
import { GemInfoWnd } from '../gems_crafting/gem/detail/gem_info_wnd';
import { GemUpgradeWnd } from '../gems_crafting/gem/detail/gem_upgrade_wnd';
import { GemDisassembleWnd } from '../gems_crafting/gem/dismantle/gem_disassemble_wnd';
import { GemMgr } from '../gems_crafting/gem/gem_mgr';
import { Leader } from '../hero/role/leader';
import { PreviewRole } from '../hero/role/preview/preview_role';
import { PreviewRoleWnd } from '../hero/role/preview/preview_role_wnd';
import { RoleCreateView } from '../hero/role/role_create_view';
import { RoleListView } from '../hero/role/role_list_view';
import { RolePropWnd } from '../hero/role/sheet/role_prop_wnd';
import { SkillInfoWnd } from '../hero/skill/bar/skill_info_wnd';
import { SkillSelectWnd } from '../hero/skill/bar/skill_select_wnd';
import { SpInfoWnd } from '../hero/skill/specialize/sp_info_wnd';
import { SpPreviewWnd } from '../hero/skill/specialize/sp_preview_wnd';
import { SpecializeMgr } from '../hero/skill/specialize/specialize_mgr';
import { Button } from '../kit/controls/button';
import { List } from '../kit/lists/list';
import { Component } from '../kit/objects/component';
import type { KitObject } from '../kit/objects/object';
import { AdvDunBuffSchema } from '../messages/adventure_pb';
import { AffixBookSchema } from '../messages/affbook_pb';
import { MessageID } from '../messages/message_id_pb';
import { DunBuff } from '../modes/adventure/dun_buff';
import { AdventureDungeonBuffChooseWnd } from '../modes/adventure/screens/adventure_dungeon_buff_choose_wnd';
import { AdventureDungeonInfoWnd } from '../modes/adventure/screens/adventure_dungeon_info_wnd';
import { AdventureGoldInfoWnd } from '../modes/adventure/screens/adventure_gold_info_wnd';
import { AdventureDunRewardView } from '../modes/reward/results/adventure_dun_reward_view';
import { AdventureGoldRewardView } from '../modes/reward/results/adventure_gold_reward_view';
import { BossRewardView } from '../modes/reward/results/boss_reward_view';
import { DungeonRewardView } from '../modes/reward/results/dungeon_reward_view';
import { OfflineRewardView } from '../modes/reward/results/offline_reward_view';
import { RewardTipsWnd } from '../modes/reward/results/reward_tips_wnd';
import { RewardView } from '../modes/reward/results/reward_view';
import { RiftRewardView } from '../modes/reward/results/rift_reward_view';
import { StageRewardView } from '../modes/reward/results/stage_reward_view';
import { RewardItem } from '../modes/reward/reward_item';
import { RKey } from '../modes/reward/reward_kinds';
import { RiftInfoWnd } from '../modes/rift/rift_info_wnd';
import { RiftSkillWnd } from '../modes/rift/rift_skill_wnd';
import { DungeonInfoWnd } from '../modes/stage/dungeons/dungeon_info_wnd';
import { RealmInfoWnd } from '../modes/stage/dungeons/realm_info_wnd';
import { StageInfoWnd } from '../modes/stage/screens/stage_info_wnd';
import { BaseView } from '../screens/base_view';
import { BaseWindow } from '../screens/base_window';
import { ConfirmResWnd } from '../screens/common/confirm_res_wnd';
import { DescTipsWnd } from '../screens/common/desc_tips_wnd';
import { ExchangeItemWnd } from '../screens/common/exchange_item_wnd';
import { FuncResConfirmWnd } from '../screens/common/func_res_confirm_wnd';
import { FunctionUnlockPanel } from '../screens/common/function_unlock_panel';

/**
 * The glob gives one import function for each package.ts two directories below src, keyed by its
 * path. It runs none of these modules itself; loadAreas does that by calling the functions.
 */
const areas = import.meta.glob<{ load(): Promise<boolean> }>('../*/*/package.ts');

/** Brings everything that is loaded only when it is needed. False when something is missing. */
export async function loadAreas(): Promise<boolean> {
  // One area after another: the first `false` ends the loop, and the areas behind it are neither
  // imported nor loaded here. A `load` that rejects makes the whole call reject instead.
  for (const area of Object.values(areas)) {
    const { load } = await area();
    if (!(await load())) return false;
  }
  return true;
}

/** The classes of all windows and views but the launch's own, which no area opens. */
export async function screenClasses(): Promise<ScreenClass[]> {
  // Files are found by the end of their name, at any depth: `home_view.ts` and `mail_info_wnd.ts`
  // match, `function_unlock_panel.ts` does not. The pattern with a leading `!` takes its files out
  // again.
  const files = import.meta.glob<Record<string, ScreenClass>>([
    '../**/*_{wnd,view}.ts',
    '!../core/launch/**',
  ]);
  const modules = await Promise.all(Object.values(files).map(load => load()));
  // Each export is tested, whatever it is. One without a `prototype` drops out, because `undefined
  // instanceof` a class is false, but one that is null or undefined would throw in the
  // destructuring. No class counts as its own subclass, since its prototype is no instance of it.
  return modules
    .flatMap(module => Object.values(module))
    .filter(({ prototype }) => prototype instanceof BaseWindow || prototype instanceof BaseView);
}

/** Opens whatever screen has this address. */
export function openAt(URL: string, args: unknown[] = []): Promise<Screen> {
  // An address and a prototype stand in for the class, so the caller need not import it.
  // BaseView's prototype is handed over for windows as well.
  return ScreenManager.inst.open({ URL, prototype: BaseView.prototype }, ...args);
}

/** Taps each tab once, with those that only another tab brings into view. What is chosen already needs no tap. */
export async function tapTabs(
  screen: KitObject,
  tap: (tab: Button) => Promise<unknown>,
  known = new Set<Button>(),
): Promise<void> {
  const tabs = tabsIn(screen);
  // Marked before the first tap, because a tap can move the selection. With A selected beside B
  // and C, A is never tapped, B is, and the call nested after B taps C; the outer loop then finds
  // C known.
  for (const tab of tabs) if (tab.selected) known.add(tab);
  for (const tab of tabs) {
    // `tabs` was gathered before the taps, and a tap may have disposed some of them.
    if (known.has(tab) || tab.disposed) continue;
    // This has to come before the tap and the nested call. Otherwise a tab that does not become
    // selected would be tapped again by each nested call, without end.
    known.add(tab);
    await tap(tab);
    // The nested call gathers the tabs anew and shares `known`, so it takes only those not met
    // yet. They are told apart as objects: a tab that is built again counts as a new one.
    await tapTabs(screen, tap, known);
  }
}

/**
 * An object that is invisible, hidden or disposed cuts off all that is below it. A button ends the
 * way down too, so a radio button inside another button is not found. Virtual lists are passed
 * over with their cells, while plain lists are searched.
 */
function tabsIn(object: KitObject): Button[] {
  if (!object.visible || object.hidden || object.disposed) return [];
  if (object instanceof Button) return object.mode === 'radio' ? [object] : [];
  return object instanceof Component && !(object instanceof List && object.virtual)
    ? object.children.flatMap(tabsIn)
    : [];
}

type Occasion = [url: string, args: unknown[]];

/**
 * Pairs a screen's address with arguments that the compiler checks against the screen's own
 * `open`. When those parameters change, the type check points to the call here.
 */
function on<T extends { open(...args: never[]): unknown }>(
  screen: (new () => T) & { readonly URL: string },
  ...args: Parameters<T['open']>
): Occasion {
  return [screen.URL, args];
}

/**
 * Throws while the arguments are gathered, before a screen is opened with them, rather than
 * letting null reach a window. The test is for truth, so 0 and an empty string throw too.
 */
function some<T>(thing: T | null | undefined): T {
  if (!thing) throw new Error('The player lacks something that a screen shows');
  return thing;
}

const ignore = () => {};

async function hero(): Promise<Occasion[]> {
  const { playerChar, career, skillBar } = Leader.inst;
  const [tree] = SpecializeMgr.inst.getAllSpSkData();
  const self = { Uid: some(Player.inst.uid), RoleCareer: career };
  const { reply } = await rpcCall(MessageID.C2S_FETCH_PLAYER_ROLE, self);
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

async function belongings(): Promise<Occasion[]> {
  // The getters below answer without waiting, so both fetches have to be done first.
  await EquipMgr.inst.fetchRoleEquips();
  await GemMgr.inst.fetchRoleGems();
  // The player has to own at least two pieces whose `rare` is 5: `allPos` is read from the first,
  // and the comparing window takes both.
  const [first, second] = EquipMgr.inst.getRoleEquips().filter(piece => piece.rare === 5);
  const gem = some(GemMgr.inst.getAllGem()[0]);
  // The first item in the order of the config that the bag holds and that is selectable. Ids that
  // the bag lacks are passed over by `?.`, and `some` throws when none is left.
  const box = some(Data.item_config.keys.map(id => BagMgr.inst.getItem(id)).find(item => item?.selectable));
  // The local server gives no runes.
  const rune = new AffixBook(create(AffixBookSchema, { ConfigId: 1004, Float: 0.25, Rare: 2, EqType: 59 }));
  // The last pair is written by hand, as its address comes from `ADDRESS` while `on` reads `URL`.
  // The compiler therefore does not check its arguments against `open`.
  return [
    on(AffixBookInfoWnd, rune),
    on(AffixBookWearMultiTarChooseWnd, first, second, ignore),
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

function modes(items: RewardItem[]): Occasion[] {
  const { adventure, dungeon, rift, stage } = Leader.inst;
  const picks = Data.adventure_dungeon_buff.keys.map(Id =>
    create(AdvDunBuffSchema, { Id, CurLv: 1, MaxLv: 5 }),
  );
  // This list is also set on the player's live `adventure.dun`, a change that outlasts this call.
  // The dungeon's info window gets that same object, so it is opened with these buffs.
  const buffs = DunBuff.readAll(picks);
  // As in the middle of a run.
  some(adventure.dun).buffs = buffs;
  const outcome = { won: true, result: null, items, extraItems: items };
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
  const [mail] = await MailMgr.inst.fetchMail();
  return [
    on(MailInfoWnd, some(mail)),
    on(PayConfirmWnd, Tier.Advanced, BattlePassMgr.inst.jade),
    on(ExchangeItemWnd, items[0], ResType.T_JADE, 10, 5),
    on(ExchangeGemWnd, items[0], ResType.T_JADE, 10, 5),
    on(ConfirmResWnd, '确认', ResType.T_JADE, 10),
    on(FuncResConfirmWnd, '确认', '确认', items.slice(0, 3)),
    on(DescTipsWnd, ResType.T_JADE),
    on(PrivacyDetailWnd, '用户协议', [3000001], false, ignore),
    on(RatingHelpWnd, '适龄提示', '适合8周岁以上的玩家'),
    on(FunctionUnlockPanel, UnlockFuncId.CAMP),
  ];
}

/** By address, for the screens that need something. */
export async function occasions(): Promise<Map<string, unknown[]>> {
  // Where `read` gives null, `?? []` makes flatMap drop the id, so fifteen ids can yield fewer
  // items. The screens that take `items[0]` need at least one.
  const items = Data.item_config.keys.slice(0, 15).flatMap(id => RewardItem.read(RKey.K_ITEM, id, 3) ?? []);
  // The groups are gathered one after another, and a later entry would replace an earlier one with
  // the same address. For a screen without an entry `get` gives undefined, which openAt turns into
  // no arguments.
  return new Map([...(await hero()), ...(await belongings()), ...modes(items), ...(await dealings(items))]);
}
