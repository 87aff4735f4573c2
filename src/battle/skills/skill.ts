import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import type { CombatUnit } from '../fighters/combat_unit';
import { GCDComponent } from '../world/stores';
import type { LineUnit } from './lines/line_unit';
import { SkillDef } from './skill_def';

/** A skill as one fighter owns it: its level, its cooldown, and what its present cast has done so far. */
export class Skill extends ObservableModel {
  /** For ids that come from tables or from the server: an unknown one is logged and gives nothing. */
  static create(skId: number, owner: CombatUnit): Skill | null {
    if (SkillDef.getSkillDef(skId)) return new Skill(skId, owner);
    Logger.warn(`[Skill] unknown skill ${skId}`);
    return null;
  }

  readonly def: SkillDef;
  level = 0;
  /** It is its owner's attack with the main hand, with the off hand. */
  isAtkSk = false;
  isOffAtkSk = false;

  /** Written in every frame for every fighter: a plain number, with `cd` as its observable face. */
  private cdLeft = 0;
  /** The length of the cooldown that runs. */
  maxCd = 0;
  /** Its own cooldown, kept while that of its group raises `maxCd`. */
  originalMaxCd = 0;
  gcdGrp = 0;
  /** Extra executions are under way; the cooldown begins when they end. */
  @observable accessor isCasting = false;

  /** They rise when cost, cooldown or element may have changed. */
  @observable accessor costChSignal = 0;
  @observable accessor cdChSignal = 0;
  @observable accessor etypeChSignal = 0;

  hitEffScenePlayedThisCast = false;
  execEndTriggeredThisCast = false;

  /** Its rays that are still shining. */
  private lineUnits: readonly LineUnit[] = [];

  constructor(
    readonly skId: number,
    readonly owner: CombatUnit,
  ) {
    super();
    const def = SkillDef.getSkillDef(skId);
    if (!def) throw new Error(`Unknown skill ${skId}`);
    this.def = def;
  }

  /** Seconds of cooldown left. */
  get cd(): number {
    return this.cdLeft;
  }

  set cd(seconds: number) {
    const old = this.cdLeft;
    this.cdLeft = seconds;
    this.notifyProp('cd', seconds, old);
  }

  isInCd(): boolean {
    if (this.cd > 0 || this.isCasting) return true;
    return this.gcdGrp > 0 && (this.owner.liveEntity?.getComData(GCDComponent)?.getCd(this.gcdGrp) ?? 0) > 0;
  }

  forgetLastCast(): void {
    this.hitEffScenePlayedThisCast = false;
    this.execEndTriggeredThisCast = false;
  }

  addLineUnit(unit: LineUnit): void {
    this.lineUnits = [...this.lineUnits, unit];
  }

  removeLineUnit(unit: LineUnit): void {
    this.lineUnits = this.lineUnits.filter(other => other !== unit);
  }

  delAllLineUnit(): void {
    for (const { entity } of this.lineUnits) if (!entity.expired) entity.world.deleteEntity(entity);
    this.lineUnits = [];
  }
}
