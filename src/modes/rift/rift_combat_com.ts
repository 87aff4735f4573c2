import type { Combat } from '../../battle/combat';
import { MySide } from '../../battle/fighters/my_side';
import { playTrans } from '../../core/misc/animations';
import { ModelBinding, observes } from '../../framework/binding';
import { Leader } from '../../hero/role/leader';
import { UI_rift_com } from '../../screen_bindings/combat';
import { RiftMgr } from './rift_mgr';

/** What only a rift battle shows: the way to the boss against the time, the kill streak, and the boss's banner. */
export class RiftCombatCom extends UI_rift_com {
  override onConstruct(): void {
    super.onConstruct();
    this.m_boss.visible = false;
  }

  bind(combat: Combat | null): void {
    ModelBinding.unbindAll(this);
    if (!combat) return;
    ModelBinding.bind(this, combat.mside);
    ModelBinding.bind(this, Leader.inst.rift);
  }

  /** Ends when the banner has gone. */
  async showBoss(): Promise<void> {
    this.m_boss.visible = true;
    await playTrans(this.m_boss.tra_show);
    this.m_boss.visible = false;
  }

  @observes(() => MySide, 'comboKillCnt')
  protected updateStreak(kills: number): void {
    this.m_kill.m_kill.text = String(kills);
    this.m_kill.visible = kills > 0;
  }

  @observes(() => MySide, 'time')
  protected updateTime(seconds: number): void {
    const limit = Leader.inst.rift.curRift?.timeLimit ?? 0;
    this.m_pro.m_time.max = limit;
    this.m_pro.m_time.value = Math.min(seconds, limit);
  }

  @observes(() => RiftMgr, 'phaseOneCur')
  protected updateProgress(progress: number): void {
    const { phaseOneMax, curRift } = Leader.inst.rift;
    // The battle tells its target only with its first frame.
    const target = phaseOneMax || (curRift?.maxProgress ?? 0);
    this.m_pro.m_level_pro.max = target;
    this.m_pro.m_level_pro.value = Math.min(progress, target);
  }

  protected override cleanUp(): void {
    this.bind(null);
    super.cleanUp();
  }
}
