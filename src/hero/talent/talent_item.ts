import type { ParagonConfigRow } from '../../core/config/rows';
import { formatStr } from '../../core/misc/values';
import { ObservableModel, observable } from '../../framework/model';
import type { PropDict } from '../role/prop_dict';

/** A node of the talents, with the points that a loadout spends on it. Each adds an amount, or else a share. */
export class TalentItem extends ObservableModel {
  @observable accessor pts = 0;

  constructor(
    readonly idx: number,
    private readonly row: ParagonConfigRow,
  ) {
    super();
  }

  /** The page that it stands on, from 1. */
  get type(): number {
    return this.row.type;
  }

  /** 0: it takes any number of points. */
  get max(): number {
    return this.row.max;
  }

  /** How many more points it takes. */
  get room(): number {
    return this.max > 0 ? this.max - this.pts : Number.POSITIVE_INFINITY;
  }

  get icon(): string {
    return this.row.icon;
  }

  /** Its name, and what one point gives. */
  get title(): string {
    const { title, value1, value2 } = this.row;
    if (value1 > 0) return formatStr('{0}+{1}', title, value1);
    return value2 > 0 ? formatStr('{0}+{1}%', title, Number((100 * value2).toFixed(6))) : title;
  }

  get totalDesc(): string {
    const { value1, value2 } = this.row;
    if (value1 > 0) return formatStr('总计+{0}', (value1 * this.pts).toFixed(2));
    return value2 > 0 ? formatStr('总计+{0}%', (100 * value2 * this.pts).toFixed(2)) : '';
  }

  isFor(career: number): boolean {
    return this.row.class.length === 0 || this.row.class.includes(career);
  }

  calculate(props: PropDict): void {
    const { value1, value2, prop } = this.row;
    const value = (value1 > 0 ? value1 : value2) * this.pts;
    const [key, subKey = null] = prop;
    if (value > 0 && key) props.addValue(key, subKey, value);
  }
}
