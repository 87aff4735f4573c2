import { type PointData, Sprite } from 'pixi.js';
import { PkgName } from '../../../core/define';
import type { Color } from '../../../framework/geometry';
import { TimerService } from '../../../framework/timers';
import { build } from '../../../kit/packages/binding';
import { packages } from '../../../kit/packages/packages';
import type { ShownClip } from '../../../kit/pictures/pictures';
import { Playhead } from '../../../kit/pictures/playhead';
import { UI_mage } from '../../../screen_bindings/npc';
import type { Monster } from '../../fighters/monster';

export const npcUrl = (name = '') => `ui://${PkgName.npc}/${name}`;

/** The size and the points of a kind of figure, which faces left. */
export interface FigureShape extends Record<'clip' | 'back' | 'top' | 'body' | 'bot' | 'emit', PointData> {
  readonly width: number;
  readonly height: number;
}

const shapes = new Map<string, FigureShape>();

/** The package's item has nothing to draw, so it is only measured, once. */
export function shapeOf(unit: Monster): FigureShape {
  const url = npcUrl(unit.conf?.char);
  const known = shapes.get(url);
  if (known) return known;
  const item = build(url, UI_mage);
  const at = ({ x, y }: PointData) => ({ x, y });
  const measured = {
    width: item.width,
    height: item.height,
    clip: at(item.m_eff_holder),
    back: at(item.m_eff_back_holder),
    top: at(item.m_eff_top_holder),
    body: at(item.m_eff_body_holder),
    bot: at(item.m_eff_bot_holder),
    emit: at(item.m_emit_pos),
  };
  item.dispose();
  shapes.set(url, measured);
  return measured;
}

/** The body of a monster: it stands, walks or strikes, each with a clip. An attack is always seen to its end. */
export class MonsterFigure {
  readonly sprite = new Sprite({ anchor: 0.5 });
  /** The clip that is shown. */
  clipName = '';
  private frames: ShownClip['frames'] = [];
  private readonly playhead = new Playhead();
  private attacking = false;

  constructor(private readonly unit: Monster) {}

  move(seconds: number): void {
    if (this.playhead.update(seconds)) this.showFrame();
  }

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
    this.playhead.moveTo(this.unit.atkFrame);
    this.showFrame();
    TimerService.inst.add(1, 1, this.attack, this);
  }

  /** Multiplies its own colours. */
  tint(color: Color): void {
    this.sprite.tint = color.toNumber();
    this.sprite.alpha = color.a / 255;
  }

  /** It does not move any more. */
  freeze(): void {
    TimerService.inst.remove(this.attack, this);
    this.playhead.drop();
  }

  private loop(name: string, speed: number): void {
    if (!this.attacking) this.play(name, speed);
  }

  private attack(): void {
    if (!this.play(this.unit.atkRes, this.unit.apsScale)) return;
    this.attacking = true;
    this.playhead.setPlay(0, -1, 1, -1, finished => finished && this.onAtkEnd());
    this.showFrame();
  }

  private onAtkEnd(): void {
    const entity = this.unit.liveEntity;
    this.attacking = false;
    if (entity?.dx || entity?.dy) this.onWalkTo();
    else this.onIdle();
  }

  /** False when there is no such clip. One that is shown already goes on where it is. */
  private play(name: string, speed: number): boolean {
    const { playhead } = this;
    if (name !== this.clipName) {
      const clip = packages.find(npcUrl(name));
      if (clip?.kind !== 'clip') return false;
      clip.sheet.want();
      this.clipName = name;
      this.frames = clip.frames;
      playhead.load(clip.frames.length, clip.frameSeconds);
      playhead.rewind();
      this.showFrame();
    }
    playhead.timeScale = speed;
    return true;
  }

  private showFrame(): void {
    this.sprite.texture = this.frames[this.playhead.frame];
  }
}
