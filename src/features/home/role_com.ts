/*
 * Shows the leader's figure and hands its weapons to an `EqApparentHandler`. `bind(true)` builds a
 * handler for the current career, and `cleanUp` releases it.
 */
import { EqApparentHandler } from '../../battle/views/weapons/eq_apparent_handler';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { UI_char_com } from '../../screen_bindings/common';

/** The hero as he stands, with the weapons that he wears. */
export class RoleCom extends UI_char_com {
  private weapons: EqApparentHandler | null = null;

  bind(on: boolean): void {
    // Releases the former handler first, so binding twice does not leave two at work.
    this.weapons?.bind(false);
    if (!on) return;
    const { career } = Leader.inst;
    // Pages count from 0, so career 1 selects page 0.
    this.ctr_career.selectedIndex = career - 1;
    this.weapons = new EqApparentHandler(
      career === Career.HUNTER ? this.m_char_2 : this.m_char_3,
      this.m_orb,
    );
    this.weapons.bind(true);
  }

  protected override cleanUp(): void {
    this.bind(false);
    super.cleanUp();
  }
}
