import { SkillDef } from '../../battle/skills/skill_def';
import { Data } from '../../core/config/data';
import type { AdventureDungeonBuffRow } from '../../core/config/rows';
import { calcDesc } from '../../equipment/equip/calc_desc';
import { Logger } from '../../framework/logger';
import type { PropDict } from '../../hero/role/prop_dict';
import type { AdvDunBuff } from '../../messages/adventure_pb';

/** A blessing that lasts for one dungeon run. A skill stands for it, which the hero also gets. */
export class DunBuff {
  /** Leaves out those that the tables do not know. */
  static readAll(records: readonly AdvDunBuff[] = []): DunBuff[] {
    return records.flatMap(({ Id, CurLv, MaxLv }, index) => {
      const row = Data.adventure_dungeon_buff.get(Id);
      const skillDef = row && SkillDef.getSkillDef(row.sk);
      if (row && skillDef) return new DunBuff(row, skillDef, CurLv, MaxLv, index + 1);
      Logger.warn('[DunBuff] unknown buff', Id);
      return [];
    });
  }

  private constructor(
    private readonly row: AdventureDungeonBuffRow,
    readonly skillDef: SkillDef,
    /** Of an option: the level that it will have when picked. */
    readonly level: number,
    readonly maxLevel: number,
    /** In the server's list, from 1: by this an option is picked. */
    readonly place: number,
  ) {}

  get id(): number {
    return this.row._id_;
  }

  get skillId(): number {
    return this.row.sk;
  }

  get max(): number {
    return this.row.max;
  }

  /** 1, 2 or 3. */
  get type(): number {
    return this.row.type || 1;
  }

  get desc(): string {
    return calcDesc(this.skillDef.desc, this.row.value, this.level);
  }

  calculate(props: PropDict): void {
    const [prop, key] = this.row.prop;
    if (prop) props.addValue(prop, key, this.row.value * this.level);
  }
}
