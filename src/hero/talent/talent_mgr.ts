import { HashDict } from '../../framework/containers';
import { singleton } from '../../framework/singleton';
import type { TalentData } from '../../messages/skill_pb';
import { TalentItem } from './talent_item';
import { TalentWear } from './talent_wear';

/** The hero's talents. Only the current loadout counts. */
export class TalentMgr {
  @singleton static accessor inst: TalentMgr;

  private wears = new HashDict<number, TalentWear>();
  private curWearId = 0;

  get curWear(): TalentWear | null {
    return this.wears.getValue(this.curWearId) ?? null;
  }

  init(data: TalentData | undefined): void {
    this.wears = new HashDict();
    this.curWearId = data?.CurWearId ?? 0;
    for (const record of data?.Items ?? []) {
      const wear = this.wears.getValue(record.WearId) ?? new TalentWear(record.WearId);
      this.wears.setValue(wear.id, wear);
      wear.addItem(new TalentItem(record));
    }
  }
}
