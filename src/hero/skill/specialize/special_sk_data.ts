import type { Outcome } from '../../../core/misc/outcome';
import { formatStr } from '../../../core/misc/values';
import { ObservableModel, observable } from '../../../framework/model';
import { Leader } from '../../role/leader';
import { skill2SpSkills, spSkillConf, unlockLevelOf } from '../skill_tables';
import type { SpPlan } from './share_code';
import { SpSkill } from './sp_skill';

/** The first of these that stands in the way. */
function firstOf(...obstacles: (readonly [stands: boolean, reason: string])[]): Outcome {
  const reason = obstacles.find(([stands]) => stands)?.[1] ?? '';
  return { succ: reason === '', reason };
}

const UNKNOWN_SKILL: Outcome = { succ: false, reason: '错误的技能id' };

/**
 * The specialization tree of one main skill. In each layer only one sub-skill holds points, and a layer opens when
 * that of the layer before is full. The changing methods check nothing: they follow what the server has accepted.
 */
export class SpecialSkData extends ObservableModel {
  /** The role level at which the main skill opens, and whether the hero has it. */
  readonly unlockLv: number;
  @observable accessor unlock = false;
  @observable accessor totalPoint = 0;
  /** Rises with every change of points. */
  @observable accessor stateVer = 0;
  readonly maxLayer: number;
  /** By ascending id. */
  private readonly subs: readonly SpSkill[];

  constructor(readonly mainSkId: number) {
    super();
    this.unlockLv = unlockLevelOf(mainSkId);
    this.subs = (skill2SpSkills.getValue(mainSkId) ?? [])
      .flatMap(id => spSkillConf.getValue(id) ?? [])
      .map(row => new SpSkill(row, this))
      .sort((a, b) => a.skId - b.skId);
    this.maxLayer = Math.max(0, ...this.subs.map(sub => sub.layer));
    this.checkUnlock();
  }

  getAllSkills(): readonly SpSkill[] {
    return this.subs;
  }

  getSksByLayer(layer: number): SpSkill[] {
    return this.subs.filter(sub => sub.layer === layer);
  }

  getSk(skId: number): SpSkill | undefined {
    return this.subs.find(sub => sub.skId === skId);
  }

  /** The sub-skill that holds the points of a layer. */
  currentOf(layer: number): SpSkill | undefined {
    return this.subs.find(sub => sub.layer === layer && sub.level > 0);
  }

  /** Whether a point could go anywhere, if the player had one. */
  get hasRoom(): boolean {
    return this.subs.some(sub => this.canAddPoint(sub.skId).succ);
  }

  toPlan(): SpPlan {
    const learnt = this.subs.filter(sub => sub.level > 0);
    return { MainSkId: this.mainSkId, Sks: learnt.map(sub => ({ SkId: sub.skId, SkLv: sub.level })) };
  }

  canAddPoint(skId: number): Outcome {
    const sub = this.getSk(skId);
    if (!sub) return UNKNOWN_SKILL;
    return firstOf(
      [sub.isFull, '已达最大等级'],
      [!sub.unlock, '该专精未解锁'],
      [sub.unlockLevel > Leader.inst.level, formatStr('{0}级解锁', sub.unlockLevel)],
      [!this.isReached(sub.layer), '上一层需要点满'],
      [(this.currentOf(sub.layer) ?? sub) !== sub, '已激活了本层的其它技能'],
    );
  }

  canSubPoint(skId: number): Outcome {
    const sub = this.getSk(skId);
    if (!sub) return UNKNOWN_SKILL;
    return firstOf(
      [sub.level <= 0, '未激活该技能'],
      [this.currentOf(sub.layer + 1) !== undefined, '后一层已有激活的技能'],
    );
  }

  canActiveSubSk(skId: number): Outcome {
    const sub = this.getSk(skId);
    if (!sub) return UNKNOWN_SKILL;
    const current = this.currentOf(sub.layer);
    return firstOf(
      [!sub.unlock, '该专精未解锁'],
      [sub.unlockLevel > Leader.inst.level, formatStr('{0}级解锁', sub.unlockLevel)],
      [!current, '还没有激活的技能'],
      [current === sub, '技能已激活'],
      [!this.isReached(sub.layer), '上一层需要点满'],
    );
  }

  addPoint(skId: number, points: number): void {
    const sub = this.getSk(skId);
    if (sub) sub.level += points;
    this.settle();
  }

  subPoint(skId: number, points: number): void {
    this.addPoint(skId, -points);
  }

  /** Moves the points of its layer to this sub-skill. */
  activeSk(skId: number): void {
    const sub = this.getSk(skId);
    const current = sub && this.currentOf(sub.layer);
    if (!current || current === sub) return;
    sub.level = current.level;
    current.level = 0;
    this.settle();
  }

  /** Takes the levels of the plan; sub-skills that it does not name have none. */
  update({ Sks }: Pick<SpPlan, 'Sks'>): void {
    for (const sub of this.subs) sub.level = Sks.find(({ SkId }) => SkId === sub.skId)?.SkLv ?? 0;
    this.settle();
  }

  reset(): void {
    this.update({ Sks: [] });
  }

  checkUnlock(): void {
    const { level } = Leader.inst;
    for (const sub of this.subs) sub.unlock = level >= sub.unlockLevel && this.isReached(sub.layer);
    this.unlock = level >= this.unlockLv;
  }

  private isReached(layer: number): boolean {
    return layer <= 1 || (this.currentOf(layer - 1)?.isFull ?? false);
  }

  private settle(): void {
    this.checkUnlock();
    this.totalPoint = this.subs.reduce((sum, sub) => sum + sub.level, 0);
    this.stateVer++;
  }
}
