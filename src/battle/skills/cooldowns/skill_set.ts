import { MAX_ROLE_SKILL_POS, MIN_ROLE_SKILL_POS } from '../../../hero/skill/consts';
import { gcdConfig } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { GCDComponent } from '../../world/stores';
import { countDown } from '../numbers';
import type { Skill } from '../skill';
import { SHORTEST_CD } from '../skill_def';
import type { GcdCollect } from './gcd_collect';

/** In this group a cast holds the other skills back as long as itself. */
const SHARED_GROUP = 1;

/** In place of a skill's id. */
export const EVERY_SKILL = -1;

/** The skill bar of a fighter in battle, and the cooldowns that run for it. */
export class SkillSet {
  /** Those that are no attacks, in the order of their slots. */
  roleSkills: readonly Skill[] = [];
  /** By slot number. */
  private readonly slots: (Skill | null)[] = [];
  /** A skill that is taken off the bar stays here until its cooldown has ended. */
  private cooling: readonly Skill[] = [];

  constructor(
    pos2Sk: ReadonlyMap<number, Skill>,
    readonly owner: CombatUnit,
  ) {
    for (const [pos, skill] of pos2Sk) this.setSk(pos, skill);
  }

  getSk(pos: number): Skill | null {
    return this.slots[pos] ?? null;
  }

  setSk(pos: number, skill: Skill | null): void {
    const old = this.getSk(pos);
    if (old === skill) return;
    if (old) old.isCasting = false;
    this.slots[pos] = skill;
    this.roleSkills = this.slots
      .slice(MIN_ROLE_SKILL_POS, MAX_ROLE_SKILL_POS + 1)
      .filter(each => each !== null);
    if (!skill) return;
    skill.gcdGrp = skill.def.calcGcdGroup(this.owner);
    if (skill.cd > 0) this.cool(skill, skill.cd);
  }

  /** Whether another skill of its group is in the middle of its executions. */
  isGroupCasting(skill: Skill): boolean {
    return skill.gcdGrp > 0 && this.groupMates(skill).some(mate => mate.isCasting);
  }

  /** Starts the cooldown of a skill on the bar, and that of its group. */
  enterCd(skId: number): void {
    const skill = this.slots.find(each => each?.skId === skId);
    if (!skill) return;
    skill.isCasting = false;
    skill.gcdGrp = skill.def.calcGcdGroup(this.owner);
    const calculated = skill.def.calcCd(this.owner);
    const own = calculated > 0 ? Math.max(calculated, SHORTEST_CD) : 0;
    const spread = this.startGroup(skill, own);
    skill.originalMaxCd = own;
    skill.maxCd = Math.max(own, spread);
    this.cool(skill, skill.maxCd);
    if (spread > 0) for (const mate of this.groupMates(skill)) this.holdBack(mate, spread);
  }

  /** Shortens running cooldowns, except those that follow the attack speed. */
  modifyCd(skId: number, seconds: number): void {
    for (const skill of this.cooling) {
      if ((skId !== EVERY_SKILL && skId !== skill.skId) || skill.def.isApsSk(this.owner)) continue;
      const floor =
        skId === EVERY_SKILL ? 0 : Math.max(this.gcdOf(skill)?.calcGcd(skill.gcdGrp) ?? 0, SHORTEST_CD);
      skill.cd = Math.max(skill.cd >= floor ? floor : 0, skill.cd - seconds);
    }
  }

  step(dt: number): void {
    for (const skill of this.cooling) {
      skill.cd = countDown(skill.cd, dt);
      if (skill.cd === 0) this.release(skill);
    }
  }

  /** The fighter leaves the battle: nothing of its skills goes on. */
  onDel(): void {
    this.cooling = [];
    for (const skill of this.slots) {
      if (!skill) continue;
      skill.isCasting = false;
      skill.delAllLineUnit();
      skill.cd = 0;
    }
  }

  /** Gives the seconds for which the other skills of the group must wait. */
  private startGroup(skill: Skill, own: number): number {
    const gcd = this.gcdOf(skill);
    if (!gcd) return 0;
    const group = skill.gcdGrp;
    const byAttackSpeed = skill.def.isApsSk(this.owner);
    const spread = group === SHARED_GROUP ? own : byAttackSpeed ? SHORTEST_CD : gcd.calcGcd(group);
    if (spread === 0) return 0;
    if (byAttackSpeed) gcd.enterDynamicCd(group, spread);
    else gcd.enterCd(group);
    return spread;
  }

  private holdBack(skill: Skill, seconds: number): void {
    if (skill.cd >= seconds) return;
    skill.originalMaxCd ||= skill.maxCd;
    skill.maxCd = Math.max(skill.maxCd, seconds);
    this.cool(skill, seconds);
  }

  private cool(skill: Skill, seconds: number): void {
    skill.cd = seconds;
    if (!this.cooling.includes(skill)) this.cooling = [...this.cooling, skill];
  }

  private release(skill: Skill): void {
    this.cooling = this.cooling.filter(other => other !== skill);
    if (skill.originalMaxCd === 0 || skill.originalMaxCd === skill.maxCd) return;
    skill.maxCd = skill.originalMaxCd;
    skill.originalMaxCd = 0;
  }

  private gcdOf(skill: Skill): GcdCollect | null {
    return (skill.gcdGrp > 0 && this.owner.liveEntity?.getComData(GCDComponent)) || null;
  }

  private groupMates(skill: Skill): Skill[] {
    if (!gcdConfig.has(skill.gcdGrp)) return [];
    return this.slots.filter((other): other is Skill => other !== skill && other?.gcdGrp === skill.gcdGrp);
  }
}
