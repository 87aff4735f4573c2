import { Data } from '../../core/config/data';
import type { Vec2 } from '../../framework/geometry';
import { clamp } from '../../framework/geometry';
import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import { Leader } from '../../hero/role/leader';
import { CombatType } from '../../messages/battle_pb';
import type { Combat } from '../combat';
import type { ConstraintArg, NpcArg } from '../combat_arg';
import { CObjType, SideType } from '../consts';
import { RiftCombatObjComponent } from '../ending/rift_check_win';
import type { Point } from '../world/entity';
import { CombatObj } from '../world/stores';
import { addBattleStatuses, enterWorld, leaveWorld, stopFighting } from './enter_world';
import { Monster } from './monster';
import { drawAffixIds } from './npc_affix';

const DEFAULT_AGGRO_RANGE = 300;

/** The monsters of a battle. */
export class OpSide extends ObservableModel {
  readonly sideType = SideType.OP_SIDE;
  /** By uuid: those that stand or are dying. */
  readonly monsters = new Map<number, Monster>();
  /** Rises when a monster comes, and when some come into view or leave it. */
  @observable accessor sig = 0;
  /** Where the last one fell; rewards drop there. */
  lastDiePos: Vec2 | null = null;

  constructor(
    readonly combat: Combat,
    readonly npcArg: NpcArg,
    readonly constraint: ConstraintArg,
  ) {
    super();
  }

  /** The hero's, kept within the levels of the battle. */
  private get level(): number {
    const [lowest, highest] = this.npcArg.levels;
    return clamp(Leader.inst.level, lowest, highest);
  }

  /** Puts a monster on the map, for `addMonster`. Null, with an error in the log, when the tables lack something. */
  genMonster(id: number, at: Point, rare: number, strength = 1): Monster | null {
    const conf = Data.npc_config.get(id);
    const rank = Data.npc_rare.get(rare);
    if (!conf) Logger.error('[OpSide] 怪物配置不存在:', id, rare, strength);
    else if (!rank) Logger.error('[OpSide] 怪物稀有度配置不存在:', rare);
    if (!conf || !rank) return null;

    const monster = new Monster();
    monster.rare = rare;
    monster.enhance.clone(this.npcArg.enhance);
    monster.enhance.multiply(rank);
    if (!monster.initWithConfId(id, this.level, strength)) return null;
    monster.initNpcAffix(drawAffixIds(rare, rank.affix_cnt));

    const aggroRange = conf.aggroRange > 0 ? conf.aggroRange : DEFAULT_AGGRO_RANGE;
    const record = new CombatObj(monster, CObjType.T_MONSTER, this.sideType, aggroRange);
    const entity = enterWorld(record, this, at);
    if (this.combat.type === CombatType.RIFT) entity.addComponent(RiftCombatObjComponent, record);
    return monster;
  }

  /** It starts at once, unless the battle waits until it is seen. */
  addMonster(monster: Monster): void {
    monster.entInView = !this.combat.dynamicVisibleUnit;
    this.monsters.set(monster.uuid, monster);
    this.sig++;
  }

  /** After every wave, for the monsters of earlier ones too. */
  start(): void {
    for (const monster of this.monsters.values()) if (monster.entInView) monster.startCombat();
    for (const monster of this.monsters.values()) addBattleStatuses(monster, this.constraint.mrBuffIds);
  }

  onUnitDie(uuid: number): void {
    const monster = this.monsters.get(uuid);
    if (!monster) return;
    this.monsters.delete(uuid);
    this.lastDiePos = monster.entity?.pos ?? this.lastDiePos;
    leaveWorld(monster);
  }

  destroy(): void {
    for (const monster of this.monsters.values()) {
      stopFighting(monster);
      monster.destroy();
    }
    this.monsters.clear();
    this.sig = 0;
  }
}
