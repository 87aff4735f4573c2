/*
 * Draws one strip of the map's road and makes its stage the shown one when tapped.
 * `initWithStageId` looks the stage up and sets the strip's pages and texts; `choose` later works
 * on the stage kept there.
 */
import { formatStr } from '../../../core/misc/values';
import { ScreenManager } from '../../../framework/screens';
import { Leader } from '../../../hero/role/leader';
import { UI_btn_map, UI_map_wnd } from '../../../screen_bindings/common';
import { need } from '../../admission';
import type { Stage } from '../stage';

/** Pages of the controller `status`. */
enum Status {
  Locked,
  Open,
  Claimable,
  Done,
}

function statusOf(stage: Stage | undefined): Status {
  // A missing stage counts as locked, which also covers the strip at the road's start.
  if (!stage?.isUnlock()) return Status.Locked;
  if (stage.hasClaimableBox) return Status.Claimable;
  // `every` is true for an empty list, so a passed stage without boxes is done.
  return stage.passed && stage.boxes.every(box => box.rewarded) ? Status.Done : Status.Open;
}

/** A strip of the world map, with one stage on the road that winds through it. */
export class StageBtn extends UI_btn_map {
  private stage: Stage | undefined;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', this.choose, this);
  }

  /** The strip without a stage is where the road begins. */
  initWithStageId(stageId: number): void {
    const { stage: stageMgr } = Leader.inst;
    const stage = stageMgr.getStage(stageId);
    this.stage = stage;
    this.ctr_status.selectedIndex = statusOf(stage);
    this.ctr_now.selectedIndex = stageId === stageMgr.showStageId ? 1 : 0;
    this.turnTo('_start', stage ? 0 : 1);
    this.turnTo('_bend', stageId);
    // Map ids count from 1 and pages from 0; without a stage the first land is taken.
    this.turnTo('_land', (stage?.mapId ?? 1) - 1);
    if (!stage) return;
    this.m_title.text = stage.titleWithId;
    this.m_level.text = formatStr('等级{0}', stage.npcLevelRange[0]);
    this.m_reward_pro.text = `${stage.boxes.filter(box => box.passed).length}/${stage.boxes.length}`;
    this.ctr_rare.selectedIndex = stage.difficulty - 1;
  }

  /** Bends and lands come round again. */
  private turnTo(name: string, page: number): void {
    const controller = this.controller(name);
    // With four pages, stage 9 gets page 1. A strip that lacks the controller is left alone.
    if (controller) controller.selectedIndex = page % controller.pageCount;
  }

  private choose(): void {
    const { stage } = this;
    if (!stage || !need(stage.isUnlock(), '该关卡未解锁')) return;
    // Set before the map closes, so that whatever reads the shown stage afterwards finds the new
    // one.
    Leader.inst.stage.showStageId = stage.stageId;
    void ScreenManager.inst.close(UI_map_wnd.URL);
  }
}
