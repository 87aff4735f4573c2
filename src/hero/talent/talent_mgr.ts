import { request } from '../../core/network/request';
import { HashDict } from '../../framework/containers';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { MessageID } from '../../messages/message_id_pb';
import type { TalentData } from '../../messages/skill_pb';
import { TalentWear } from './talent_wear';

/** The hero's talents. Only the current loadout counts. */
export class TalentMgr extends ObservableModel {
  @singleton static accessor inst: TalentMgr;

  @observable accessor curWearId = 0;
  /** The talents that count have changed since the hero's numbers were worked out. */
  dirty = false;
  private wears = new HashDict<number, TalentWear>();

  get curWear(): TalentWear | null {
    return this.wears.getValue(this.curWearId) ?? null;
  }

  init(data: TalentData | undefined): void {
    this.wears = new HashDict();
    for (const record of data?.Items ?? []) this.wearOf(record.WearId).addItem(record);
    this.curWearId = data?.CurWearId ?? 0;
  }

  private wearOf(id: number): TalentWear {
    const known = this.wears.getValue(id);
    if (known) return known;
    const wear = new TalentWear(id);
    wear.watchProp('ptsModSig', () => {
      if (id === this.curWearId) this.dirty = true;
    });
    this.wears.setValue(id, wear);
    return wear;
  }

  async switchWear(id: number): Promise<boolean> {
    if (!(await request('switchTalentWear', MessageID.C2S_SWITCH_TALENT_WEAR, { WearId: id }))) return false;
    this.curWearId = id;
    this.dirty = true;
    return true;
  }

  async resetWear(id: number): Promise<boolean> {
    const wear = this.wears.getValue(id);
    if (!wear || !(await request('resetTalentWear', MessageID.C2S_RESET_TALENT_WEAR, { WearId: id })))
      return false;
    wear.reset();
    return true;
  }
}
