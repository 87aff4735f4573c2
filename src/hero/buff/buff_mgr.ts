import { HashDict } from '../../framework/containers';
import { TimerService } from '../../framework/timers';
import { type BuffItem, BuffType } from '../../messages/buff_pb';
import { HintType } from '../../screens/hint/hint_type';
import { type Buff, ExpBuff, VipBuff } from './buff';

const classes: Readonly<Record<number, (new (type: BuffType) => Buff) | undefined>> = {
  [BuffType.Vip]: VipBuff,
  [BuffType.SVip]: VipBuff,
  [BuffType.Exp]: ExpBuff,
};

/** The privileges that the player has bought, and how long they last. */
export class BuffMgr {
  private static instance: BuffMgr | null = null;

  static get inst(): BuffMgr {
    BuffMgr.instance ??= new BuffMgr();
    return BuffMgr.instance;
  }

  static set inst(manager: BuffMgr) {
    BuffMgr.instance = manager;
  }

  private readonly buffs = new HashDict<BuffType, Buff>();

  init(records: readonly BuffItem[]): void {
    for (const record of records) this.updateBuff(record);
    TimerService.inst.remove(this.countDown, this);
    TimerService.inst.add(1000, -1, this.countDown, this);
  }

  updateBuff(record: BuffItem): void {
    const { Type: type } = record;
    const BuffClass = classes[type];
    if (!BuffClass) return;
    const buff = this.buffs.getValue(type) ?? new BuffClass(type);
    this.buffs.setValue(type, buff);
    buff.update(record);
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

  private countDown(): void {
    for (const buff of this.buffs.values()) buff.countDown();
  }
}
