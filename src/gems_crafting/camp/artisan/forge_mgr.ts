import { Data } from '../../../core/config/data';
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { request } from '../../../core/network/request';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { kindOf } from '../../../equipment/equip/equip_tables';
import { PreviewEquip } from '../../../equipment/equip/preview_equip';
import { Logger } from '../../../framework/logger';
import { ObservableModel, observable } from '../../../framework/model';
import { singleton } from '../../../framework/singleton';
import type { ForgeData } from '../../../messages/camp_pb';
import { MessageID } from '../../../messages/message_id_pb';
import { claim } from '../../../modes/reward/claim';

/** Kind, id and amount of each thing that has to be paid. */
type Price = readonly (readonly string[])[];

/** One thing that the artisan can make. */
export interface ForgeInfo {
  /** Its row of the table. */
  readonly idx: number;
  readonly eq: PreviewEquip;
  /** The artisan's level from which he can. */
  readonly needLv: number;
}

function readForgeInfo(idx: number): ForgeInfo | null {
  const row = Data.forge_config.get(idx);
  if (!row || !kindOf(row.eqid) || !Data.equip_rare.get(row.rare)) {
    Logger.error('[ForgeMgr.init] no such piece or rarity in forge_config', idx);
    return null;
  }
  const eq = PreviewEquip.from({ Id: 0, ConfigId: row.eqid, Level: row.level, Rare: row.rare });
  return { idx, eq, needLv: row.artisan_level };
}

/** The artisan's level, and what he can forge. */
export class ForgeMgr extends ObservableModel {
  @singleton static accessor inst: ForgeMgr;

  @observable accessor level = 0;
  maxLevel = 0;
  private infos: readonly ForgeInfo[] = [];

  init(record: ForgeData): void {
    this.infos = Data.forge_config.keys.flatMap(idx => readForgeInfo(idx) ?? []);
    this.update(record);
  }

  update({ Level, MaxLevel }: ForgeData): void {
    this.maxLevel = MaxLevel;
    this.level = Level;
  }

  get isMaxLevel(): boolean {
    return this.level >= this.maxLevel;
  }

  /** What fits one of these positions; without any, everything. */
  getForgeInfo(poses: readonly number[] | null): readonly ForgeInfo[] {
    return poses?.length ? this.infos.filter(({ eq }) => eq.isPosesFit(poses)) : this.infos;
  }

  getForgeNeeds(idx: number): Price {
    return Data.forge_config.get(idx)?.forge_cost ?? [];
  }

  getLevelUpNeeds(): Price {
    return Data.artisan_level.get(this.level)?.cost ?? [];
  }

  /** The level that the hero needs for the artisan's next one. */
  getLevelupCondition(): number {
    return Data.artisan_level.get(this.level)?.level ?? 0;
  }

  /** No push tells of the new level. */
  async levelUp(): Promise<boolean> {
    const { level } = this;
    if (this.isMaxLevel || !(await request('ForgeMgr.levelUp', MessageID.C2S_UPLEVEL_ARTISAN))) return false;
    this.level = level + 1;
    return true;
  }

  async forge(idx: number): Promise<boolean> {
    if (!Data.forge_config.get(idx) || EquipMgr.inst.isRoleBagFull()) return false;
    const done = await claim('ForgeMgr.forge', MessageID.C2S_FORGE_EQUIP, { ForgeConfIdx: idx });
    if (done) sdkStatisticBehavior('Frequency_uses', { uses: '装备打造' });
    return done;
  }
}
