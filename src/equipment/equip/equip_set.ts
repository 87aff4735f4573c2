import { Data } from '../../core/config/data';
import type { EquipSetRow } from '../../core/config/rows';
import { eqSetId2EqConfIds, kindOf } from './equip_tables';
import type { EquipWear } from './equip_wear';

/** No bonus comes with fewer pieces, whatever helps. */
const FEWEST = 2;
const SHOWN_BONUSES = [2, 3, 4, 5, 6];

/** Pieces that belong together, as far as one wear set holds them, and the bonuses that they give. */
export class EquipSet {
  constructor(
    private readonly row: EquipSetRow,
    private readonly wear: EquipWear,
  ) {}

  get id(): number {
    return this.row._id_;
  }

  get name(): string {
    return this.row.name;
  }

  /** Two pieces of one kind count once. */
  private get wornKinds(): Set<number> {
    const pieces = this.wear.pos2Equip.values().filter(eq => eq.eqSetId === this.id);
    return new Set(pieces.map(eq => eq.confId));
  }

  get activeCnt(): number {
    return this.wornKinds.size;
  }

  /** The count up to which the bonuses hold: the hero may have the gift of needing one piece less. */
  private get reached(): number {
    const { activeCnt } = this;
    const gifted = (this.wear.owner?.fixProps.getNumber('EQ_SET_SUB') ?? 0) >= 1;
    return gifted && activeCnt >= FEWEST ? activeCnt + 1 : activeCnt;
  }

  private skillsAt(count: number): readonly number[] {
    return this.row[`set${count}`] ?? [];
  }

  get skillIds(): number[] {
    const ids: number[] = [];
    for (let count = FEWEST, last = this.reached; count <= last; count++) ids.push(...this.skillsAt(count));
    return ids;
  }

  /** Its pieces and its bonuses, green where the wear set has them. */
  get desc(): string {
    const { wornKinds, reached } = this;
    const pieces = (eqSetId2EqConfIds.getValue(this.id) ?? [])
      .flatMap(id => kindOf(id) ?? [])
      .sort((a, b) => a.type.pos[0] - b.type.pos[0])
      .map(({ config }) => line(config.name, wornKinds.has(config._id_)));
    const bonuses = SHOWN_BONUSES.flatMap(count => {
      const skill = Data.skill.get(this.skillsAt(count)[0]);
      const progress = count <= reached ? '' : `(${wornKinds.size}/${count})`;
      return skill ? line(`${count}件${progress}：${skill.desc}`, count <= reached) : [];
    });
    return `${pieces.join('')}\n${bonuses.join('')}`;
  }
}

function line(text: string, active: boolean): string {
  return `[color=#${active ? '00ff00' : '999999'}]${text}[/color]\n`;
}
