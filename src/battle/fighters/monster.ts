// A summon is a kind of monster and stands here with it: a base class in another file of this import cycle might not
// be defined yet when it is extended.
import { Data } from '../../core/config/data';
import type { NpcConfigRow } from '../../core/config/rows';
import { Scheduler } from '../../engine/scheduler';
import { clamp } from '../../framework/geometry';
import { Logger } from '../../framework/logger';
import { AtkMethod } from '../../hero/role/kinds';
import type { PropDict } from '../../hero/role/prop_dict';
import {
  ATK_MAIN_POS,
  ATK_SKILL_MAIN,
  MAX_ROLE_SKILL_POS,
  MIN_ROLE_SKILL_POS,
} from '../../hero/skill/consts';
import { EnhanceArg } from '../combat_arg';
import { DeathState, exact } from '../consts';
import { Skill } from '../skills/skill';
import { SkillDef } from '../skills/skill_def';
import { type Attack, calcMonsterDmg, calcSummonDmg } from './attack';
import { CombatUnit } from './combat_unit';
import type { DamageLabel } from './damage';
import type { DamageResult } from './defence';
import { NpcAffix } from './npc_affix';
import { calcMonsterProps, calcSummonProps } from './npc_props';

/** A fighter made from the monster tables. It is complete without a battle too, for the screens that preview it. */
export class Monster extends CombatUnit {
  /** To be set before `initWithConfId`. */
  readonly enhance = new EnhanceArg();
  /** Its row of `npc_config`. */
  conf: NpcConfigRow | null = null;
  affixs: readonly NpcAffix[] = [];
  /** Its statuses have ended, and it has left for good. */
  private gone = false;
  private seen = false;
  private calculated = false;

  /** False, with an error in the log, when the tables do not know the monster or its level. */
  initWithConfId(id: number, level = 1, strength = 1): boolean {
    const conf = Data.npc_config.get(id);
    if (!conf || !Data.npc_level.get(level)) {
      Logger.error('[Monster] 怪物或等级配置不存在:', id, level);
      return false;
    }
    // Life takes all of the strength; damage and armour only so much that a wave stays fair.
    const tempered = clamp(strength, 0.2, 1.2);
    this.enhance.multiply({ mhp: strength, rwd: strength, bdm: tempered, amr: tempered });
    this.setUp(conf, level);
    return true;
  }

  protected setUp(conf: NpcConfigRow, level: number): void {
    this.conf = conf;
    this.level = level;
    this.cate = conf.cate;
    this.elemental = conf.elemental;
    this.atkMethod = conf.ranged;
    this.scale = conf.scale || 1;
    this.calculate();
    this.learnSkills(conf.origin_skill);
  }

  /** Active skills for which no slot is left are never cast. */
  private learnSkills(ids: readonly number[]): void {
    const attack = new Skill(ATK_SKILL_MAIN, this);
    attack.isAtkSk = true;
    this.skills.set(attack.skId, attack);
    this.pos2Sk.set(ATK_MAIN_POS, attack);
    let pos = MIN_ROLE_SKILL_POS;
    for (const skill of this.makeSkills(ids)) {
      this.skills.set(skill.skId, skill);
      if (skill.def.isPassive) this.passiveSkills.set(skill.skId, skill);
      else if (pos <= MAX_ROLE_SKILL_POS) this.pos2Sk.set(pos++, skill);
      for (const bound of this.makeSkills(skill.def.bindSkill)) {
        this.skills.set(bound.skId, bound);
        this.passiveSkills.set(bound.skId, bound);
      }
    }
  }

  private makeSkills(ids: readonly number[]): Skill[] {
    return ids.flatMap(id => Skill.create(id, this) ?? []);
  }

  initNpcAffix(ids: readonly number[]): void {
    this.affixs = ids.flatMap(id => Data.npc_affix.get(id) ?? []).map(row => new NpcAffix(row));
    for (const skill of this.makeSkills(this.affixs.flatMap(affix => affix.skillIds))) {
      for (const passive of [skill, ...this.makeSkills(skill.def.bindSkill)]) {
        this.passiveSkills.set(passive.skId, passive);
      }
    }
  }

  override calculate(): void {
    if (!this.gone) super.calculate();
  }

