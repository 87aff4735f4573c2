/*
 * Drives the stage part of the home page. Arrows, newly opened stages and the fight question go
 * through `lookAt`, which sets `showStageId` in the stage manager. The observing methods answer
 * that change by renewing the title, pictures, boxes, arrows and price. `fight` reads the same
 * number, so the stage that is seen is the one that is fought.
 */
import { RANDOM_RES } from '../../../battle/map/map_mgr';
import { bringPicturesAhead } from '../../../battle/views/pictures';
import { Data } from '../../../core/config/data';
import { confirm, formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { stage as drawing } from '../../../engine/stage';
import { observes } from '../../../framework/binding';
import { thousands } from '../../../framework/text';
import { tween } from '../../../framework/tweens';
import { Leader } from '../../../hero/role/leader';
import { Loader } from '../../../kit/pictures/loader';
import { BAG_FULL_FOR_BATTLE, needBagRoom, needResource, startBattle } from '../../../modes/admission';
import { offerArrow, showPrice } from '../../../modes/buttons';
import type { Stage } from '../../../modes/stage/stage';
import { StageMgr } from '../../../modes/stage/stage_mgr';
import type { UI_home_com } from '../../../screen_bindings/home';
import { HintMgr } from '../../../screens/hint/hint_mgr';
import { HintType } from '../../../screens/hint/hint_type';
import { onPress } from '../../../screens/press';
import { UnlockFuncId } from '../unlock_func_id';
import { UnlockMgr } from '../unlock_mgr';

/** From so many stages before it on, the player reads that a new function comes. */
const UNLOCK_NOTICE = 4;
/** Before this stage is open, the player is asked whether he really means an older one. */
const BEGINNER_STAGES = 10;

/**
 * A numeric enum also holds its names as values, so `Object.values` yields both; the filter keeps
 * the numbers.
 */
const unlockFuncs = Object.values(UnlockFuncId).filter(id => typeof id === 'number');

/** The stage on the home page: its name, picture and star boxes, the arrows to its neighbours, and its fight. */
export class StageBrowser {
  private readonly stageMgr = Leader.inst.stage;
  /** The picture asked for last. */
  private ground = '';
  /** Never seen: it holds the ground of the stage's fight, which so begins without waiting for it. */
  private readonly field = new Loader();

  constructor(private readonly page: UI_home_com) {
    page.addChild(this.field).visible = false;
    // The texture goes to the drawing stage as soon as it has loaded. A load that ended without
    // one is passed over.
    this.field.node.on('onloaded', () => this.field.texture && drawing.upload(this.field.texture));
    page.m_btn_left.on('click', () => this.lookAt(this.stageMgr.showStageId - 1));
    page.m_btn_right.on('click', () => this.lookAt(this.stageMgr.showStageId + 1));
    onPress(page.m_btn_fight, () => this.fight());
    this.lookAt(this.stageMgr.maxUnlockStageId);
  }

  private get shown(): Stage | undefined {
    return this.stageMgr.getStage(this.stageMgr.showStageId);
  }

  /**
   * The one gate for changing the stage. An id that has no stage, or a locked one, changes
   * nothing, so the arrows can ask for a neighbour without checking bounds.
   */
  private lookAt(id: number): void {
    if (this.stageMgr.getStage(id)?.isUnlock()) this.stageMgr.showStageId = id;
  }

  /** A newly opened stage comes into view by itself. */
  @observes(() => StageMgr, 'maxUnlockStageId')
  protected onStageOpened(last: number, before = last): void {
    // Going from 6 to 7 brings stage 7 into view. A call without an old value has nothing to
    // compare and leaves the view as it is.
    if (last > before) this.lookAt(last);
  }

  @observes(() => StageMgr, 'showStageId')
  protected showStage(_id: number, oldId?: number): void {
    const stage = this.shown;
    if (!stage) return;
    // Without an old id there is nothing to roll from, so the title is simply set.
    this.rollTitle(stage, oldId === undefined ? undefined : this.stageMgr.getStage(oldId));
    void this.changeGround(stage.map);
    const field = Data.map_config.get(stage.mapId)?.res;
    // A map whose entry names no picture, or RANDOM_RES, gets none ahead.
    this.field.url = field && field !== RANDOM_RES ? field : '';
    void bringPicturesAhead([...stage.npcPool, ...stage.bossPool]);
    // `updateCost` itself observes only the stamina, so a change of stage has to call it.
    this.updateCost();
    [this.page.m_reward1, this.page.m_reward2, this.page.m_reward3].forEach((cell, index) => {
      cell.bind(stage.boxes[index]);
    });
  }

  private rollTitle(stage: Stage, old: Stage | undefined): void {
    const title = this.page.m_btn_map.m_title;
    // From stage 4 to 5 the title pages up, from 5 to 4 down.
    if (!old || old === stage) title.setText(stage.titleWithId);
    else if (old.stageId < stage.stageId) void title.pageUp(stage.titleWithId, old.titleWithId);
    else void title.pageDown(stage.titleWithId, old.titleWithId);
  }

  private async changeGround(url: string): Promise<void> {
    // Stages that share a map keep the picture, without a fade.
    if (url === this.ground) return;
    // Noted before the wait, so that calls made meanwhile can be told apart. If the player goes
    // from A to B and on to C, the call for B finds C here and stops, and only C is shown.
    this.ground = url;
    const picture = this.page.m_map.m_map;
    // Only a picture that is already there fades out; the first has nothing to replace.
    if (picture.url) await Loader.withPicture(url, tween(picture, { alpha: 0 }, 150, 'quadOut').done);
    // The player may have gone on meanwhile.
    if (url !== this.ground) return;
    picture.url = url;
    void tween(picture, { alpha: 1 }, 200, 'quadIn');
  }

  /** What depends on the shown stage and on how far the player has come. */
  @observes(() => StageMgr, 'showStageId', 'sig')
  protected updateProgress(): void {
    const { page, stageMgr, shown } = this;
    if (!shown) return;
    // The table is keyed by stage id. The mark disappears once the stage is passed, since its
    // function is then no longer ahead.
    const opensFunction = !shown.passed && Data.function_unlock.get(shown.stageId) !== undefined;
    page.m_btn_map.ctr_unlock.selectedIndex = opensFunction ? 1 : 0;
    page.m_btn_map.m_unlock.text = this.describeNextUnlock();
    page.m_people.text = formatStr('{0}人通关', thousands(shown.svrTotalPassCnt));
    // Before the first stage there is none, and the comparison turns undefined into false.
    offerArrow(page.m_btn_left, stageMgr.getStage(shown.stageId - 1)?.isUnlock() === true);
    offerArrow(page.m_btn_right, stageMgr.getStage(shown.stageId + 1)?.isUnlock() === true);
    // The shown stage is left out because its boxes are on the page already. The hint is for those
    // the player would have to browse to.
    const waiting = stageMgr
      .getAllStages()
      .some(stage => stage !== shown && stage.isUnlock() && stage.hasClaimableBox);
    HintMgr.inst.setHint(HintType.HtStageBoxRwd, waiting ? 1 : 0);
  }

  private describeNextUnlock(): string {
    // Not `maxPassedStageId`, which is 1 before the first stage is passed.
    const passed = this.stageMgr.maxUnlockStageId - 1;
    // If stage 7 is the newest open one, 6 are passed. Of functions at 3, 8 and 12 the last two
    // remain, and the nearest is 8 - 6 = 2 stages away, within the notice of 4. When none remain,
    // `Math.min` gives Infinity and no notice appears.
    const stages = unlockFuncs.map(id => UnlockMgr.inst.getUnlockLevel(id)).filter(stage => stage > passed);
    const left = Math.min(...stages) - passed;
    return left <= UNLOCK_NOTICE ? formatStr('还有{0}关开启新功能', left) : '';
  }

  @observes(() => StageMgr, 'maxPassedStageId')
  protected tellOfAdventures(): void {
    const open = UnlockMgr.inst.checkUnlock(UnlockFuncId.ADVENTURE_GOLD);
    if (open) this.page.m_btn_map.m_red_hint.addHintType(HintType.HtAdvGoldCnt);
  }

  @observes(() => ResourceMgr, 'jl')
  protected updateCost(): void {
    // Observes the stamina because the price display is renewed whenever the player's amount
    // changes.
    if (this.shown) showPrice(this.page.m_btn_fight, ResType.T_JL, this.shown.tlCost);
  }

  private async fight(): Promise<void> {
    // Taken once at the press, so the fight is for this stage even if another comes into view
    // while the question is open.
    const { stageMgr, shown } = this;
    if (!shown) return;
    const latest = stageMgr.maxUnlockStageId;
    // With 7 as the newest stage, choosing 5 brings the question and choosing 7 does not. From 10
    // on nobody is asked.
    const behind = latest < BEGINNER_STAGES && shown.stageId < latest;
    // Yes only shows the newest stage, and the player has to press again to fight there. No goes
    // on with the older one.
    if (behind && (await confirm('有新关卡解锁，是否前往？', '前往新的', '进入当前'))) {
      this.lookAt(latest);
      return;
    }
    // Passed on as a function, so stamina and bag are checked when `startBattle` calls it and not
    // here.
    const admitted = () => needResource(ResType.T_JL, shown.tlCost) && needBagRoom(BAG_FULL_FOR_BATTLE);
    await startBattle(admitted, () => stageMgr.beginCombat(shown.stageId));
  }
}
