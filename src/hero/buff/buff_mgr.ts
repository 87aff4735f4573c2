import { HashDict } from '../../framework/containers';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { type BuffItem, BuffType } from '../../messages/buff_pb';
import { MessageID } from '../../messages/message_id_pb';
import { claim } from '../../modes/reward/claim';
import { HintType } from '../../screens/hint/hint_type';
import { type Buff, ExpBuff, VipBuff } from './buff';

const classes: Readonly<Record<number, (new (type: BuffType) => Buff) | undefined>> = {
  [BuffType.Vip]: VipBuff,
  [BuffType.SVip]: VipBuff,
  [BuffType.Exp]: ExpBuff,
};

/** The privileges that the player has bought, and how long they last. */
export class BuffMgr extends ObservableModel {
  @singleton static accessor inst: BuffMgr;

  /** A privilege that has ended still counts. */
  @observable accessor buffCnt = 0;
  private readonly buffs = new HashDict<BuffType, Buff>();

  init(records: readonly BuffItem[]): void {
    for (const record of records) this.updateBuff(record);
  }

  updateBuff(record: BuffItem): void {
    const { Type: type } = record;
    const BuffClass = classes[type];
    if (!BuffClass) return;
    const buff = this.buffs.getValue(type) ?? new BuffClass(type);
    this.buffs.setValue(type, buff);
    buff.update(record);
    this.buffCnt = this.buffs.size;
  }

  getBuff(type: BuffType): Buff | undefined {
    return this.buffs.getValue(type);
  }

  hasBuff(type: BuffType): boolean {
    return this.getBuff(type)?.isActive ?? false;
  }

  isVip(): boolean {
    return this.hasBuff(BuffType.Vip);
  }

  isSVip(): boolean {
    return this.hasBuff(BuffType.SVip);
  }

  isExp(): boolean {
    return this.hasBuff(BuffType.Exp);
  }

  /** What the shop's tab tells of. */
  getHintTypes(): number[] {
    return [10 * HintType.HtVipRwd + BuffType.Vip];
  }

  /** Claims what a privilege has gathered. Its model follows with the server's next record. */
  getBuffReward(type: BuffType): Promise<boolean> {
    return claim('getBuffReward', MessageID.C2S_GET_BUFF_REWARD, { Type: type });
  }
}
