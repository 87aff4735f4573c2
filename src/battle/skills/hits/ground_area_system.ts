import { isDue } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { System } from '../../world/component';
import { summon } from '../casting/side_effects';
import { type Cells, countDown } from '../numbers';
import type { Skill } from '../skill';
import { StatusDef } from '../statuses/status_def';
import { dealDamage } from './hit';

export enum GroundAreaMode {
  /** Only to be seen. */
  Performance = 0,
  Damage = 1,
  Status = 2,
  Summon = 3,
}

/** The area belongs to the owner of its skill, and ends when he leaves. Times are seconds. */
export interface GroundAreaArg {
  readonly skill: Skill;
  readonly x: number;
  readonly y: number;
  readonly radius: number;
  readonly life: number;
  readonly interval: number;
  readonly mode: GroundAreaMode;
  readonly targetType: number;
  /** None or 0: everybody in it. */
  readonly maxTargets?: number;
  /** The status that it gives. */
  readonly stateId?: string;
  /** Rows like those of a skill's `summon`. */
  readonly summonArgs?: readonly Cells[];
}

interface GroundArea extends GroundAreaArg {
  life: number;
  /** Since it acted last. */
  elapsed: number;
}

const SHORTEST_INTERVAL = 0.05;

const ticks: Readonly<Record<GroundAreaMode, (area: GroundArea, targets: CombatUnit[]) => void>> = {
  [GroundAreaMode.Performance]: () => {},
  [GroundAreaMode.Damage]: ({ skill }, targets) => {
    const base = skill.def.getSkBdm(skill.owner);
    if (base > 0) for (const target of targets) dealDamage(skill, base, target);
  },
  [GroundAreaMode.Status]: ({ skill, stateId }, targets) => {
    if (!stateId) return;
    for (const target of targets) StatusDef.add(stateId, target, skill.owner, 0, skill, target, skill.level);
  },
  [GroundAreaMode.Summon]: ({ skill, summonArgs = [] }) => summon(skill, summonArgs, 0),
};

/** Circles on the ground that act on those inside at a fixed period, for a battle that registers it. */
export class GroundAreaSystem extends System {
  private readonly areas = new Set<GroundArea>();

  addArea(arg: GroundAreaArg): void {
    if (arg.life <= 0) return;
    const radius = Math.max(1, arg.radius);
    this.areas.add({ ...arg, radius, interval: Math.max(SHORTEST_INTERVAL, arg.interval), elapsed: 0 });
  }

  step(dt: number): void {
    for (const area of this.areas) {
      area.life = countDown(area.life, dt);
      area.elapsed += dt;
      if (area.life === 0 || !area.skill.owner.liveEntity) this.areas.delete(area);
      else if (isDue(area.elapsed, area.interval)) this.tick(area);
    }
  }

  private tick(area: GroundArea): void {
    const { x, y, radius, skill, targetType, maxTargets = 0 } = area;
    area.elapsed = Math.max(0, area.elapsed - area.interval) % area.interval;
    const inside = this.world.grid.queryRadius(x, y, radius, unit =>
      unit.isTargetTypeFit(skill.owner, targetType),
    );
    ticks[area.mode](area, maxTargets > 0 ? inside.slice(0, maxTargets) : inside);
  }
}
