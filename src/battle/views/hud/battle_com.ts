/*
 * Surrounds the battle map with the hero's bars, skills and statuses, and the battle's title,
 * progress and times. `init` has to come first: it makes the bars and binds what outlasts a
 * battle, the leader and his resources. `startCombat` then fixes the battle, arranges the page for
 * its type and binds the battle's own models. After that observers write each change to the page,
 * while the damage rate is polled by a timer.
 */
import { formatStr } from '../../../core/misc/values';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { SettingWnd } from '../../../features/settings/setting_wnd';
import { ModelBinding, observes } from '../../../framework/binding';
import { clamp } from '../../../framework/geometry';
import { ScreenManager } from '../../../framework/screens';
import { bigNumber } from '../../../framework/text';
import { TimerService } from '../../../framework/timers';
import * as gem from '../../../gems_crafting/gem';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import { getCareerName } from '../../../hero/role/career';
import { Leader } from '../../../hero/role/leader';
import { RolePropWnd } from '../../../hero/role/sheet/role_prop_wnd';
import { MIN_ROLE_SKILL_POS } from '../../../hero/skill/consts';
import { DpsWnd } from '../../../hero/skill/statistics/dps_wnd';
import { build } from '../../../kit/packages/binding';
import { CombatType } from '../../../messages/battle_pb';
import * as adventure from '../../../modes/adventure';
import { AdvDun } from '../../../modes/adventure/adventures';
import { AdventureDungeonBuffWnd } from '../../../modes/adventure/screens/adventure_dungeon_buff_wnd';
import { UI_battle_com_new } from '../../../screen_bindings/home';
import { showExpAsNumbers } from '../../../screens/common/exp_bar';
import { onPress } from '../../../screens/press';
import type { Combat } from '../../combat';
import { CombatFlow } from '../../combat_flow';
import { MySide } from '../../fighters/my_side';
import { PlayerChar } from '../../hero/player_char';
import { MapEventData } from '../../map/map_event_data';
import { MapMgr } from '../../map/map_mgr';
import { StatisticCollect } from '../../skills/statistics/statistic_collect';
import { StatusIcons } from '../fighters/status_icons';
import type { MapCom } from '../map/map_com';
import { LaggingBar } from './lagging_bar';
import { isTraining, titlesOf } from './titles';

const DPS_MS = 1000;
const STATUS_ICON_SIZE = 32;

/** The page of one battle: its map, and around it how the hero and the battle stand. It only watches. */
export class BattleCom extends UI_battle_com_new {
  static override create(): BattleCom {
    return build(BattleCom.URL, BattleCom);
  }

  private combat: Combat | null = null;
  private readonly hero = Leader.inst.playerChar;
  /**
   * These three are made in `init`. Observers of the hero use them, so `startCombat` must not bind
   * him before that.
   */
  declare private life: LaggingBar;
  declare private resource: LaggingBar;
  declare private statuses: StatusIcons;

  get mapCom(): MapCom {
    return this.m_map;
  }

  init(): void {
    // A loss of 60 life glides for 0.3 seconds, being more than 50; a loss of 40 takes 0.15. The
    // resource has smaller limits of its own.
    this.life = new LaggingBar(this.m_hp, 50, 0.15);
    this.resource = new LaggingBar(this.m_sp, 20, 0.1);
    this.statuses = new StatusIcons(this.m_list_buff, STATUS_ICON_SIZE);
    showExpAsNumbers(this.m_exp);
    onPress(this.m_btn_quit, () => CombatFlow.inst.surrender());
    onPress(this.m_btn_dps, () => ScreenManager.inst.open(DpsWnd));
    onPress(this.m_avatar, () => ScreenManager.inst.open(RolePropWnd, this.hero));
    onPress(this.m_btn_setting, () => ScreenManager.inst.open(SettingWnd));
    onPress(this.m_btn_sk, showDungeonBuffs);
    this.bindSkills();
    ModelBinding.bind(this, ResourceMgr.inst);
    ModelBinding.bind(this, Leader.inst);
  }

  /**
   * Picks up a battle that is already running when the page gets the focus. Coming back again does
   * no harm, as `startCombat` ignores a second call.
   */
  onFocus(): void {
    const { combat } = CombatFlow.inst;
    if (combat) this.startCombat(combat);
  }

  /** Only the first battle counts. */
  startCombat(combat: Combat): void {
    if (this.combat) return;
    this.combat = combat;
    const isRift = combat.type === CombatType.RIFT;
    const lives = CombatFlow.inst.curMapData;
    // The short title goes to the map's label, the full one to the page.
    [this.m_map_title.title, this.m_title.text] = titlesOf(combat);
    this.m_level_pro.visible = !isRift && !isTraining(combat);
    this.m_life.visible = lives !== null;
    this.m_rift.visible = isRift;
    this.m_rift.bind(isRift ? combat : null);
    this.m_map.bind(combat);
    // Where the observers below get their values: progress from the map, bars and statuses from
    // the hero, time and revival from his side, then the lives, and the buff count of the
    // adventure.
    for (const model of [MapMgr.inst, this.hero, combat.mside, lives, Leader.inst.adventure.dun]) {
      ModelBinding.bind(this, model);
    }
    // Called once by hand, since the timer fires for the first time only after a second.
    this.showDps();
    TimerService.inst.add(DPS_MS, -1, this.showDps, this);
  }

