/*
 * Describes one stage and lets the player leaf through its neighbours. Both `open` and the arrows
 * go through `showStage`, which redraws everything for the new id and moves `stageId` along.
 */
import { Leader } from '../../../hero/role/leader';
import { UI_stage_info_wnd } from '../../../screen_bindings/common';
import { offerArrow } from '../../buttons';
import { RewardCenter } from '../../reward/reward_center';
import { fillRewardList } from '../../reward/reward_lists';
import type { Stage } from '../stage';
import { fillFoeList, sharedPower } from './npc_info_com';

/** Tells what waits in a stage: its monsters, its bosses and what they drop. */
export class StageInfoWnd extends UI_stage_info_wnd {
  private stageId = 0;

  override initUI(): void {
    super.initUI();
    this.m_list_reward.virtual = true;
    this.m_btn_left.on('click', () => this.showStage(this.stageId - 1));
    this.m_btn_right.on('click', () => this.showStage(this.stageId + 1));
    this.closeOnTap(this.m_btn_confirm);
  }

  override async open(stageId: number): Promise<void> {
    await super.open(stageId);
    this.showStage(stageId);
  }

  private showStage(id: number): void {
    const { stage: stageMgr } = Leader.inst;
    const stage = stageMgr.getStage(id);
    // An unknown id leaves the window and `stageId` untouched, so the arrows go on from the stage
    // still shown.
    if (!stage) return;
    this.stageId = id;
    this.m_name.text = stage.titleWithId;
    this.m_enchance.text = `怪物强度：${Math.round(100 * stage.hp_enchance)}%`;
    this.m_map.icon = stage.map;
    this.ctr_rare.selectedIndex = stage.difficulty - 1;
    offerArrow(this.m_btn_left, id > 1);
    // Leafing ends at the highest unlocked stage, though `open` itself sets no such bound.
    offerArrow(this.m_btn_right, id < stageMgr.maxUnlockStageId);
    this.showFoes(stage);
    fillRewardList(this.m_list_reward, RewardCenter.inst.rewardTbls2RewardItems(stage.bossRewardId));
  }

  private showFoes({ npcPool, bossPool, npcLevelRange: [level], strength }: Stage): void {
    // Four bosses get a power of 0.5 each. An empty pool gives Infinity, which no boss then uses.
    // The ordinary monsters get no power and so fight at the default of 1.
    const power = sharedPower(bossPool.length);
    fillFoeList(
      this.m_list_npc,
      npcPool.map(id => ({ id, level, strength })),
    );
    fillFoeList(
      this.m_list_boss,
      bossPool.map(id => ({ id, level, strength, power })),
    );
  }
}
