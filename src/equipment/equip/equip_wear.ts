import { Data } from '../../core/config/data';
import { HashDict } from '../../framework/containers';
import type { PropDict } from '../../hero/role/prop_dict';
import { Equip, type EquipRecord } from './equip';
import { EquipMgr } from './equip_mgr';
import { EquipSet } from './equip_set';
import type { EquipPos } from './positions';

/** One outfit: the piece at each position. The player has several, and wears one. */
export class EquipWear {
  readonly pos2Equip = new HashDict<EquipPos, Equip>();
  private readonly sets = new Map<number, EquipSet>();

  /** `owner` is the hero's fighter; another player's outfit has none. */
  constructor(
    readonly id: number,
    readonly owner: { readonly fixProps: PropDict } | null = null,
  ) {
    for (const setId of Data.equip_set.keys) {
      const row = Data.equip_set.get(setId);
      if (row) this.sets.set(setId, new EquipSet(row, this));
    }
  }

  /** Gives the piece that is there now. A piece that the manager knows is taken as it is. */
  updatePosEquip({ Pos, Eq }: { readonly Pos: number; readonly Eq?: EquipRecord }): Equip | undefined {
    if (!Eq) {
      this.pos2Equip.remove(Pos);
      return undefined;
    }
    const eq = (this.owner && EquipMgr.inst.getEquip(Eq.Id)) ?? Equip.from(Eq);
    this.pos2Equip.setValue(Pos, eq);
    return eq;
  }

  getEquipByPos(pos: number): Equip | undefined {
    return this.pos2Equip.getValue(pos);
  }

  getEquipByPosNumber(posNumber: number): Equip[] {
    return this.pos2Equip.values().filter(eq => eq.posNumber === posNumber);
  }

  findEquipById(id: number): Equip | undefined {
    return this.pos2Equip.values().find(eq => eq.id === id);
  }

  getEquipSet(setId: number): EquipSet | undefined {
    return this.sets.get(setId);
  }

  getAllSetSkIds(): number[] {
    return [...this.sets.values()].flatMap(set => set.skillIds);
  }
}
