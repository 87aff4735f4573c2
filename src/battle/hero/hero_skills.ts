// Which skills the hero has: his attacks, those on his bar, and those that his possessions grant.
import { Data } from '../../core/config/data';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { GemMgr } from '../../gems_crafting/gem/gem_mgr';
import {
  ATK_MAIN_POS,
  ATK_OFF_POS,
  getMainAtkSkId,
  getOffAtkSkId,
  MIN_ROLE_SKILL_POS,
} from '../../hero/skill/consts';
import { career2Skills } from '../../hero/skill/skill_tables';
import { SpecializeMgr } from '../../hero/skill/specialize/specialize_mgr';
import type { SkillSet } from '../../messages/skill_pb';
import { Skill } from '../skills/skill';
import { SkillComponent } from '../world/stores';
import type { PlayerChar } from './player_char';

/** At login: every skill of his career, his attacks, and the bar as the server has it. */
export function learnCareer(hero: PlayerChar, record: SkillSet | undefined): void {
  for (const id of career2Skills.getValue(hero.career) ?? []) hero.skId2Sk.set(id, new Skill(id, hero));
  const place = (pos: number, skill: Skill) => {
    hero.pos2Sk.set(pos, skill);
    hero.skills.set(skill.skId, skill);
    return skill;
  };
  place(ATK_MAIN_POS, new Skill(getMainAtkSkId(hero.career), hero)).isAtkSk = true;
  const offAttack = getOffAtkSkId(hero.career);
  if (offAttack) place(ATK_OFF_POS, new Skill(offAttack, hero)).isOffAtkSk = true;
  for (const { Pos, Sk } of record?.SkPos ?? []) {
    const skill = Sk && hero.skId2Sk.get(Sk.SkillId);
    if (skill) place(Pos, skill).level = Sk.Level;
  }
}

/** Brings his slots in line with the bar, also in the middle of a battle. */
export function followBar(hero: PlayerChar, slots: ReadonlyMap<number, number>): void {
  const fighting = hero.entity?.getComData(SkillComponent);
  for (const [pos, skill] of hero.pos2Sk) {
    if (pos < MIN_ROLE_SKILL_POS || slots.get(pos) === skill.skId) continue;
    fighting?.setSk(pos, null);
    hero.pos2Sk.delete(pos);
    delSkill(hero, skill.skId);
  }
  for (const [pos, id] of slots) {
    const skill = hero.skId2Sk.get(id);
    if (!skill || hero.pos2Sk.has(pos)) continue;
    fighting?.setSk(pos, skill);
    hero.pos2Sk.set(pos, skill);
    addSkill(hero, skill);
  }
}

/** With the skills that are bound to it. */
function addSkill(hero: PlayerChar, skill: Skill): void {
  if (hero.skills.has(skill.skId)) return;
  hero.skills.set(skill.skId, skill);
  if (skill.def.isPassive) hero.passiveSkills.set(skill.skId, skill);
  for (const bound of skill.def.bindSkill.flatMap(id => Skill.create(id, hero) ?? [])) {
    bound.level = skill.level;
    hero.skills.set(bound.skId, bound);
    hero.passiveSkills.set(bound.skId, bound);
  }
}

/** Its bound skills, its statuses and its summons go with it. */
function delSkill(hero: PlayerChar, skId: number): void {
  const skill = hero.skills.get(skId);
  if (!skill) return;
  for (const id of [skId, ...skill.def.bindSkill]) {
    hero.skills.delete(id);
    hero.passiveSkills.delete(id);
    for (const statusId of statusIdsOf(id)) hero.getStatus(statusId)?.del();
  }
  hero.world?.summonMgr.onOwnerSkillRemoved(hero, skId);
}

/** The statuses of skill 21000 are "21000", "21000_1", "21000_2" and so on. */
function statusIdsOf(skId: number): string[] {
  const ids = [String(skId)];
  while (Data.status.get(`${skId}_${ids.length}`)) ids.push(`${skId}_${ids.length}`);
  return ids;
}

interface Grant {
  readonly skId: number;
  /** What it adds to the skill's level. */
  readonly level?: number;
}

/** A skill may come from several of these at once. */
function currentGrants(ofDungeon: readonly number[]): Grant[] {
  const equipment = EquipMgr.inst;
  const ofAffixes = equipment.pos2Equip.values().flatMap(piece => piece.getAffixSkIds());
  return [
    ...SpecializeMgr.inst.getAllSkills().filter(({ level }) => level > 0),
    ...ofAffixes.map(skId => ({ skId })),
    ...equipment.getAllSetSkIds().map(skId => ({ skId, level: 1 })),
    ...GemMgr.inst.getAllSkills(),
    ...ofDungeon.map(skId => ({ skId })),
  ];
}

/** The skills from specializations, affixes, sets, legendary gems and a dungeon's buffs. They act as passives. */
export class GrantedSkills {
  private ids: ReadonlySet<number> = new Set();

  constructor(private readonly hero: PlayerChar) {}

  /** Part of each calculation: writes their levels, takes away what is lost, and casts all that he has anew. */
  update(ofDungeon: readonly number[]): void {
    const { hero } = this;
    const grants = currentGrants(ofDungeon);
    const ids = new Set(grants.map(({ skId }) => skId));
    for (const id of this.ids) if (!ids.has(id)) delSkill(hero, id);
    this.ids = ids;
    for (const { skId, level } of grants) {
      hero.fixProps.addValue('SK_LEVEL', skId, level);
      const skill = hero.skills.has(skId) ? null : Skill.create(skId, hero);
      if (skill) addSkill(hero, skill);
    }
    for (const id of ids) this.castPassives(id);
  }

  private castPassives(skId: number): void {
    const { skills } = this.hero;
    for (const id of [skId, ...(skills.get(skId)?.def.bindSkill ?? [])]) {
      const skill = skills.get(id);
      if (skill?.def.isPassive) skill.def.castPassive(skill);
    }
  }
}
