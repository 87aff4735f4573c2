/*
 * Runs a practice battle with monsters that the player chooses by three sliders. Pressing enter
 * builds the set-up from the third slider, starts a local combat, puts in monsters by the first
 * two sliders and then closes the window. The combat must start first, since the monsters are
 * added to a side that is read from the running combat.
 */
import { type CombatArg, EnhanceArg, GenMonsterStrategy } from '../../../battle/combat_arg';
import { CombatFlow } from '../../../battle/combat_flow';
import { MapMgr } from '../../../battle/map/map_mgr';
import { clamp, Vec2 } from '../../../framework/geometry';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import type { Slider } from '../../../kit/controls/slider';
import { CombatType } from '../../../messages/battle_pb';
import { UI_stage_test_info_wnd } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';
import { heroFoeLevel, strengthAt } from './npc_info_com';

const TEST_MAP = 9999;
const TEST_MONSTER = 1000;

/** One empty range, of which the server knows nothing. */
function testBattle(difficulty: number): CombatArg {
  // A hero may outgrow the monsters' table.
  const level = heroFoeLevel();
  const enhance = new EnhanceArg(strengthAt(difficulty));
  // The local answer to the battle's end, given without asking the server: event 1 of 1 is over,
  // the run quits, and neither revival nor gold follows.
  const over = { canRevive: false, shouldQuit: true, returnTl: false, cumuGold: 0, cumuEng: 0 };
  return {
    type: CombatType.TEST,
    map: { id: TEST_MAP, segVec: [1, 1], ranges: [1], events: [0], ridx: 1, eidx: 1 },
    npc: { mpool: [TEST_MONSTER], bpool: [], levels: [level, level], enhance },
    constraint: { time: 0, noFinishCheck: true, genMonsterStrategy: GenMonsterStrategy.WAVE_BY_WAVE },
    op: { notifyResult: async () => ({ ...over, curEvtIdx: 1, totalEvtCnt: 1 }) },
  };
}

function addMonsters(count: number, rare: number): void {
  const side = CombatFlow.inst.combat?.oside;
  // When no range is current the last one serves; with neither, each monster gets a default vector
  // as its place.
  const range = MapMgr.inst.curRange ?? MapMgr.inst.lastRange;
  for (let made = 0; made < count; made++) {
    const monster = side?.genMonster(TEST_MONSTER, range?.randomPos(range.centerPos) ?? new Vec2(), rare, 1);
    // A monster that cannot be made is skipped, so fewer than `count` may come; without a running
    // combat none do.
    if (!monster) continue;
    monster.entInView = true;
    side?.addMonster(monster);
  }
  // Called once, after the whole batch is in.
  side?.start();
}

/** Lets the player try his hero on dummies: as many, as rare and as tough as he likes. */
export class TestBattleInfoWnd extends UI_stage_test_info_wnd {
  override initUI(): void {
    super.initUI();
    const rows = [
      [this.m_slid1, this.m_subBtn1, this.m_addBtn1],
      [this.m_slid2, this.m_subBtn2, this.m_addBtn2],
      [this.m_slid3, this.m_subBtn3, this.m_addBtn3],
    ] as const;
    for (const [slider, less, more] of rows) {
      less.on('click', () => nudge(slider, -1));
      more.on('click', () => nudge(slider, 1));
    }
    this.closeOnTap(this.m_btn_cancel);
    onPress(this.m_btn_enter, () => this.enter());
  }

  private async enter(): Promise<void> {
    const { succ, reason } = CombatFlow.inst.startLocalCombat(testBattle(this.m_slid3.value));
    // A refusal shows its reason and leaves the window open, with the sliders as they were.
    if (!succ) {
      TipToaster.inst.tip(reason);
      return;
    }
    addMonsters(this.m_slid1.value, this.m_slid2.value);
    await ScreenManager.inst.closeView(this);
  }
}

function nudge(slider: Slider, by: number): void {
  // At either end a further step changes nothing: with a maximum of 10, 10 + 1 is brought back to
  // 10.
  slider.value = clamp(slider.value + by, slider.min, slider.max);
}
