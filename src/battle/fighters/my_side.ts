import { ObservableModel, observable } from '../../framework/model';
import type { Combat } from '../combat';
import type { ConstraintArg } from '../combat_arg';
import { CObjType, SideType } from '../consts';
import type { PlayerChar } from '../hero/player_char';
import { GcdCollect } from '../skills/cooldowns/gcd_collect';
import { Skill } from '../skills/skill';
import type { Point } from '../world/entity';
import { CombatObj, GCDComponent } from '../world/stores';
import { addBattleStatuses, enterWorld, leaveWorld, stopFighting } from './enter_world';

/** Kills that follow each other within this time make a combo. */
const COMBO_SEC = 5;

/** The hero's side of a battle, with its clock and its combo of kills. */
export class MySide extends ObservableModel {
  readonly sideType = SideType.MY_SIDE;
  /** He stays here while he waits for his revival, with an expired entity. */
  playerChar: PlayerChar | null = null;
  /** The id of his entity, a new one after each revival; 0 without him. */
  @observable accessor pcUuid = 0;
  /** Seconds since the server began the battle. */
  @observable accessor time = 0;
  /** Seconds until he revives. */
  @observable accessor reviveCd = 0;
  @observable accessor comboKillCnt = 0;
  @observable accessor maxComboKillCnt = 0;
  private cumuComboSec = 0;

  constructor(
    readonly combat: Combat,
    readonly constraint: ConstraintArg,
  ) {
    super();
    this.time = constraint.time ?? 0;
  }

  /** Makes the hero whole and puts him on the map: at the start, and after each death. */
  genCombatPlayer(hero: PlayerChar, at: Point): void {
    hero.onRevive();
    const entity = enterWorld(new CombatObj(hero, CObjType.T_PLAYER, this.sideType), this, at);
    entity.addComponent(GCDComponent, new GcdCollect());
    this.playerChar = hero;
    this.pcUuid = entity.id;
    hero.playEnterEffect();
    addBattleStatuses(hero, this.constraint.pcBuffIds);
    hero.calculate();
    hero.resetBattleValue();
    for (const id of this.constraint.pcSkillIds ?? []) {
      const skill = Skill.create(id, hero);
      skill?.def.castPassive(skill);
    }
  }

  start(): void {
    this.playerChar?.startCombat();
  }

  step(dt: number): void {
    this.time = this.constraint.age?.() ?? this.time + dt;
    if (this.reviveCd > 0) this.reviveCd = Math.max(0, this.reviveCd - dt);
    this.cumuComboSec += dt;
    if (this.cumuComboSec > COMBO_SEC && this.comboKillCnt > 0) this.comboKillCnt = 0;
  }

  onKillUnit(): void {
    this.cumuComboSec = 0;
    this.comboKillCnt++;
    if (this.comboKillCnt > this.maxComboKillCnt) this.maxComboKillCnt = this.comboKillCnt;
  }

  onUnitDie(uuid: number): void {
    if (this.playerChar?.uuid !== uuid) return;
    this.playerChar.stopTimer();
    leaveWorld(this.playerChar);
  }

  destroy(): void {
    if (!this.playerChar) return;
    stopFighting(this.playerChar);
    this.playerChar.stopTimer();
    this.playerChar = null;
    this.pcUuid = 0;
  }
}
