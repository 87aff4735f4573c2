import { Data } from '../../core/config/data';
import type { TalentItem as TalentRecord } from '../../messages/skill_pb';
import type { PropDict } from '../role/prop_dict';

/** A node of the talents, with the points that a loadout spends on it. */
export class TalentItem {
  readonly idx: number;
  readonly pts: number;

  constructor({ Idx, Pts }: TalentRecord) {
    this.idx = Idx;
    this.pts = Pts;
  }

  /** Each point adds an amount, or else a share. */
  calculate(props: PropDict): void {
    const row = Data.paragon_config.get(this.idx);
    if (!row || this.pts <= 0) return;
    const value = (row.value1 > 0 ? row.value1 : row.value2) * this.pts;
    const [key, subKey = null] = row.prop;
    if (value > 0 && key) props.addValue(key, subKey, value);
  }
}
