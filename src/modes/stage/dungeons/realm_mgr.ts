import { Data } from '../../../core/config/data';
import { rpcCall } from '../../../core/network/rpc';
import { Logger } from '../../../framework/logger';
import { TipToaster } from '../../../framework/tips';
import { MessageID } from '../../../messages/message_id_pb';
import type { RealmBossData, RealmData, RealmKeyData } from '../../../messages/stage_pb';
import { Realm } from './realm';

/** After `max` keys of a kind its reward is certain. */
export interface Guarantee {
  readonly count: number;
  readonly max: number;
}

const NO_KEYS = [0, 0, 0];

/** The realms of which the server has told, and the keys with which they are entered. */
export class RealmMgr {
  /** The battle in progress, and the keys of the three kinds that were given for it. */
  curRealmId = 0;
  curWaveCnt = 0;
  keyCnts: readonly number[] = NO_KEYS;
  /** For the three kinds of keys. */
  guarantees: readonly Guarantee[] = NO_KEYS.map(() => ({ count: 0, max: 0 }));
  private readonly realms = new Map<number, Realm>();

  init({ CurRealmId, CurWaveCnt, BossData, KeyData }: RealmData): void {
    this.curRealmId = CurRealmId;
    this.curWaveCnt = CurWaveCnt;
    if (BossData) this.updateBoss(BossData);
    if (KeyData) this.updateKey(KeyData);
  }

  updateBoss({ BossInfo }: RealmBossData): void {
    for (const record of BossInfo) {
      const id = record.RealmId;
      const row = Data.boss_config.get(id);
      if (!row) Logger.warn('[RealmMgr] unknown realm', id);
      else if (!this.realms.has(id)) this.realms.set(id, new Realm(row));
      this.realms.get(id)?.update(record);
    }
  }

  updateKey(keys: RealmKeyData): void {
    this.guarantees = [
      { count: keys.KeyCnt1, max: keys.MaxKeyCnt1 },
      { count: keys.KeyCnt2, max: keys.MaxKeyCnt2 },
      { count: keys.KeyCnt3, max: keys.MaxKeyCnt3 },
    ];
  }

  getRealm(id: number): Realm | undefined {
    return this.realms.get(id);
  }

  /** By rising id. */
  getAllRealms(): Realm[] {
    return [...this.realms.values()].sort((a, b) => a.realmId - b.realmId);
  }

  /** 0, or the code of the refusal. */
  async beginBattle(realmId: number, keys1: number, keys2: number, keys3: number): Promise<number> {
    const request = { RealmId: realmId, KeyCnts: [keys1, keys2, keys3] };
    const { errcode, reply } = await rpcCall(MessageID.C2S_REALM_BATTLE_BEGIN, request);
    if (reply) {
      this.curRealmId = reply.RealmId;
      this.curWaveCnt = reply.WaveCnt;
      this.keyCnts = reply.KeyCnts;
    }
    return errcode;
  }

  async giveUp(): Promise<boolean> {
    const { errcode } = await rpcCall(MessageID.C2S_GIVEUP_REALM_BATTLE);
    if (errcode !== 0) return false;
    this.end();
    TipToaster.inst.tip('返还的钥石已通过邮件发放');
    return true;
  }

  end(): void {
    this.curRealmId = 0;
    this.curWaveCnt = 0;
    this.keyCnts = NO_KEYS;
  }
}
