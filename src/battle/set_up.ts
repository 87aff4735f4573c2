// From the bytes that the server sends for a stage, an adventure or a rift to the argument of a battle.
import { fromBinary } from '@bufbuild/protobuf';
import { longToNumber } from '../core/misc/values';
import { sdkStatisticBehavior } from '../core/native/analytics';
import { Player } from '../core/player/player';
import { clock, msSince } from '../framework/clock';
import { Leader } from '../hero/role/leader';
import { AdventureCombatDataSchema, AdventureType } from '../messages/adventure_pb';
import { CombatType, type MapData } from '../messages/battle_pb';
import { RiftCombatDataSchema } from '../messages/rift_pb';
import { StageCombatDataSchema } from '../messages/stage_pb';
import type { Battleground } from '../modes/battleground';
import { type CombatArg, type CombatOp, type ConstraintArg, GenMonsterStrategy } from './combat_arg';
import type { MapEventData } from './map/map_event_data';

export const UNFIT_SET_UP = '错误的战斗类型';

export interface SetUp {
  readonly arg: CombatArg;
  readonly mapData: MapEventData | null;
}

/** What is special about the battles of one mode. */
interface Run {
  readonly message: { readonly Data?: MapData; readonly StartTime: bigint };
  readonly ground: Battleground;
  readonly op: CombatOp;
  readonly rules?: ConstraintArg;
}

/** Each gives the reason when the player may not fight there. */
const readers: Readonly<Record<number, ((data: Uint8Array) => Run | string) | undefined>> = {
  [CombatType.STAGE]: readStage,
  [CombatType.ADVENTURE]: readAdventure,
  [CombatType.RIFT]: readRift,
};

function readStage(data: Uint8Array): Run | string {
  const { stage } = Leader.inst;
  const message = fromBinary(StageCombatDataSchema, data);
  const ground = stage.getStage(message.StageId);
  if (!ground?.isUnlock()) return '击败上一个地区首领后解锁！';
  sdkStatisticBehavior('level_time', { is_time_event: true });
  return { message, ground, op: { notifyResult: won => stage.notifyCombatResult(won) } };
}

function readAdventure(data: Uint8Array): Run | string {
  const { adventure } = Leader.inst;
  const { curAdventure: ground, curType } = adventure;
  if (!ground) return UNFIT_SET_UP;
  return {
    message: fromBinary(AdventureCombatDataSchema, data),
    ground,
    op: {
      notifyResult: won => adventure.notifyCombatResult(won),
      afterCombat: () => adventure.afterCombat(curType),
    },
    rules: { useWaveTeleportTransition: curType === AdventureType.Dungeon },
  };
}

function readRift(data: Uint8Array): Run | string {
  const { rift } = Leader.inst;
  const message = fromBinary(RiftCombatDataSchema, data);
  const ground = rift.getRift(message.RiftId);
  if (!ground?.isUnlock()) return '通关上一层后解锁！';
  return {
    message,
    ground,
    op: {
      notifyResult: won => rift.notifyCombatResult(won),
      prepareBegin: () => rift.prepareBegin(),
      prepareBoss: () => rift.prepareBoss(),
      afterCombat: () => rift.afterCombat(),
    },
    rules: {
      genMonsterStrategy: GenMonsterStrategy.MONSTER_AND_BOSS,
      genStrategyParam: ground.maxProgress,
      pcSkillIds: rift.skIds,
    },
  };
}

/** The set-up, or the reason why there is no battle. Throws for bytes that are no such message. */
export function readSetUp(type: CombatType, data: Uint8Array): SetUp | string {
  const run = readers[type]?.(data) ?? UNFIT_SET_UP;
  if (typeof run === 'string') return run;
  const { ground, op, rules, message } = run;
  const map = message.Data;
  if (!map || !ground.mapId) return UNFIT_SET_UP;
  const startTime = longToNumber(message.StartTime);
  const readAt = clock.now();
  // The client's copy of the server's clock lies behind until the next ping, far behind when the device has slept: the
  // fight is at least as old as its set-up here.
  const age = () => Math.max(msSince(readAt) / 1000, Player.inst.serverNow - startTime);
  const arg: CombatArg = {
    type,
    op,
    map: {
      id: ground.mapId,
      ridx: map.CurRange,
      eidx: map.CurEvent,
      ranges: map.Ranges,
      events: map.EventIds,
      segVec: [map.RowCnt, map.ColCnt],
    },
    npc: {
      mpool: ground.npcPool,
      bpool: ground.bossPool,
      levels: ground.npcLevelRange,
      enhance: ground.strength,
    },
    constraint: {
      time: age(),
      age,
      mrBuffIds: ground.mr_buffs,
      pcBuffIds: ground.pc_buffs,
      genMonsterStrategy: GenMonsterStrategy.WAVE_BY_WAVE,
      ...rules,
    },
  };
  return { arg, mapData: ground.mapData };
}
