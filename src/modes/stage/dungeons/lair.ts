import { ObservableModel } from '../../../framework/model';

export interface DunBoss {
  readonly id: number;
  readonly affixIds: readonly number[];
}

interface LairRow {
  readonly level: readonly [number, number];
  readonly hp_enchance: number;
  readonly other_enchance: number;
  readonly res_enchance: number;
}

/** A cell that is empty, or no factor, changes nothing. */
export function factorOf(cell: number | undefined): number {
  return cell !== undefined && cell > 0 ? cell : 1;
}

/** A dungeon floor or a realm: a row that tells how strong its bosses are. */
export class Lair<Row extends LairRow> extends ObservableModel {
  /** As the server names it. */
  mapId = 0;

  constructor(protected readonly conf: Row) {
    super();
  }

  /** Of its monsters. */
  get level(): number {
    return this.conf.level[1];
  }

  get hp_enchance(): number {
    return factorOf(this.conf.hp_enchance);
  }

  /** The factors of a boss whose wave is so much stronger than the lair. */
  strength(waveEnchance = 1): Record<'rwd' | 'mhp' | 'bdm' | 'amr', number> {
    const other = factorOf(this.conf.other_enchance) * waveEnchance;
    return {
      rwd: factorOf(this.conf.res_enchance),
      mhp: this.hp_enchance * waveEnchance,
      bdm: other,
      amr: other,
    };
  }
}