  protected calcFixProps(fixProps: PropDict): void {
    if (this.conf) calcMonsterProps(fixProps, this, this.conf);
  }

  /** Only the first calculation fills its life: a later one must not heal it, least of all while it dies. */
  protected onCalculated(): void {
    this.setHp(this.calculated ? this.hp : this.getPropVal('THP'));
    this.calculated = true;
  }

  /** It starts when it is first seen. */
  protected override onSeen(): void {
    if (this.seen) return;
    this.seen = true;
    if (!this.liveEntity) return;
    this.playEnterEffect();
    this.startCombat();
  }

  override onDead(): void {
    super.onDead();
    this.destroy();
  }

  destroy(): void {
    this.gone = true;
  }

  calcDmg(target: CombatUnit, attack: Attack): DamageResult {
    return calcMonsterDmg(this, target, attack);
  }

  get name(): string {
    return this.conf?.name ?? '';
  }

  get affixsName(): string {
    return this.affixs.map(affix => affix.name).join('/');
  }

  /** A line for each of its own skills. */
  get skillsDesc(): string {
    const defs = (this.conf?.origin_skill ?? []).flatMap(id => SkillDef.getSkillDef(id) ?? []);
    return defs.map(def => `\n${def.name}：${def.desc}`).join('');
  }

  get idleRes(): string {
    return this.conf?.res ?? '';
  }

  get atkRes(): string {
    return this.conf?.atkRes ?? '';
  }

  get walkRes(): string {
    return this.conf?.walkRes ?? '';
  }

  get atkFrame(): number {
    return this.conf?.atkFrame ?? 0;
  }

  override get isFarAtkType(): boolean {
    return this.atkMethod === AtkMethod.FAR;
  }

  get hitSound(): string {
    return this.conf?.hit_sound ?? '';
  }

  get castSound(): string {
    return this.conf?.atk_sound ?? '';
  }

  get fEff(): string {
    return this.conf?.flyEff || `${this.elemental}_fly`;
  }

  override get hEff(): string {
    return this.conf?.hitEff || `${this.elemental}_hit`;
  }

  getFlyEffByEle(_element: number, override = ''): string {
    return override || this.fEff;
  }
}

/** A fighter that another has called to its side. Most of its numbers are three quarters of its owner's. */
export class Summon extends Monster {
  override readonly isSummon = true;
  /** The skill that made it, and the status that cast that skill; 0 for none. */
  fromSkillId = 0;
  fromStatusUuid = 0;
  protected override inView = true;

  /** `remainTime`: the milliseconds that it has left; 0 for no end. */
  constructor(
    override readonly owner: CombatUnit,
    public remainTime: number,
  ) {
    super();
  }

  override initWithConfId(id: number, level = 1): boolean {
    const conf = Data.npc_config.get(id);
    if (!conf) {
      Logger.error(`[Summon] 无法获取NPC配置: cid=${id}`);
      return false;
    }
    this.rare = conf.rare;
    this.setUp(conf, level);
    return true;
  }

  protected override calcFixProps(fixProps: PropDict): void {
    if (this.conf) calcSummonProps(fixProps, this, this.conf);
  }

  /** Follows a change of its owner's numbers, and keeps its share of life. */
  syncFromOwner(): void {
    if (this.deathState !== DeathState.ALIVE) return;
    const share = Math.min(1, this.hp / this.getPropVal('THP'));
    this.calculate();
    this.setHp(Math.max(1, Math.floor(exact(this.getPropVal('THP') * share))));
  }

  override calcDmg(target: CombatUnit, attack: Attack): DamageResult {
    return calcSummonDmg(this, target, attack);
  }

  /** What the hero's summon does counts for the skill that called it. */
  override creditOf(label: DamageLabel): DamageLabel | null {
    const def = this.owner.isLeader ? SkillDef.getSkillDef(this.fromSkillId) : null;
    if (!def) return null;
    return { name: def.name || label.name, icon: def.url || label.icon, detail: def.detail || label.detail };
  }

  /** It comes in the middle of a frame, and its view one frame later. */
  override playEnterEffect(): void {
    Scheduler.inst.onceEndOfFrame(() => super.playEnterEffect());
  }
}
