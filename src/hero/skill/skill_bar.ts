import { refusedInRift } from '../../battle/rift_ban';
import { Data } from '../../core/config/data';
import { confirm, formatStr } from '../../core/misc/values';
import { request } from '../../core/network/request';
import { ObservableModel, observable } from '../../framework/model';
import { MessageID } from '../../messages/message_id_pb';
import type { SkillSet } from '../../messages/skill_pb';
import { MAX_ROLE_SKILL_POS, MIN_ROLE_SKILL_POS, Stype } from './consts';
import { career2Skills } from './skill_tables';

function isBasic(skillId: number): boolean {
  return Data.skill.get(skillId)?.stype === Stype.BAS;
}

function nameOf(skillId: number): string {
  return Data.skill.get(skillId)?.name ?? '';
}

/** The skills that the player has chosen for his hero. */
export class SkillBar extends ObservableModel {
  /** Skill by slot. A change brings a new map. */
  @observable accessor slots: ReadonlyMap<number, number> = new Map();

  /** Leaves out skills that the career does not have. */
  update(set: SkillSet | undefined, career: number): void {
    const own = career2Skills.getValue(career) ?? [];
    const chosen = (set?.SkPos ?? []).map(({ Pos, Sk }) => [Pos, Sk?.SkillId ?? 0] as const);
    this.slots = new Map(chosen.filter(([, skillId]) => own.includes(skillId)));
  }

  /** 0 when the skill is not on the bar. */
  posOf(skillId: number): number {
    for (const [pos, held] of this.slots) if (held === skillId) return pos;
    return 0;
  }

  /** 0 when every slot is taken. */
  get freePos(): number {
    for (let pos = MIN_ROLE_SKILL_POS; pos <= MAX_ROLE_SKILL_POS; pos++) if (!this.slots.has(pos)) return pos;
    return 0;
  }

  /** The one basic skill that a bar can hold; 0: none. */
  get basicSkill(): number {
    return [...this.slots.values()].find(isBasic) ?? 0;
  }

  /** Asks the server to put a skill into a slot, 0 to empty it. */
  async changeSkill(pos: number, skillId: number): Promise<void> {
    if (refusedInRift() || (this.slots.get(pos) ?? 0) === skillId) return;
    const basic = isBasic(skillId) ? this.basicSkill : 0;
    if (basic && basic !== skillId && this.posOf(basic) !== pos) await this.replaceBasic(basic, skillId);
    else await this.requestChange(pos, skillId);
  }

  /** The new one takes the slot of the old one, wherever the player wanted to have it. */
  private async replaceBasic(held: number, skillId: number): Promise<void> {
    const question = '基础技能只能装备1个，当前已有#co{0}#n，是否用#co{1}#n替换？';
    if (await confirm(formatStr(question, nameOf(held), nameOf(skillId)))) {
      await this.changeSkill(this.posOf(held), skillId);
    }
  }

  private async requestChange(pos: number, skillId: number): Promise<void> {
    if (!(await request('changeSkill', MessageID.C2S_CHANGE_SKILL, { Pos: pos, SkId: skillId }))) return;
    const slots = new Map(this.slots);
    slots.delete(this.posOf(skillId));
    if (skillId > 0) slots.set(pos, skillId);
    else slots.delete(pos);
    this.slots = slots;
  }
}
