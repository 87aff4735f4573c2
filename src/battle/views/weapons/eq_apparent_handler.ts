/*
 * Redraws the main hand, off hand and orb of a figure when the matching version property of the
 * player's model is reported as changed. Each method reads the career and picture address from
 * that model, fetches the worn piece through the equipment manager, and leaves slots and glow to
 * the renderer's functions. The observers work only between `bind(true)` and `bind(false)`.
 */
import type { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EquipPos } from '../../../equipment/equip/positions';
import { ModelBinding, observes } from '../../../framework/binding';
import { Career } from '../../../hero/role/career';
import { Leader } from '../../../hero/role/leader';
import type { Loader } from '../../../kit/pictures/loader';
import { PlayerChar } from '../../hero/player_char';
import {
  applyWeaponHighlight,
  generateEtypeUrl,
  type Hands,
  handleHunterMainhand,
  handleOffhand,
  updateSlot,
} from './equipment_renderer';

function worn(position: EquipPos): Equip | null {
  return EquipMgr.inst.curWear?.getEquipByPos(position) ?? null;
}

/** Keeps what the hero wears in the hands of one figure. */
export class EqApparentHandler {
  constructor(
    private readonly figure: Hands,
    private readonly orb: Loader | null = null,
  ) {}

  bind(on: boolean): void {
    // Comes first in both cases: a repeated `bind(true)` leaves one binding instead of two, and
    // `bind(false)` needs nothing more.
    ModelBinding.unbindAll(this);
    if (on) ModelBinding.bind(this, Leader.inst.playerChar);
  }

  @observes(() => PlayerChar, 'mainEqVer')
  protected updateMainHand(): void {
    const { career, mainEqUrl } = Leader.inst.playerChar;
    const piece = worn(EquipPos.MainHand);
    // A hunter's weapon may belong in the bow slot, and the arrow and strings change with it, so
    // the plain path below would not do.
    if (career === Career.HUNTER) {
      handleHunterMainhand(this.figure, piece, mainEqUrl);
      return;
    }
    // An empty hand gives type 0, which the last `true` turns into the career's default holder
    // instead of an empty address.
    updateSlot(this.figure.m_mainhand, generateEtypeUrl(piece?.type ?? 0, career, true), mainEqUrl);
    applyWeaponHighlight(this.figure.m_mainhand, piece);
  }

  @observes(() => PlayerChar, 'offEqVer')
  protected updateOffHand(): void {
    const { career, offEqUrl } = Leader.inst.playerChar;
    handleOffhand(this.figure, worn(EquipPos.OffHand), career, offEqUrl);
  }

  @observes(() => PlayerChar, 'orbEqVer')
  protected updateOrb(): void {
    if (!this.orb) return;
    const { career, orbEqUrl } = Leader.inst.playerChar;
    const piece = worn(EquipPos.OffHand);
    // The orb shows the off hand's piece. Without the default flag, type 0 gives an empty address,
    // which clears the slot.
    updateSlot(this.orb, generateEtypeUrl(piece?.type ?? 0, career), orbEqUrl);
    applyWeaponHighlight(this.orb, piece);
  }
}
