import { Data } from '../../core/config/data';
import type { ItemConfigRow } from '../../core/config/rows';
import { ObservableModel, observable } from '../../framework/model';

/** One kind of material or box, and how many of it the player has. One that the table lacks goes by its id. */
export class Item extends ObservableModel {
  @observable accessor amount = 0;

  constructor(readonly id: string) {
    super();
  }

  private get row(): ItemConfigRow | undefined {
    return Data.item_config.get(this.id);
  }

  get name(): string {
    return this.row?.name ?? this.id;
  }

  get desc(): string {
    return this.row?.desc ?? this.id;
  }

  get url(): string {
    return this.row ? `icon/item/${this.row.icon}` : '';
  }

  /** Its place in the bag. */
  get sort(): number {
    return this.row?.sort ?? 0;
  }

  get rare(): number {
    return this.row?.rare ?? 0;
  }

  get usable(): boolean {
    return this.selectable || this.row?.usable === 'REWARD';
  }

  /** The player chooses what it gives. */
  get selectable(): boolean {
    return this.row?.usable === 'SELECT';
  }

  /** How many entries of its reward table he chooses. */
  get selectCnt(): number {
    return this.selectable ? (this.row?.selectable ?? 0) : 0;
  }

  get rewardTbl(): string {
    return this.row?.reward ?? '';
  }
}
