import type { Outcome } from '../../../core/misc/outcome';
import { confirm } from '../../../core/misc/values';
import { request, requestReply } from '../../../core/network/request';
import { rpcCall } from '../../../core/network/rpc';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { HashDict } from '../../../framework/containers';
import { TipToaster } from '../../../framework/tips';
import { MessageID } from '../../../messages/message_id_pb';
import { Leader } from '../../role/leader';
import { career2Skills, spMainSkIdValid } from '../skill_tables';
import { type SpLevel, type SpPlan, serialize } from './share_code';
import type { SpSkill } from './sp_skill';
import { SpecialSkData } from './special_sk_data';

export const RESET_QUESTION = '是否重置该技能专精？';
const NO_SUCH_SKILL = '技能不存在';

/** Something that the player does to one sub-skill. */
interface Step {
  readonly request: MessageID.C2S_ADD_SP_SK_PT | MessageID.C2S_SUB_SP_SK_PT | MessageID.C2S_ACTIVE_SP_SK;
  readonly failure: string;
  check(tree: SpecialSkData, skId: number): Outcome;
  change(tree: SpecialSkData, skId: number): void;
}

const steps = {
  add: {
    request: MessageID.C2S_ADD_SP_SK_PT,
    failure: '专精失败，code=',
    check: (tree, skId) => tree.canAddPoint(skId),
    change: (tree, skId) => tree.addPoint(skId, 1),
  },
  subtract: {
    request: MessageID.C2S_SUB_SP_SK_PT,
    failure: '专精失败，code=',
    check: (tree, skId) => tree.canSubPoint(skId),
    change: (tree, skId) => tree.subPoint(skId, 1),
  },
  activate: {
    request: MessageID.C2S_ACTIVE_SP_SK,
    failure: '激活专精子技能失败，code=',
    check: (tree, skId) => tree.canActiveSubSk(skId),
    change: (tree, skId) => tree.activeSk(skId),
  },
} satisfies Record<string, Step>;

/** A loadout: a tree for each main skill of a career. A tree changes only when the server has agreed. */
export class SpWear {
  private readonly trees = new HashDict<number, SpecialSkData>();

  /** Id 0 is for the loadout of another player, which is only looked at. */
  constructor(
    readonly id: number,
    readonly career: number,
  ) {
    for (const skId of career2Skills.getValue(career) ?? []) {
      if (spMainSkIdValid.contains(skId)) this.trees.setValue(skId, new SpecialSkData(skId));
    }
  }

  /** A tree without a record is empty. */
  update(records: readonly SpPlan[]): void {
    for (const tree of this.trees.values()) {
      tree.update(records.findLast(({ MainSkId }) => MainSkId === tree.mainSkId) ?? { Sks: [] });
    }
  }

  getAllSkills(): SpSkill[] {
    return this.trees.values().flatMap(tree => tree.getAllSkills());
  }

  /** Those with the most points first, then the empty ones in the order in which they open. */
  getAllSpSkData(): SpecialSkData[] {
    return this.trees.values().sort((a, b) => {
      if (a.totalPoint > 0 || b.totalPoint > 0) return b.totalPoint - a.totalPoint;
      return a.unlockLv - b.unlockLv || a.mainSkId - b.mainSkId;
    });
  }

  getSpDataByMainSkId(mainSkId: number): SpecialSkData | undefined {
    return this.trees.getValue(mainSkId);
  }

  onRoleLvChanged(): void {
    for (const tree of this.trees.values()) tree.checkUnlock();
  }

  /** The share code of one tree, or of all for 0. */
  serialize(mainSkId = 0): string {
    const shared = this.trees.values().filter(tree => mainSkId === 0 || tree.mainSkId === mainSkId);
    return serialize({ data: shared.map(tree => tree.toPlan()), career: this.career });
  }

  async resetSpSkill(mainSkId: number): Promise<boolean> {
    const tree = this.trees.getValue(mainSkId);
    if (!tree || !(await request('resetSpSkill', MessageID.C2S_RESET_SKILL, { MainSkId: mainSkId })))
      return false;
    tree.reset();
    Leader.inst.playerChar.onSkillChanged();
    return true;
  }

  /** These three answer why it was not done, and "" when it was. */
  addSubSpSkillPt(mainSkId: number, skId: number): Promise<string> {
    return this.take(steps.add, mainSkId, skId);
  }

  subSubSpSkillPt(mainSkId: number, skId: number): Promise<string> {
    return this.take(steps.subtract, mainSkId, skId);
  }

  activeSubSpSkill(mainSkId: number, skId: number): Promise<string> {
    return this.take(steps.activate, mainSkId, skId);
  }

  private async take(step: Step, mainSkId: number, skId: number): Promise<string> {
    const tree = this.trees.getValue(mainSkId);
    if (!tree) return NO_SUCH_SKILL;
    const { succ, reason } = step.check(tree, skId);
    if (!succ) return reason;
    const { errcode } = await rpcCall(step.request, { MainSkId: mainSkId, SkId: skId });
    if (errcode !== 0) return step.failure + errcode;
    step.change(tree, skId);
    Leader.inst.playerChar.onSkillChanged();
    return '';
  }

  /** Rebuilds a tree after the plan, as far as the player's points reach. */
  async apply(plan: SpPlan): Promise<boolean> {
    const tree = this.trees.getValue(plan.MainSkId);
    if (!tree) return refuse(NO_SUCH_SKILL);
    if (tree.unlockLv > Leader.inst.level) return refuse('技能还未解锁');
    // The points that stand in the tree come back first.
    const budget = ResourceMgr.inst.getResource(ResType.T_SP) + tree.totalPoint;
    const { Sks, short } = afford(plan, tree, budget);
    if (short && !(await confirm('你的专精点不足，该配置无法完全应用。'))) return false;
    if (Sks.length === 0 && tree.totalPoint > 0 && !(await confirm(RESET_QUESTION))) return false;
    const wanted = { MainSkId: tree.mainSkId, WearId: this.id, Sks };
    const reply = await requestReply('SpWear.apply', MessageID.C2S_SET_SP_SK_PLAN, wanted);
    if (!reply) return false;
    tree.update(reply);
    Leader.inst.recalculate();
    return true;
  }
}

function refuse(reason: string): false {
  TipToaster.inst.tip(reason);
  return false;
}

/** The beginning of a plan that the budget pays for. It is `short` when nothing is left for a further layer. */
function afford(plan: SpPlan, tree: SpecialSkData, budget: number): { Sks: SpLevel[]; short: boolean } {
  const Sks: SpLevel[] = [];
  let left = budget;
  for (const { SkId, SkLv } of plan.Sks) {
    const sub = tree.getSk(SkId);
    if (!sub) continue;
    const level = Math.min(SkLv, left, sub.maxLevel);
    if (level <= 0) return { Sks, short: true };
    Sks.push({ SkId, SkLv: level });
    left -= level;
    // A layer that is not full locks the next one.
    if (level < sub.maxLevel) break;
  }
  return { Sks, short: false };
}