  private bindSkills(): void {
    const buttons = [this.m_skill1, this.m_skill2, this.m_skill3, this.m_skill4, this.m_skill5];
    // The buttons take consecutive positions, from `MIN_ROLE_SKILL_POS` for the first to 4 more
    // for the fifth.
    for (const [index, button] of buttons.entries()) button.bind(MIN_ROLE_SKILL_POS + index);
  }

  // The hero

  @observes(() => Leader, 'level', 'career')
  protected showRole(): void {
    const leader = Leader.inst;
    this.m_level.text = `${leader.level}级 ${getCareerName(leader.career)}`;
    this.m_avatar.icon = leader.getRoleAvatar();
    // The maximum changes with the level, so it is set here as well as in `showExp`, whichever of
    // the two is called first.
    this.m_exp.max = leader.maxExp;
  }

  /**
   * Without an earlier value there is nothing to glide from, so the first one is set at once.
   */
  @observes(() => ResourceMgr, 'exp')
  protected showExp(exp: number, before?: number): void {
    this.m_exp.max = Leader.inst.maxExp;
    if (before === undefined) this.m_exp.value = exp;
    else this.m_exp.tweenValue(exp, 0.1);
    if (BuffMgr.inst.isExp()) this.tra_exp.play();
  }

  /**
   * Sets value and maximum together and without a glide. `showLife` and `showResource` move only
   * the value, so a new maximum reaches the bars from here.
   */
  @observes(() => PlayerChar, 'propSig', 'career')
  protected resetBars(): void {
    const { hero } = this;
    this.life.set(hero.hp, hero.getPropVal('THP'));
    this.resource.set(hero.sp, hero.maxSp);
  }

  @observes(() => PlayerChar, 'hp')
  protected showLife(hp: number): void {
    this.life.moveTo(hp);
  }

  @observes(() => PlayerChar, 'sp')
  protected showResource(sp: number): void {
    this.resource.moveTo(sp);
  }

  /**
   * The row is refreshed from a timer, not within the signal, and shows the statuses as they are
   * by then.
   */
  @observes(() => PlayerChar, 'stSignal')
  protected showStatusesSoon(): void {
    TimerService.inst.add(1, 1, this.resetBuffList, this);
  }

  private resetBuffList(): void {
    this.statuses.show(this.hero.sts);
  }

  private showDps(): void {
    this.m_btn_dps.title = bigNumber(Math.floor(StatisticCollect.inst.dpsStat.getDps()), true);
  }

  // The battle

  /** When a run is over the server counts from 1 again, which is no step back to be shown. */
  @observes(() => MapMgr, 'curEvtIdx')
  protected updateLevelProgress(event: number, before?: number): void {
    const bar = this.m_level_pro.m_level_pro;
    bar.max = MapMgr.inst.eventCnt;
    // The first value is set at once and a higher one glides: 3 to 4 moves the bar, 9 to 1 leaves
    // it alone.
    if (before === undefined) bar.value = event;
    else if (event > before) bar.tweenValue(event, 0.3);
  }

  @observes(() => MySide, 'time')
  protected showTime(seconds: number, before = -1): void {
    // The time changes far more often than its text, which shows tenths. 12.31 and 12.34 both
    // round to 123, so nothing is written; 12.36 gives 124. The default of -1 lets a first time of
    // 0 through.
    if (Math.round(10 * seconds) === Math.round(10 * before)) return;
    const text = formatStr('{0}秒', seconds.toFixed(1));
    if (this.combat?.type !== CombatType.RIFT) {
      this.m_time.text = text;
      return;
    }
    // Without a known limit the time never counts as over. At exactly the limit it is still shown
    // as a number.
    const limit = Leader.inst.rift.curRift?.timeLimit ?? Number.POSITIVE_INFINITY;
    this.m_rift.m_time.text = seconds > limit ? '超时' : text;
  }

  @observes(() => MySide, 'reviveCd')
  protected showRevival(seconds: number): void {
    this.m_revive.text = seconds > 0 ? formatStr('等待复活\n{0}秒', seconds.toFixed(1)) : '';
  }

  /** When a run is over they are full again, for the next one. */
  @observes(() => MapEventData, 'loseCnt')
  protected showLives(lives: number, before = Number.POSITIVE_INFINITY): void {
    // The infinite default lets the first count through; later only a lower one is shown. The
    // control is given pages 0 to 2, so 5 lives show as page 2.
    if (lives < before) this.m_life.ctr_lose_cnt.selectedIndex = clamp(lives, 0, 2);
  }

  @observes(() => AdvDun, 'buffCnt')
  protected offerBuffs(count: number): void {
    this.m_btn_sk.visible = count > 0;
  }

  /**
   * Bindings and timers hold on to this page, so both are released before its parts go.
   */
  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    TimerService.inst.removeOwner(this);
    super.cleanUp();
  }
}

/**
 * The second module is loaded only when the first has answered with success, and the window opens
 * only after both.
 */
async function showDungeonBuffs(): Promise<void> {
  if ((await adventure.load()) && (await gem.load())) await ScreenManager.inst.open(AdventureDungeonBuffWnd);
}
