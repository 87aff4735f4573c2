// A crowd of monsters that chases a mage who runs in circles and casts all his skills. Nobody dies.
import { create } from '@bufbuild/protobuf';
import { EnhanceArg } from '../../../src/battle/combat_arg';
import { CombatFlow } from '../../../src/battle/combat_flow';
import { pointAt } from '../../../src/battle/skills/aiming';
import { StatisticCollect } from '../../../src/battle/skills/statistics/statistic_collect';
import { beginLocalCombat, seedRandom, spawn } from '../../../src/battle/testing';
import { fillData, type TableFile } from '../../../src/core/config/data';
import { ResourceMgr } from '../../../src/core/player/resource_mgr';
import { Scheduler } from '../../../src/engine/scheduler';
import { initEquipTables } from '../../../src/equipment/equip/equip_tables';
import { setClock } from '../../../src/framework/clock';
import { Vec2 } from '../../../src/framework/geometry';
import { Logger, LogLevel } from '../../../src/framework/logger';
import { testClock } from '../../../src/framework/testing';
import { Career } from '../../../src/hero/role/career';
import { Leader } from '../../../src/hero/role/leader';
import { fillSkillTables } from '../../../src/hero/skill/skill_tables';
import { RoleSchema } from '../../../src/messages/role_pb';

export const FPS = 60;
const LEVEL = 30;
const SKILLS = [31000, 32000, 33000, 34000, 35000];
/** The ordinary monsters of the game, from this id on; every fifth has an affix. */
const FIRST_MONSTER = 1001;
const MONSTER_KINDS = 10;
/** The hero's round, and his speed on it: faster than most monsters, who cut across and catch him. */
const RADIUS = 200;
const SPEED = 90;
/**
 * Monsters times frames that are timed in one piece: equal work for every crowd, and so little that it is mostly done
 * before another process takes the processor and its caches.
 */
const STRETCH = 720;

export function prepare(tables: TableFile, texts: TableFile): void {
  Logger.level = LogLevel.ERROR;
  setClock(testClock);
  fillData(tables, texts);
  fillSkillTables();
  initEquipTables();
  ResourceMgr.init();
  const SkPos = SKILLS.map((SkillId, at) => ({ Pos: 3 + at, Sk: { SkillId, Level: 1 } }));
  Leader.inst.initWithProto(
    create(RoleSchema, { Brief: { Career: Career.MAGE, Level: LEVEL, CLevel: LEVEL }, SkSet: { SkPos } }),
  );
}

/** Milliseconds for which this process has worked: the time that it has waited for a processor does not count. */
function cpuMs(): number {
  const { user, system } = process.cpuUsage();
  return (user + system) / 1000;
}

/** Lets them fight for so many seconds; gives the milliseconds that each stretch took, and the blows in all. */
export function fight(monsters: number, seconds: number): { times: number[]; blows: number } {
  seedRandom(1);
  const enhance = new EnhanceArg({ rwd: 1, mhp: 1e6, bdm: 1e-3, amr: 1 });
  const combat = beginLocalCombat({ npc: { mpool: [], bpool: [], levels: [LEVEL, LEVEL], enhance } });
  for (let index = 0; index < monsters; index++) {
    const place = pointAt(new Vec2(), index, 100 + (200 * index) / monsters);
    spawn(combat, place, FIRST_MONSTER + (index % MONSTER_KINDS), index % 5 === 4 ? 2 : 1);
  }
  const hero = Leader.inst.playerChar;
  const centre = hero.entity?.pos ?? new Vec2();

  const frames = STRETCH / monsters;
  const times = Array.from({ length: (seconds * FPS) / frames }, (_, stretch) => {
    const start = cpuMs();
    for (let frame = stretch * frames; frame < (stretch + 1) * frames; frame++) {
      const { x, y } = pointAt(centre, ((frame / FPS) * SPEED) / RADIUS, RADIUS);
      hero.entity?.moveTo(x, y);
      hero.setHp(hero.mhp);
      testClock.advance(1000 / FPS);
      Scheduler.inst.step(1 / FPS);
    }
    return cpuMs() - start;
  });

  if (!hero.liveEntity) throw new Error('The hero has fallen, and the crowd has stood idle since');
  const { dpsStat, htsStat } = StatisticCollect.inst;
  const counts = [dpsStat, htsStat].flatMap(tally =>
    tally.getNames().map(name => tally.getItem(name)?.cnt ?? 0),
  );
  CombatFlow.inst.destroyCombat();
  return { times, blows: counts.reduce((sum, count) => sum + count, 0) };
}
