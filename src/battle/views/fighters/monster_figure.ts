import { PkgName } from '../../../core/define';
import type { Color } from '../../../framework/geometry';
import { TimerService } from '../../../framework/timers';
import { build } from '../../../kit/packages/binding';
import { packages } from '../../../kit/packages/packages';
import { UI_mage } from '../../../screen_bindings/npc';
import type { Effect } from '../../../screens/effects/effect';
import { EffectMgr } from '../../../screens/effects/effect_mgr';
import type { Monster } from '../../fighters/monster';

/** The body of a monster: it stands, walks or strikes, each with a clip. An attack is always seen to its end. */
export class MonsterFigure extends UI_mage {
  static of(unit: Monster): MonsterFigure {
    const figure = build(`ui://${PkgName.npc}/${unit.conf?.char}`, MonsterFigure);
    figure.unit = unit;
    return figure;
  }

  declare private unit: Monster;
  private readonly moves = new Map<string, Effect>();
  private playing: Effect | null = null;
  private attacking = false;

  onIdle(): void {
    this.loop(this.unit.idleRes, this.unit.apsScale);
  }

  onWalkTo(): void {
    const { unit } = this;
    if (unit.getMov() > 0 && unit.walkRes) this.loop(unit.walkRes, unit.movScale);
    else this.onIdle();
  }

  onAtk(): void {
    if (!this.attacking) {
      void this.attack();
      return;
    }
    // The blow of the attack that is cut short is still seen, for one frame.
    this.playing?.playFrame(this.unit.atkFrame);
    TimerService.inst.add(1, 1, this.attack, this);
  }

  /** Multiplies its own colours. */
  tint(color: Color): void {
    this.m_eff_holder.node.tint = color.toNumber();
    this.m_eff_holder.alpha = color.a / 255;
  }

  /** It does not move any more. */
  freeze(): void {
    TimerService.inst.remove(this.attack, this);
    for (const clip of this.moves.values()) clip.loader.playing = false;
    this.attacking = true;
  }

  private loop(name: string, speed: number): void {
    const clip = this.attacking ? null : this.clipOf(name, -1);
    if (clip && clip === this.playing) clip.loader.timeScale = speed;
    else if (clip) void this.play(clip, speed);
  }

  private async attack(): Promise<void> {
    const { unit } = this;
    const clip = this.clipOf(unit.atkRes, 1);
    if (!clip) return;
    this.attacking = true;
    if (!(await this.play(clip, unit.apsScale))) return;
    this.attacking = false;
    if (unit.liveEntity?.dx || unit.liveEntity?.dy) this.onWalkTo();
    else this.onIdle();
  }

  private play(clip: Effect, speed: number): Promise<boolean> {
    if (this.playing && this.playing !== clip) {
      this.playing.loader.playing = false;
      this.playing.loader.removeFromParent();
    }
    this.playing = clip;
    clip.loader.playing = true;
    return clip.play(false, speed);
  }

  /** Null when the monster has no such clip. */
  private clipOf(name: string, times: number): Effect | null {
    const known = this.moves.get(name);
    if (known || this.disposed || !packages.has(`ui://${PkgName.npc}/${name}`)) return known ?? null;
    const clip = EffectMgr.inst.newEffect(name, PkgName.npc, this.m_eff_holder, { x: 0, y: 0 }, times);
    this.moves.set(name, clip);
    return clip;
  }

  /** Only the clip that plays is a child. */
  protected override cleanUp(): void {
    for (const clip of this.moves.values()) clip.stop();
    super.cleanUp();
  }
}
