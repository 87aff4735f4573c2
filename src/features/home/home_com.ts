import { Data } from '../../core/config/data';
import { FunctionMgr } from '../../core/config/function_mgr';
import { openTapMoment, openTapRep } from '../../core/misc/links';
import { formatStr } from '../../core/misc/values';
import { Player } from '../../core/player/player';
import { shownName } from '../../core/player/player_name';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../framework/binding';
import { build as settings } from '../../framework/build';
import { thousands } from '../../framework/text';
import { TipToaster } from '../../framework/tips';
import { tween } from '../../framework/tweens';
import { getCareerName } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import type { Button } from '../../kit/controls/button';
import { build } from '../../kit/packages/binding';
import type { TextField } from '../../kit/text/text';
import type { Stage } from '../../modes/stage/stage';
import { StageMgr } from '../../modes/stage/stage_mgr';
import { UI_home_com } from '../../screen_bindings/home';
import type { RedHintCom } from '../../screens/hint/red_hint_com';
import { type HomeButtonKind, homeButtonKinds, homeButtonNames } from './home_buttons';
import type { MapBtnTextCom } from './map_btn_text_com';
import { UnlockFuncId } from './unlock_func_id';
import { UnlockMgr } from './unlock_mgr';

/** From so many stages before it on, the player reads that a new function comes. */
const UNLOCK_NOTICE = 4;

const unlockFuncs = Object.values(UnlockFuncId).filter(id => typeof id === 'number');

/** The page of the hero, and of the stages that lie before him. */
export class HomeCom extends UI_home_com {
  static override create(): HomeCom {
    return build(HomeCom.URL, HomeCom);
  }

  private readonly stageMgr = Leader.inst.stage;
  /** The ground asked for last. */
  private ground = '';

  init(): void {
    this.m_exp.wrapPercentCb = ratio => {
      const { value, max } = this.m_exp;
      return `${thousands(value)} / ${thousands(max)} (${(100 * ratio).toFixed(2)}%)`;
    };
    this.m_btn_left.on('click', () => this.lookAt(this.stageMgr.showStageId - 1));
    this.m_btn_right.on('click', () => this.lookAt(this.stageMgr.showStageId + 1));
    this.initButtons();
    this.initCommunityButton();
    this.stageMgr.showStageId = this.stageMgr.maxUnlockStageId;
    for (const model of [Player.inst, ResourceMgr.inst, Leader.inst, this.stageMgr]) {
      ModelBinding.bind(this, model);
    }
  }

  /** Only some hosts lead to the store's community. */
  private initCommunityButton(): void {
    const reviews = FunctionMgr.inst.isTapRepSupported();
    this.m_btn_tap.visible = reviews || FunctionMgr.inst.isTapMomentSupported();
    this.m_btn_tap.on('click', () => {
      if (reviews) openTapRep(settings.links.tapReview);
      else openTapMoment(settings.links.tapMoment);
    });
  }

  private initButtons(): void {
    for (const name of homeButtonNames) {
      const button: Button = this[`m_${name}`];
      const kind = homeButtonKinds[name];
      button.on('click', () => openKind(kind));
      const hints = kind?.hintTypes?.();
      if (hints) button.child<RedHintCom>('red_hint')?.addHintTypes(hints);
    }
  }

  @observes(() => StageMgr, 'maxPassedStageId')
  protected updateLocks(): void {
    this.m_btn_map.m_unlock.text = this.describeNextUnlock();
    for (const name of homeButtonNames) {
      const kind = homeButtonKinds[name];
      const open = kind && (!kind.func || UnlockMgr.inst.checkUnlock(kind.func));
      const lock = this[`m_${name}`].controller('lock');
      if (lock) lock.selectedIndex = open ? 1 : 0;
    }
  }

  @observes(() => Player, 'name')
  protected updateName(name: string): void {
    const text = this.child<TextField>('_name');
    if (text) text.text = shownName(name);
  }

  @observes(() => Leader, 'level', 'career')
  protected updateRole(): void {
    const { level, career } = Leader.inst;
    this.m_level.text = `${level}级 ${getCareerName(career)}`;
    this.m_avatar.icon = Leader.inst.getPlayerAvatar();
    this.m_char.ctr_career.selectedIndex = career - 1;
    this.m_exp.max = Leader.inst.maxExp;
  }

  @observes(() => ResourceMgr, 'exp')
  protected updateExp(exp: number, before?: number): void {
    this.m_exp.max = Leader.inst.maxExp;
    if (before === undefined) this.m_exp.value = exp;
    else this.m_exp.tweenValue(exp, 0.1);
  }

  /** A newly opened stage comes into view by itself. */
  @observes(() => StageMgr, 'maxUnlockStageId')
  protected onStageOpened(last: number, before = last): void {
    if (last > before) this.stageMgr.showStageId = last;
    this.updateArrows();
  }

  @observes(() => StageMgr, 'showStageId')
  protected showStage(id: number, oldId?: number): void {
    const stage = this.stageMgr.getStage(id);
    if (!stage) return;
    this.rollTitle(stage, oldId === undefined ? undefined : this.stageMgr.getStage(oldId));
    this.m_people.text = formatStr('{0}人通关', thousands(stage.svrTotalPassCnt));
    const opensFunction = !stage.passed && Data.function_unlock.get(id) !== undefined;
    this.m_btn_map.ctr_unlock.selectedIndex = opensFunction ? 1 : 0;
    void this.changeGround(stage.ground);
    this.updateArrows();
  }

  private rollTitle(stage: Stage, old: Stage | undefined): void {
    const title = this.m_btn_map.m_title as MapBtnTextCom;
    if (!old || old === stage) title.setText(stage.titleWithId);
    else if (old.stageId < stage.stageId) void title.pageUp(stage.titleWithId, old.titleWithId);
    else void title.pageDown(stage.titleWithId, old.titleWithId);
  }

  private describeNextUnlock(): string {
    const passed = this.stageMgr.maxPassedStageId;
    const stages = unlockFuncs.map(id => UnlockMgr.inst.getUnlockLevel(id)).filter(stage => stage > passed);
    const left = Math.min(...stages) - passed;
    return left <= UNLOCK_NOTICE ? formatStr('还有{0}关开启新功能', left) : '';
  }

  private async changeGround(url: string): Promise<void> {
    if (url === this.ground) return;
    this.ground = url;
    const picture = this.m_map.m_map;
    if (picture.url) await tween(picture, { alpha: 0 }, 150, 'quadOut').done;
    // The player may have gone on meanwhile.
    if (url !== this.ground) return;
    picture.url = url;
    void tween(picture, { alpha: 1 }, 200, 'quadIn');
  }

  private lookAt(id: number): void {
    if (this.stageMgr.getStage(id)?.isUnlock()) this.stageMgr.showStageId = id;
  }

  private updateArrows(): void {
    const { showStageId } = this.stageMgr;
    const arrows = [
      [this.m_btn_left, showStageId - 1],
      [this.m_btn_right, showStageId + 1],
    ] as const;
    for (const [arrow, id] of arrows) arrow.alpha = this.stageMgr.getStage(id)?.isUnlock() ? 1 : 0.5;
  }

  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    super.cleanUp();
  }
}

function openKind(kind: HomeButtonKind | undefined): void {
  if (!kind) TipToaster.inst.tip('暂未开放');
  else if (!kind.func || UnlockMgr.inst.checkUnlock(kind.func, true)) kind.open();
}
