import { PlayerChar } from '../../battle/hero/player_char';
import { Data } from '../../core/config/data';
import { DEFAULT_AVATAR_URL } from '../../core/define';
import { restartBecause } from '../../core/misc/game_control';
import { formatStr, longToNumber } from '../../core/misc/values';
import { sdkStatisticBehavior, sdkStatisticUserSet } from '../../core/native/analytics';
import { ENDED } from '../../core/network/calls';
import { repeatableCall, replyOf, request } from '../../core/network/request';
import { rpcCall } from '../../core/network/rpc';
import { Player } from '../../core/player/player';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { BagMgr } from '../../equipment/bag/bag_mgr';
import type { Equip } from '../../equipment/equip/equip';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import type { EquipPos } from '../../equipment/equip/positions';
import { changeEquip } from '../../equipment/equip/wearing';
import { ActivityMgr } from '../../features/activity/activity_mgr';
import { BattlePassMgr } from '../../features/battlepass/battle_pass_mgr';
import { ShopMgr } from '../../features/shop/shop_mgr';
import { Lock } from '../../framework/async';
import { callSafely, logError } from '../../framework/callbacks';
import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import { dropInst, singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import { TipToaster } from '../../framework/tips';
import { ForgeMgr } from '../../gems_crafting/camp/artisan/forge_mgr';
import { CampMgr } from '../../gems_crafting/camp/camp_mgr';
import { GemMgr } from '../../gems_crafting/gem/gem_mgr';
import { MessageID } from '../../messages/message_id_pb';
import type { Role, RoleBrief, RoleBuyInfo } from '../../messages/role_pb';
import { AdventureMgr } from '../../modes/adventure/adventure_mgr';
import { followOpenBattle } from '../../modes/open_battle';
import { RiftMgr } from '../../modes/rift/rift_mgr';
import { DungeonMgr } from '../../modes/stage/dungeons/dungeon_mgr';
import { RealmMgr } from '../../modes/stage/dungeons/realm_mgr';
import { StageMgr } from '../../modes/stage/stage_mgr';
import { AdvertMgr } from '../../platforms/advert/advert_mgr';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { BuffMgr } from '../buff/buff_mgr';
import { Stype } from '../skill/consts';
import { SkillBar } from '../skill/skill_bar';
import { grp2Skills, roleGrp2Skills, unlockLevel2Grp } from '../skill/skill_tables';
import { SpecializeMgr } from '../skill/specialize/specialize_mgr';
import { TalentMgr } from '../talent/talent_mgr';
import { Career } from './career';
import { outside } from './outside';

const ONLINE_REPORT_S = 300;
/** From this role level on the player fills his skill bar himself. */
const MAX_AUTO_SKILL_LEVEL = 50;

type Receive = (role: Role, leader: Leader) => unknown;

interface Receiver {
  /** As the role enters the game. */
  readonly begin: Receive;
  /** After a new login, when anything may have changed: in place, since screens may be open and a battle may run. */
  readonly catchUp: Receive;
  /** Its part tells how much time has passed or is left, so it catches up after a sleep of the device too. */
  readonly isTimed?: boolean;
}

const both = (receive: Receive): Receiver => ({ begin: receive, catchUp: receive });
const timed = (receiver: Receiver): Receiver => ({ ...receiver, isTimed: true });

/**
 * Who gets which part of the role's record: every area that keeps one has its line here. The order matters: the career
 * is known first, and whatever the hero's numbers are made of comes before them.
 */
const receivers: readonly Receiver[] = [
  {
    begin: (role, leader) => role.Brief && leader.fill(role.Brief),
    catchUp: (role, leader) => role.Brief && leader.updateBrief(role.Brief),
  },
  timed(
    both((role, leader) => {
      leader.gameTime = longToNumber(role.Brief?.GameTime ?? 0n);
    }),
  ),
  both((role, leader) => role.BuyInfo && leader.updateBuyInfo(role.BuyInfo)),
  both(role => TalentMgr.inst.init(role.Talent)),
  { begin: role => EquipMgr.inst.init(role), catchUp: role => EquipMgr.inst.catchUp(role) },
  {
    begin: role => role.Forge && ForgeMgr.inst.init(role.Forge),
    catchUp: role => role.Forge && ForgeMgr.inst.update(role.Forge),
  },
  { begin: role => SpecializeMgr.inst.init(role), catchUp: role => SpecializeMgr.inst.update(role) },
  timed(both(role => AdvertMgr.inst.init(role.Adverts))),
  both((role, leader) => role.Stage && leader.stage.update(role.Stage)),
  both((role, leader) => role.Adventure && leader.adventure.update(role.Adventure)),
  both((role, leader) => role.Dungeon && leader.dungeon.init(role.Dungeon)),
  both((role, leader) => role.Realm && leader.realm.init(role.Realm)),
  timed(both((role, leader) => role.Rift && leader.rift.update(role.Rift))),
  timed({
    begin: role => role.ShopGoods && ShopMgr.inst.init(role.ShopGoods),
    catchUp: role => role.ShopGoods && ShopMgr.inst.update(role.ShopGoods),
  }),
  both(role => GemMgr.inst.update(role)),
  timed(both(role => role.Camp && CampMgr.inst.update(role.Camp))),
  both(role => role.ActBriefs && ActivityMgr.inst.updateBriefList(role.ActBriefs)),
  timed(both(role => BuffMgr.inst.init(role.Buffs))),
  both(role => BagMgr.inst.init(role.Items, role.ItemUse)),
  both((role, leader) => leader.skillBar.update(role.SkSet, leader.career)),
  {
    begin: (role, leader) => leader.playerChar.initWithLeader(role.SkSet),
    catchUp: (_role, leader) => leader.playerChar.onSkillChanged(),
  },
  {
    // A new role has reported none yet.
    begin: (role, leader) =>
      role.CombatVal > 0n && leader.playerChar.setCombatVal(longToNumber(role.CombatVal)),
    // Whoever has played the role meanwhile may have reported another one.
    catchUp: (_role, leader) => leader.playerChar.reportCombatVal(),
  },
  timed(both(role => role.OffBonus && CampMgr.inst.updateOfflineBonus(role.OffBonus))),
  {
    begin: (role, leader) => {
      leader.combatId = role.CombatId;
    },
    catchUp: role => followOpenBattle(role.CombatId),
  },
  both(role => Player.inst.updateResource(role.Resources)),
  both(role => role.MaxRes && ResourceMgr.inst.updateMaxRes(role.MaxRes)),
  both(role => HintMgr.inst.setHints(role.Hints)),
  both((_role, leader) => leader.checkCareerLevelHint()),
];

/** The role that the player plays. Each login makes a new one. */
export class Leader extends ObservableModel {
  @singleton static accessor inst: Leader;

  static resetInst(): void {
    dropInst(Leader)?.destroy();
  }

  @observable accessor career = Career.NONE;
  @observable accessor level = 0;
  /** Peak level. */
  @observable accessor plevel = 0;
  /** Career level. */
  @observable accessor clevel = 0;
  readonly maxCLevel = Data.career_level.keys.length;
  /** What the next role level and the next career level need. */
  maxExp = 0;
  maxCExp = 0;
  /** Seconds played. */
  gameTime = 0;
  /** Purchases of offline earnings. */
  @observable accessor restBuyOffBonusCnt = 0;
  maxBuyOffBonusCnt = 0;
  buyOffBonusJadePrice = 0;
  @observable accessor combatVal = 0;
  /** The battle that the server holds open, 0 for none. */
  combatId = 0;
  readonly stage = new StageMgr();
  readonly adventure = new AdventureMgr();
  readonly dungeon = new DungeonMgr();
  readonly realm = new RealmMgr();
  readonly rift = new RiftMgr();
  readonly skillBar = new SkillBar();
  readonly playerChar = new PlayerChar(this);
  private onlineSec = 0;
  /** New skills come one after another, so that each finds the slots as the last one left them. */
  private readonly newSkills = new Lock();
  /** So far. Of those that wait, the newest alone catches up: it finds all that the others would. */
  private relogins = 0;

  constructor() {
    super();
    TimerService.inst.add(1000 * ONLINE_REPORT_S, -1, this.reportOnlineTime, this);
  }

  private destroy(): void {
    TimerService.inst.remove(this.reportOnlineTime, this);
    this.dungeon.endCd();
    this.rift.untilRefresh.stop();
    this.playerChar.destroy();
  }

  initWithProto(role: Role): void {
    for (const { begin } of receivers) callSafely(logError, begin, undefined, role, this);
    Logger.log('Leader.initWithProto', this.career, this.level);
  }

  fill(brief: RoleBrief): void {
    this.career = brief.Career;
    this.updateLevels(brief);
  }

  updateBuyInfo(info: RoleBuyInfo): void {
    this.maxBuyOffBonusCnt = info.MaxBuyOfflineBonusCnt;
    this.buyOffBonusJadePrice = info.JadePrice;
    // Last: whoever hears of it reads the other two.
    this.restBuyOffBonusCnt = info.RestBuyOfflineBonusCnt;
  }

  /** The server tells of every role of the account; only this one counts here. */
  updateBrief(brief: RoleBrief): void {
    if (brief.Career !== this.career) return;
    const { level, plevel, clevel } = this;
    this.updateLevels(brief);
    if (this.level > level) this.onLevelUp();
    if (this.plevel > plevel) this.onPLevelUp();
    if (this.clevel > clevel) this.onCLevelUp();
  }

  private updateLevels(brief: RoleBrief): void {
    // Whoever watches a level may ask at once what the next one needs.
    this.maxExp = longToNumber(brief.MaxExp);
    this.maxCExp = longToNumber(brief.MaxCExp);
    this.level = brief.Level;
    this.clevel = brief.CLevel;
    this.plevel = brief.PLevel;
  }

  /** To be called after every change of what the hero's numbers are made of. */
  recalculate(): void {
    this.playerChar.calculate();
  }

  /** Wears the piece, or with null takes off what is there. Whether anything has changed. */
  changeEquip(pos: EquipPos, eq: Equip | null): Promise<boolean> {
    return changeEquip(pos, eq);
  }

  onQuitCombat(): void {
    this.combatId = 0;
    this.playerChar.onCombatStop();
  }

  private onLevelUp(): void {
    outside.playSound?.('levelup');
    this.playerChar.refresh();
    if (this.playerChar.liveEntity) {
      this.playerChar.addEffect({ effName: 'levelup', size: { width: 200, height: 200 }, isBehind: true });
    }
    this.unlockSkills();
    TipToaster.inst.tip(formatStr('等级提升：{0}', this.level));
    this.reportLevel();
    this.checkCareerLevelHint();
  }

  private onPLevelUp(): void {
    outside.playSound?.('levelup');
    this.playerChar.refresh();
    TipToaster.inst.tip(formatStr('巅峰等级提升：{0}', this.plevel));
  }

  private onCLevelUp(): void {
    outside.playSound?.('clevelup');
    this.playerChar.refresh();
    this.checkCareerLevelHint();
  }

  reportLevel(): void {
    const text = formatStr('{0}级', this.level);
    sdkStatisticBehavior('Level_stp', { Level_stp_sentiment: text });
    sdkStatisticUserSet({ Character_level: text });
  }

  /** Tells of the skills that open at the new level, and puts them on the bar while there is room. */
  private unlockSkills(): void {
    const own = roleGrp2Skills.getValue(this.career);
    for (const group of new Set(unlockLevel2Grp.getValue(this.level))) {
      const skillId = own?.contains(group) ? grp2Skills.getValue(group)?.[0] : undefined;
      const skill = skillId && Data.skill.get(skillId);
      if (!skill) continue;
      TipToaster.inst.tip(formatStr('解锁技能：{0}', skill.name));
      void this.newSkills.run(() => this.tryAutoEquipNewSkill(skill._id_));
    }
  }

  private async tryAutoEquipNewSkill(skillId: number): Promise<void> {
    const { skillBar } = this;
    const skill = Data.skill.get(skillId);
    if (!skill || this.level >= MAX_AUTO_SKILL_LEVEL || skillBar.posOf(skillId)) return;
    if (skill.stype === Stype.BAS && skillBar.basicSkill) return;
    if (!skillBar.freePos) return;
    await skillBar.changeSkill(skillBar.freePos, skillId);
    if (skillBar.posOf(skillId)) TipToaster.inst.tip(formatStr('已设置{0}到技能栏', skill.name));
  }

  /** The new level comes with the server's next brief. */
  cLevelUp(): Promise<boolean> {
    return request('cLevelUp', MessageID.C2S_CAREER_LEVEL_UP);
  }

  /** The red dot tells that the player can pay for the next career level. */
  checkCareerLevelHint(): void {
    const next = this.clevel < this.maxCLevel ? Data.career_level.get(this.clevel) : undefined;
    const gold = ResourceMgr.inst.getResource(ResType.T_GOLD);
    const affordable = next !== undefined && this.level >= next.level && gold >= next.gold;
    HintMgr.inst.setHint(HintType.HtCareerLevel, affordable ? 1 : 0);
  }

  getRoleAvatar(): string {
    return `${DEFAULT_AVATAR_URL}${this.career}`;
  }

  /** The player's own picture, if he has one. */
  getPlayerAvatar(): string {
    return Player.inst.avatarUrl || this.getRoleAvatar();
  }

  /**
   * Brings the client to where a fresh login would find it: answers may have been lost, and somebody else may have played
   * the role. When the connection is lost again meanwhile, the next login does all this, and the player, who has asked
   * for nothing, reads nothing of it.
   */
  onRelogin(): Promise<void> {
    const relogin = ++this.relogins;
    // The server tells of a new level first: the skills that it brings wait for the bar, which comes with the record.
    return this.newSkills.run(async () => {
      if (relogin === this.relogins) await this.catchUp();
    });
  }

  private async catchUp(): Promise<void> {
    // The player still chooses his role.
    if (this.career === Career.NONE) return;
    // These answers are short, and the record is long.
    await CampMgr.inst.fetchOfflineBonus();
    const call = rpcCall(MessageID.C2S_FETCH_AFT_RELOGIN_INFO, null, true, false);
    const info = await replyOf('onRelogin.fetchAftReloginInfo', call);
    if (info) Player.inst.updateResource(info.RoleResources);
    const wanted = { Career: this.career };
    // Asked for again when it is lost: the skills that wait would find the old bar.
    const { errcode, reply } = await repeatableCall(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, wanted);
    if (reply) for (const { catchUp } of receivers) callSafely(logError, catchUp, undefined, reply, this);
    else if (errcode !== ENDED) await restartBecause('角色数据已更新，请重新进入游戏');
  }

  /**
   * After a sleep of the device through which the connection has lived. Pushes have told what has changed, but the client
   * has counted no time: it is told anew how much has passed or is left. The player goes on meanwhile, and reads nothing
   * of it.
   */
  async onWake(): Promise<void> {
    // The player still chooses his role.
    if (this.career === Career.NONE) return;
    const call = rpcCall(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, { Career: this.career }, false, false);
    const role = await replyOf('onWake', call);
    if (!role) return;
    for (const { isTimed, catchUp } of receivers) {
      if (isTimed) callSafely(logError, catchUp, undefined, role, this);
    }
    await BattlePassMgr.inst.onWake();
  }

  private reportOnlineTime(): void {
    this.onlineSec += ONLINE_REPORT_S;
    sdkStatisticBehavior('Online', { onlineMinute: Math.round(this.onlineSec / 60) });
  }
}
