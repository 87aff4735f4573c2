import { HashDict } from '../../framework/containers';
import type { PropDict } from '../role/prop_dict';
import type { TalentItem } from './talent_item';

/** A loadout of talents. */
export class TalentWear {
  private readonly items = new HashDict<number, TalentItem>();

  constructor(readonly id: number) {}

  addItem(item: TalentItem): void {
    this.items.setValue(item.idx, item);
  }

  calculate(props: PropDict): void {
    for (const item of this.items.values()) item.calculate(props);
  }
}
