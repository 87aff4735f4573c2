/*
 * Asks the player for one piece and resolves with it, or with null. The static `open` fetches the
 * pieces and shows the window through `ask`; the instance's `open` stores the callback and the
 * limits before the first `fill`, which reads them. Worn slots and list cells both lead to
 * `choose`. Sorting and choosing share `objectionTo`, so a piece that stands last for a reason is
 * refused for that same reason.
 */
import { ask } from '../../../core/misc/dialogs';
import { rare2ColorStr } from '../../../core/misc/values';
import { TimerService } from '../../../framework/timers';
import { TipToaster } from '../../../framework/tips';
import { UI_equip_choose_wnd } from '../../../screen_bindings/common';
import { Answer } from '../../../screens/answer';
import { bindWornSlots } from '../cells/equip_com';
import { fillEquipList, REFILL_DELAY_MS, showVacancy } from '../cells/equip_list';
import type { Equip } from '../equip';
import { EquipMgr } from '../equip_mgr';
import { filterPositions } from '../positions';
import { getEquipRareName } from '../rarities';

/** What the chosen piece has to be; 0 and false ask nothing. */
interface Limits {
  /** At most this rarity, exactly this one. */
  readonly rareLimit: number;
  readonly rareEqual: number;
  /**
   * Handed to `getRoleEquips` when the list is filled; `objectionTo` does not look at it.
   */
  readonly careerFit: boolean;
  /** At least this level. */
  readonly levelLimit: number;
}

/** Lets the player choose one piece, worn or from the bag. Those that will not do stand last, and say why. */
export class EquipChooseWnd extends UI_equip_choose_wnd {
  private readonly answer = new Answer<[piece: Equip | null]>(this, null);
  private limits: Limits = { rareLimit: 0, rareEqual: 0, careerFit: false, levelLimit: 0 };

  /** Null when he chooses none. */
  static async open(rareLimit = 0, rareEqual = 0, careerFit = false, levelLimit = 0): Promise<Equip | null> {
    // Awaited before the window is asked for, so that its first `fill` finds the pieces there.
    await EquipMgr.inst.fetchRoleEquips();
    const limits: Limits = { rareLimit, rareEqual, careerFit, levelLimit };
    const [piece] = await ask(EquipChooseWnd, [null], limits);
    return piece;
  }

  override async open(limits: Limits, callback?: (piece: Equip | null) => void): Promise<void> {
    this.answer.promise(callback);
    this.limits = limits;
    bindWornSlots(this, piece => this.choose(piece));
    this.ctr_type.on('change', this.fill, this);
    // A change in the manager refills the list after `REFILL_DELAY_MS`, not at once.
    EquipMgr.inst.watchProp(
      'dirtySig',
      () => TimerService.inst.add(REFILL_DELAY_MS, 1, this.fill, this),
      this,
    );
    this.fill();
    await super.open(limits, callback);
  }

  private fill(): void {
    const positions = filterPositions(this.ctr_type.selectedIndex);
    const pieces = EquipMgr.inst.getRoleEquips(positions, this.limits.careerFit);
    const rank = (piece: Equip) => (objectionTo(piece, this.limits) ? 1 : 0);
    // The sort is stable: within the suitable pieces, and within the others, the manager's order
    // stays.
    pieces.sort((a, b) => rank(a) - rank(b));
    fillEquipList(this.m_list_equip, pieces, piece => this.choose(piece));
    showVacancy(this.m_list_equip, this.m_hint);
  }

  /**
   * A refused piece brings only a tip. The answer stays open, so the player can go on and pick
   * another.
   */
  private choose(piece: Equip): void {
    const objection = objectionTo(piece, this.limits);
    if (objection) {
      TipToaster.inst.tip(objection);
      return;
    }
    void this.answer.finish(piece);
  }
}

/**
 * Gives the first unmet limit as text, or null if the piece will do. With `rareLimit` 4 and
 * `levelLimit` 20, a piece of rarity 5 and level 10 is told only about its rarity, and one of
 * rarity 4 and level 10 about its level. Level 20 itself passes.
 */
function objectionTo({ rare, level }: Equip, { rareLimit, rareEqual, levelLimit }: Limits): string | null {
  const colored = (rarity: number) => `#c${rare2ColorStr(rarity)}${getEquipRareName(rarity)}`;
  if (rareLimit > 0 && rare > rareLimit) return `需要${colored(rareLimit)}及以下#n装备`;
  if (rareEqual > 0 && rare !== rareEqual) return `需要${colored(rareEqual)}装备#n`;
  return level < levelLimit ? `需要#cy${levelLimit}级及以上#n装备` : null;
}
