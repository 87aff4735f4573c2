import type { BossConfigRow } from '../../../core/config/rows';
import type { RealmBossItem } from '../../../messages/stage_pb';
import { type DunBoss, factorOf, Lair } from './lair';

export interface RealmBoss extends DunBoss {
  readonly wave: number;
  /** By how much its wave is stronger than the realm. */
  readonly waveEnchance: number;
}

const hardNames = ['简单', '普通', '困难', '专家', '地狱', '炼狱', '噩梦', '折磨', '混沌', '永恒'];

/** How hard the realm is, in a word. */
export function realmName(realmId: number): string {
  return hardNames[realmId - 1] ?? '';
}

/** One difficulty of the realm: waves of bosses, entered with keys. */
export class Realm extends Lair<BossConfigRow> {
  readonly map = 'map/99';
  maxWave = 0;
  bosses: readonly RealmBoss[] = [];

  update({ MaxWave, MapId, WaveBosses }: RealmBossItem): void {
    this.maxWave = MaxWave;
    this.mapId = MapId;
    this.bosses = WaveBosses.flatMap(({ Wave: wave, Bosses }) =>
      Bosses.map(({ Id, AffixIds }) => ({
        id: Id,
        affixIds: AffixIds,
        wave,
        waveEnchance: this.getWaveEnchance(wave),
      })),
    );
  }

  get realmId(): number {
    return this.conf._id_;
  }

  get hardName(): string {
    return realmName(this.realmId);
  }

  getWaveEnchance(wave: number): number {
    return factorOf(this.conf.wave_enchance[wave - 1]);
  }
}
