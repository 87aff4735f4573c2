/*
 * Shows the road of stages and the entries to the other modes. `initUI` wires the taps and red
 * hints once, while `open` builds the road and binds the models. From then on the observers
 * refresh attempts and locks in the cells, which `entries` pairs with `modes` by position.
 */
import { formatStr } from '../../../core/misc/values';
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { UnlockMgr } from '../../../features/home/unlock_mgr';
import { StageRankView } from '../../../features/rank/stage_rank_view';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { Leader } from '../../../hero/role/leader';
import { AdventureType } from '../../../messages/adventure_pb';
import { UI_btn_map_more, UI_map_wnd } from '../../../screen_bindings/common';
import { HintType } from '../../../screens/hint/hint_type';
import { setOwnText } from '../../../screens/own_members';
import { onPress } from '../../../screens/press';
import { openAdventure } from '../../adventure/adventure_screens';
import { AdvBase } from '../../adventure/adventures';
import { openRift } from '../../rift/rift_screens';
import { StageMgr } from '../stage_mgr';
import type { StageBtn } from './stage_btn';
import { TestBattleInfoWnd } from './test_battle_info_wnd';

/** So many locked stages show what is still to come. */
const STAGES_AHEAD = 10;
/** So many strips lie above the shown stage when the map opens. */
const STRIPS_BEFORE = 3;
/** Higher ids are no part of the road. */
const LAST_ROAD_ID = 1000;

interface Mode {
  open(): Promise<unknown>;
  readonly func?: UnlockFuncId;
  /** Its window can be looked at before the function opens. */
  readonly preview?: true;
  readonly hint?: HintType;
  /**
   * A function and not a value, so that the adventure is looked up anew at each refresh; null
   * leaves the cell's text as it is.
   */
  attempts?(): AdvBase | null;
}

/** In the order of the package's cells. */
const modes: readonly Mode[] = [
  { open: () => ScreenManager.inst.open(TestBattleInfoWnd) },
  {
    open: () => openAdventure(AdventureType.Gold),
    func: UnlockFuncId.ADVENTURE_GOLD,
    hint: HintType.HtAdvGoldCnt,
    attempts: () => Leader.inst.adventure.gold,
  },
  {
    open: () => openAdventure(AdventureType.Dungeon),
    func: UnlockFuncId.ADVENTURE_DUNGEON,
    preview: true,
    hint: HintType.HtAdvDunCnt,
    attempts: () => Leader.inst.adventure.dun,
  },
  { open: () => openRift(), func: UnlockFuncId.RIFT },
];

/** The world map: the road of the stages, and the ways to the other modes. */
export class StageChooseWnd extends UI_map_wnd {
  private get entries(): { mode: Mode; cell: UI_btn_map_more }[] {
    const cells = this.m_list_more.children.filter(cell => cell instanceof UI_btn_map_more);
    // Pairing is by index alone: a new cell in the package needs a mode at the same place in
    // `modes`, or its mode is undefined.
    return cells.map((cell, index) => ({ cell, mode: modes[index] }));
  }

  override initUI(): void {
    super.initUI();
    for (const { mode, cell } of this.entries) {
      onPress(cell, () => enter(mode));
      if (mode.hint) cell.m_red_hint.addHintType(mode.hint, mode.func);
    }
    onPress(this.m_btn_rank, () => StageRankView.open());
    this.m_chk2.m_red_hint.addHintType(HintType.HtAdvGoldCnt, UnlockFuncId.ADVENTURE_GOLD);
  }

  override async open(): Promise<void> {
    await super.open();
    const { stage, adventure } = Leader.inst;
    this.showRoad(stage);
    // One observer serves both adventures, so a change in either redraws the attempts of all
    // entries.
    for (const model of [stage, adventure.gold, adventure.dun]) ModelBinding.bind(this, model);
  }

  private showRoad(stageMgr: StageMgr): void {
    const road = stageMgr.getAllStages().filter(({ stageId }) => stageId >= 1 && stageId <= LAST_ROAD_ID);
    // The 0 in front is the strip without a stage, where the road begins. It also makes a strip's
    // index equal its stage id, as long as the ids run from 1 without gaps. With 12 as the highest
    // unlocked id, up to 22 stages follow it.
    const ids = [0, ...road.slice(0, stageMgr.maxUnlockStageId + STAGES_AHEAD).map(({ stageId }) => stageId)];
    const list = this.m_list_stage;
    list.virtual = true;
    list.renderItem = (index, cell: StageBtn) => cell.initWithStageId(ids[index]);
    list.itemCount = ids.length;
    // Uses the id as an index, which rests on that equality. Shown stage 12 scrolls to strip 9;
    // for stage 2 the result would be -1, so 1 is taken.
    list.scrollToItem(Math.max(1, stageMgr.showStageId - STRIPS_BEFORE), false, true);
  }

  @observes(() => AdvBase, 'restCnt')
  protected updateAttempts(): void {
    for (const { mode, cell } of this.entries) {
      const adventure = mode.attempts?.();
      if (adventure) cell.m_chance.text = formatStr('{0}/{1}', adventure.restCnt, adventure.maxCnt);
    }
  }

  @observes(() => StageMgr, 'maxPassedStageId')
  protected updateLocks(): void {
    for (const { mode, cell } of this.entries) {
      // A mode without a function has no lock, so its cell keeps the page it has.
      if (!mode.func) continue;
      cell.ctr_status.selectedIndex = UnlockMgr.inst.checkUnlock(mode.func) ? 1 : 0;
      setOwnText(cell, '_condition', UnlockMgr.inst.getUnlockHint(mode.func));
    }
  }
}

async function enter({ open, func, preview }: Mode): Promise<void> {
  // `open` is taken off its mode and called bare, so it must not use `this`. Modes with a preview
  // skip the test and open even while locked.
  if (!func || preview || UnlockMgr.inst.checkUnlock(func, true)) await open();
}
