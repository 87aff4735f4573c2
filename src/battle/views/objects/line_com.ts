import { GlobalConfig } from '../../../core/config/global_config';
import { observes } from '../../../framework/binding';
import { MovieClip } from '../../../kit/pictures/clip';
import { EffectMgr } from '../../../screens/effects/effect_mgr';
import { LineObjType } from '../../skills/consts';
import { LineUnit } from '../../skills/lines/line_unit';
import { UnitCom } from './unit_com';

/** Frames of the game for one frame of a clip. */
const FRAME_LENGTH = 3;

/** A line or ray: a clip stretched along it. A line lasts as long as its clip; without one, as the simulation likes. */
export class LineCom extends UnitCom<LineUnit> {
  private clip: MovieClip | null = null;

  protected override get model(): LineUnit {
    return this.unit;
  }

  protected draw(): void {
    const { lineEff, obj } = this.unit;
    const clip = lineEff ? EffectMgr.inst.createMoveiClip(lineEff) : null;
    if (clip) this.addChild(clip).setPivot(0, 0.5, true);
    if (!(clip instanceof MovieClip)) return;
    this.clip = clip;
    if (obj.type !== LineObjType.LO_P2P) return;
    obj.maxDu = (clip.frameCount * FRAME_LENGTH * obj.intent.def.lineEffRepCnt) / GlobalConfig.inst.fps;
  }

  @observes(() => LineUnit, 'fx', 'fy', 'rot', 'l', 'w')
  protected follow(): void {
    const { clip, unit } = this;
    this.setPosition(unit.fx, unit.fy);
    this.rotation = (unit.rot * 180) / Math.PI;
    clip?.setScale(unit.l / clip.width, unit.w > 0 ? unit.w / clip.height : 1);
  }
}
