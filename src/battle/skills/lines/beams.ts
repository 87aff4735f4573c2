// How lines and rays come into the world.

import { clamp } from '../../../framework/geometry';
import { LineObjComponent } from '../../world/stores';
import { placeOf } from '../aiming';
import type { CastIntent } from '../casting/cast_intent';
import { schedule } from '../casting/instruction_exec';
import { SkRangeType } from '../consts';
import type { SkillDef } from '../skill_def';
import { Line } from './line';
import type { LineObj } from './line_obj';
import { Ray } from './ray';

/** Map units a second with which the hit runs along a line. */
const LINE_SPEED = 1200;

export function isRaySkill(def: SkillDef): boolean {
  return def.lineEff !== '' && def.rangeType === SkRangeType.RT_ARROW;
}

/** Those of the intent's caster that are shining, of whichever skill. */
export function raysOf({ caster, world }: CastIntent): Ray[] {
  const beams = world.getComponent(LineObjComponent).getAllData();
  return beams.filter((beam): beam is Ray => beam instanceof Ray && beam.intent.caster === caster);
}

export function castRay(intent: CastIntent): Ray {
  const ray = new Ray(intent.clone());
  intent.sk.addLineUnit(ray.unit);
  show(ray);
  return ray;
}

export function castLine(intent: CastIntent, onHit: (intent: CastIntent) => void): void {
  const { caster, casterTar } = intent;
  show(new Line(intent.clone()));
  const distance = placeOf(caster).distance(placeOf(casterTar ?? caster));
  schedule(caster, [clamp(distance / LINE_SPEED, 0.05, 0.1), () => onHit(intent)]);
}

function show(beam: LineObj): void {
  beam.update();
  beam.unit.entity.addComponent(LineObjComponent, beam);
  beam.intent.world.lineMgr.add(beam.unit);
}
