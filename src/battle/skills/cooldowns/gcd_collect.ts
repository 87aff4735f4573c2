import { Logger } from '../../../framework/logger';
import { gcdConfig } from '../../consts';
import { countDown } from '../numbers';

/** The cooldown that all skills of a group share, in seconds. */
class GlobalCooldown {
  duration: number;
  remaining = 0;

  constructor(private readonly configured: number) {
    this.duration = configured;
  }

  start(duration: number): void {
    this.duration = duration;
    this.remaining = duration;
  }

  step(dt: number): void {
    this.remaining = countDown(this.remaining, dt);
    if (this.remaining === 0) this.duration = this.configured;
  }
}

/** The cooldowns of the hero's groups of skills. */
export class GcdCollect {
  private readonly groups = new Map(
    [...gcdConfig].map(([group, seconds]) => [group, new GlobalCooldown(seconds)]),
  );

  /** How long the group's cooldown is. */
  calcGcd(group: number): number {
    const cooldown = this.groups.get(group);
    if (!cooldown && group > 0) Logger.warn(`[GCD Warning] 尝试访问未定义的GCD组 ${group}，返回0`);
    return cooldown?.duration ?? 0;
  }

  /** How much of it is left. */
  getCd(group: number): number {
    return this.groups.get(group)?.remaining ?? 0;
  }

  enterCd(group: number): void {
    const cooldown = this.groups.get(group);
    cooldown?.start(cooldown.duration);
  }

  /** The length holds for this one run. */
  enterDynamicCd(group: number, seconds: number): void {
    this.groups.get(group)?.start(seconds);
  }

  step(dt: number): void {
    for (const cooldown of this.groups.values()) cooldown.step(dt);
  }
}
