import { PkgName } from '../../../core/define';
import type { Color } from '../../../framework/geometry';
import { TimerService } from '../../../framework/timers';
import { build } from '../../../kit/packages/binding';
import { packages } from '../../../kit/packages/packages';
import { MovieClip } from '../../../kit/pictures/clip';
import { UI_mage } from '../../../screen_bindings/npc';
import type { Monster } from '../../fighters/monster';

export const npcUrl = (name = '') => `ui://${PkgName.npc}/${name}`;

/** The body of a monster: it stands, walks or strikes, each with a clip. An attack is always seen to its end. */
export class MonsterFigure extends UI_mage {
  static of(unit: Monster): MonsterFigure {
    const figure = build(npcUrl(unit.conf?.char), MonsterFigure);
    figure.unit = unit;
    figure.addChild(figure.clip).setPivot(0.5, 0.5, true);
    figure.clip.setPosition(figure.m_eff_holder.x, figure.m_eff_holder.y);
    return figure;
  }

  readonly clip = new MovieClip();
  declare private unit: Monster;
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
      this.attack();
      return;
    }
    // The blow of the attack that is cut short is still seen, for one frame.
    this.clip.frame = this.unit.atkFrame;
    TimerService.inst.add(1, 1, this.attack, this);
  }

  /** Multiplies its own colours. */
  tint(color: Color): void {
    this.clip.color = color.toNumber();
    this.clip.alpha = color.a / 255;
  }

  /** It does not move any more. */
  freeze(): void {
    TimerService.inst.remove(this.attack, this);
    this.clip.playing = false;
  }

  private loop(name: string, speed: number): void {
    if (this.attacking) return;
    this.clip.url = npcUrl(name);
    this.clip.timeScale = speed;
  }

  private attack(): void {
    const { unit, clip } = this;
    const url = npcUrl(unit.atkRes);
    if (!packages.has(url)) return;
    this.attacking = true;
    clip.url = url;
    clip.timeScale = unit.apsScale;
    clip.setPlay(0, -1, 1, -1, finished => finished && this.onAtkEnd());
  }

  private onAtkEnd(): void {
    const entity = this.unit.liveEntity;
    this.attacking = false;
    if (entity?.dx || entity?.dy) this.onWalkTo();
    else this.onIdle();
  }
}
