import { RIFT_REFUSAL, refusedInRift } from '../../../battle/rift_ban';
import { ResPropName, ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { Lock } from '../../../framework/async';
import { ModelBinding, observes } from '../../../framework/binding';
import { singleton } from '../../../framework/singleton';
import type { Role } from '../../../messages/role_pb';
import { HintMgr } from '../../../screens/hint/hint_mgr';
import { HintType } from '../../../screens/hint/hint_type';
import { Leader } from '../../role/leader';
import type { SpPlan } from './share_code';
import type { SpSkill } from './sp_skill';
import { SpWear } from './sp_wear';
import type { SpecialSkData } from './special_sk_data';

/** The hero's specializations: his loadouts, of which the current one counts and is the one that he changes. */
export class SpecializeMgr {
  @singleton static accessor inst: SpecializeMgr;

  curWearId = 0;
  /** From id 1 on. */
  private wears: readonly SpWear[] = [];
  /** Changes come one after another, so that each is checked against what the last one left. */
  private readonly changes = new Lock();

  get curWear(): SpWear | undefined {
    return this.wears[this.curWearId - 1];
  }

  /** The leader must know his career and level by now. */
  init(role: Role): void {
    this.wears = Array.from({ length: role.MaxSpWear }, (_, i) => new SpWear(i + 1, Leader.inst.career));
    this.update(role);
    ModelBinding.unbindAll(this);
    ModelBinding.bind(this, Leader.inst);
    ModelBinding.bind(this, ResourceMgr.inst);
  }

  update({ CurSpWear, SpData }: Role): void {
    const records = SpData?.SpInfos ?? [];
    for (const wear of this.wears) wear.update(records.filter(({ WearId }) => WearId === wear.id));
    this.curWearId = CurSpWear;
    this.updateHint();
  }

  /** Those without points too. */
  getAllSkills(): SpSkill[] {
    return this.curWear?.getAllSkills() ?? [];
  }

  getAllSpSkData(): SpecialSkData[] {
    return this.curWear?.getAllSpSkData() ?? [];
  }

  getSpDataByMainSkId(mainSkId: number): SpecialSkData | undefined {
    return this.curWear?.getSpDataByMainSkId(mainSkId);
  }

  resetSpSkill(mainSkId: number): Promise<boolean> {
    return this.change(false, wear => wear.resetSpSkill(mainSkId));
  }

  apply(plan: SpPlan): Promise<boolean> {
    return this.change(false, wear => wear.apply(plan));
  }

  /** These three answer why it was not done, and "" when it was. */
  addSubSpSkillPt(mainSkId: number, skId: number): Promise<string> {
    return this.change(RIFT_REFUSAL, wear => wear.addSubSpSkillPt(mainSkId, skId));
  }

  subSubSpSkillPt(mainSkId: number, skId: number): Promise<string> {
    return this.change(RIFT_REFUSAL, wear => wear.subSubSpSkillPt(mainSkId, skId));
  }

  activateSpSk(mainSkId: number, skId: number): Promise<string> {
    return this.change(RIFT_REFUSAL, wear => wear.activeSubSpSkill(mainSkId, skId));
  }

  private async change<T>(refused: T, work: (wear: SpWear) => Promise<T>): Promise<T> {
    const wear = this.curWear;
    if (!wear || refusedInRift()) return refused;
    const result = await this.changes.run(() => work(wear));
    // The server tells of the points before it answers, when the tree is still the old one.
    this.updateHint();
    return result;
  }

  @observes(() => Leader, 'level')
  onRoleLvChanged(): void {
    for (const wear of this.wears) wear.onRoleLvChanged();
    this.updateHint();
  }

  /** The red dot tells that the player has a point, and a place for it. */
  @observes(() => ResourceMgr, ResPropName.SP)
  updateHint(): void {
    const points = ResourceMgr.inst.getResource(ResType.T_SP);
    const spendable = points > 0 && this.getAllSpSkData().some(tree => tree.hasRoom);
    HintMgr.inst.setHint(HintType.HtSp, spendable ? 1 : 0);
  }
}
