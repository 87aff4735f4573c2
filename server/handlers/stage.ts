/*
 * Runs the stages: starting a battle, rewarding each won wave, mopping up passed stages and
 * handing out star boxes. A start charges stamina and opens a battle; each reported win then pays
 * for one wave, and the last one records the pass in role.stages. Mopping skips the battle and
 * pays for the waves in one go through the same giveWaves. The record written by passStage decides
 * which stages can be started or mopped and which boxes can be opened.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { BuffType } from '../../src/messages/buff_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type {
  StageDataSchema,
  StageItemSchema,
  StageMopInfoSchema,
  StageMopReplySchema,
  StageRwdItemSchema,
} from '../../src/messages/stage_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need, refuse } from '../refusal';
import { dpsOf, loseWave, mapMessage, openBattle, reported, wavesOf, winWave } from '../rules/battles';
import { holdsCard } from '../rules/cards';
import { addCount, countOf } from '../rules/counts';
import { dropsOfLastWave, dropsOfWave } from '../rules/drops';
import { Res } from '../rules/resources';
import {
  charge,
  countStamina,
  drawTable,
  type Gain,
  grant,
  granted,
  pay,
  pickUp,
  type Reward,
  readParts,
  resource,
} from '../rules/rewards';
import type { StageRecord } from '../store/records';
import { combatMessage } from './combat';

const FREE_MOPS = 3;
const stars = [1, 2, 3] as const;

type BoxMessage = MessageInitShape<typeof StageRwdItemSchema>;

/**
 * A row whose key is 0 still costs 1 stamina.
 */
const stagePrice = (player: Player, stage: number): number =>
  found(player.tables.world_config.get(stage)).key || 1;

/**
 * Stars count from 1 and the arrays from 0, hence star - 1. Without a record the box shows as
 * neither reached nor taken.
 */
function boxMessage(stage: number, star: number, record: StageRecord | undefined): BoxMessage {
  return {
    StageId: stage,
    Star: star,
    Rwd: record?.taken[star - 1] ?? false,
    Passed: record?.reached[star - 1] ?? false,
  };
}

function stageMessage(player: Player, stage: number): MessageInitShape<typeof StageItemSchema> {
  const record = player.role.stages[stage];
  return {
    StageId: stage,
    Passed: record !== undefined,
    PassTime: record?.time ?? 0,
    MapData: mapMessage(player, 'stage', stage),
    RwdItems: stars.map(star => boxMessage(stage, star, record)),
  };
}

export function mopMessage({ role }: Player): MessageInitShape<typeof StageMopInfoSchema> {
  // Counts only free mops; those by ticket or under the SVip card leave this number alone.
  return { RestFreeCnt: FREE_MOPS - countOf(role.daily, 'mop'), MaxFreeCnt: FREE_MOPS };
}

export function stageDataMessage(player: Player): MessageInitShape<typeof StageDataSchema> {
  const { game, role, tables } = player;
  const passed = Object.keys(role.stages).map(Number);
  // Roles of all accounts, gathered once here because the pass count below goes through them again
  // for each stage.
  const roles = game.accounts.all().flatMap(account => Object.values(account.roles));
  // The set keeps the current stage from being listed twice when it has been passed before.
  return {
    CurStageId: role.stage,
    Stages: [...new Set([...passed, role.stage])].map(stage => stageMessage(player, stage)),
    StStats: tables.world_config.keys.map(StId => ({
      StId,
      TotalPassCnt: roles.filter(other => StId in other.stages).length,
    })),
    MopInfo: mopMessage(player),
  };
}

interface Loot {
  gains: Gain[];
  /** What the experience medal adds. */
  extra: Gain[];
}

/** What a stage gives from one wave up to another, counted from 0. */
function giveWaves(player: Player, stage: number, from: number, to: number): Loot {
  const { account, now, tables } = player;
  const waves = wavesOf(tables, 'stage', stage);
  // Subtracting rounded running totals lets the waves add up exactly. Stage 1 with 3 waves gives
  // 33, 33 and 34, together 100, which is also what a mop from 0 to 3 gives.
  const share = Math.floor((100 * stage * to) / waves) - Math.floor((100 * stage * from) / waves);
  const gains: Gain[] = [];
  const rewards: Reward[] = [resource(Res.gold, share), resource(Res.exp, share)];
  for (let wave = from; wave < to; wave++) {
    // Waves count from 0, so the last of 3 is wave 2.
    const pieces = wave === waves - 1 ? dropsOfLastWave(player, stage) : dropsOfWave(player, stage);
    gains.push(...pieces.map(piece => pickUp(player, piece)));
  }
  // The boss reward belongs to the end of the stage, so a single earlier wave never draws it.
  if (to === waves) {
    const drops = found(tables.world_config.get(stage)).boss_reward;
    rewards.push(...drops.flatMap(table => drawTable(player, table)));
  }
  gains.push(...grant(player, rewards));
  const medal = holdsCard(account, BuffType.Exp, now);
  // A fifth of the experience, rounded down per call: shares of 33, 33 and 34 add 6 each, 18 in
  // all, while a mop with a share of 100 adds 20.
  return { gains, extra: medal ? grant(player, [resource(Res.exp, Math.floor(share / 5))]) : [] };
}

const list = (Rewards: Gain[]) => ({ Rewards });
/** An empty list would be announced all the same. */
const optionalList = (Rewards: Gain[]) => (Rewards.length > 0 ? { Rewards } : undefined);

/** Marks a stage as passed, with the star boxes that the time has earned. */
export function passStage(player: Player, stage: number, time: number, dps: number): void {
  const row = found(player.tables.world_config.get(stage));
  const before = player.role.stages[stage];
  // Time and dps are replaced together, so the dps kept is the one of the fastest run. An equal
  // time changes neither.
  const faster = !before || time < before.time;
  // A star once reached stays reached after a slower run, and boxes already taken stay taken, so
  // passing again opens no box twice.
  player.role.stages[stage] = {
    time: faster ? time : before.time,
    dps: faster ? dps : before.dps,
    reached: stars.map(star => time <= row[`time${star}`] || (before?.reached[star - 1] ?? false)),
    taken: before?.taken ?? [false, false, false],
  };
}

/** Mops a passed stage up; whoever calls has taken the price beside the stamina. */
export function mopStage(player: Player, stage: number): MessageInitShape<typeof StageMopReplySchema> {
  need(player.role.stages[stage]);
  pay(player, [resource(Res.stamina, stagePrice(player, stage))]);
  const { gains, extra } = giveWaves(player, stage, 0, wavesOf(player.tables, 'stage', stage));
  return { Reward: list(gains), ExpCardReward: optionalList(extra) };
}

function takeBox(player: Player, stage: number, star: number): { box: BoxMessage; rewards: Reward[] } {
  const record = found(player.role.stages[stage]);
  // A star outside 1 to 3 finds no entry in reached and is refused here, which the cast further
  // down relies on.
  need(record.reached[star - 1] && !record.taken[star - 1]);
  // Marked before the message is built, so the box goes out as taken. The rewards are only read
  // here; granting them is left to the caller.
  record.taken[star - 1] = true;
  const row = found(player.tables.world_config.get(stage));
  return {
    box: boxMessage(stage, star, record),
    rewards: readParts(row[`rwd${star as 1 | 2 | 3}`]),
  };
}

export const stage = {
  [MessageID.C2S_START_STAGE_COMBAT](player, { StageId }) {
    const { role, tables } = player;
    // Stages open in order: stage 5 needs a record for stage 4, and only stage 1 needs none.
    need(tables.world_config.get(StageId) && (StageId === 1 || role.stages[StageId - 1]));
    // The battle keeps the price, because the stamina is counted later, at the first won wave.
    const price = { kind: Res.stamina, amount: stagePrice(player, StageId) };
    charge(player, price.kind, price.amount);
    role.stage = StageId;
    return combatMessage(player, openBattle(player, 'stage', StageId, price));
  },

  [MessageID.C2S_END_STAGE_COMBAT](player, { StageId, CalcArg }) {
    const battle = reported(player, 'stage', StageId, CalcArg);
    if (!CalcArg?.IsWin) {
      return { Result: loseWave(player, battle), CurStage: stageMessage(player, StageId) };
    }
    // Here battle.won is still the index of the wave just won: with 2 waves won before, this pays
    // for wave 2 up to 3. It has to run ahead of winWave, while the comparison with 1 has to
    // follow it.
    const { gains, extra } = giveWaves(player, StageId, battle.won, battle.won + 1);
    const { last } = winWave(player, battle);
    // Before its first won wave a run gives its key back.
    if (battle.won === 1) countStamina(player, battle.price.amount);
    if (last) {
      // Comes before the reply is built, so that CurStage already shows the new record.
      passStage(player, StageId, player.now - battle.startedAt, dpsOf(CalcArg));
      addCount(player.role.daily, 'stage');
    }
    return {
      Result: { Reset: last, Rewards: list(gains), ExpCardReward: optionalList(extra) },
      CurStage: stageMessage(player, StageId),
    };
  },

  [MessageID.C2S_MOP_STAGE](player, { StageId, UseTicket }) {
    const { account, now, role } = player;
    // A ticket is spent whenever the player asks for it, even with the SVip card. Without ticket
    // or card, one of the day's free mops is used up.
    if (UseTicket) pay(player, [resource(Res.mopTicket, 1)]);
    else if (!holdsCard(account, BuffType.SVip, now)) {
      need(countOf(role.daily, 'mop') < FREE_MOPS);
      addCount(role.daily, 'mop');
    }
    return mopStage(player, StageId);
  },

  [MessageID.C2S_GET_STAGE_BOX_RWD](player, { StageId, Star }) {
    const { box, rewards } = takeBox(player, StageId, Star);
    return { RwdItem: box, Reward: granted(player, rewards) };
  },

  [MessageID.C2S_GET_ALL_STAGE_BOX_RWD](player) {
    // Taking a box changes the record, but the filter has finished with a stage before its first
    // box is taken.
    const open = Object.entries(player.role.stages).flatMap(([id, { reached, taken }]) =>
      stars
        .filter(star => reached[star - 1] && !taken[star - 1])
        .map(star => takeBox(player, Number(id), star)),
    );
    // With nothing to collect the request is refused instead of answered with empty lists.
    need(open.length > 0);
    return {
      RwdItems: open.map(({ box }) => box),
      Rewards: granted(
        player,
        open.flatMap(({ rewards }) => rewards),
      ),
    };
  },

  // Dungeons and realms have no data, and no battle leads there.
  [MessageID.C2S_GET_DUN_INFO]: () => ({ BossInfos: {}, TimeInfos: {} }),
  [MessageID.C2S_MOP_DUNGEON]: () => refuse(),
  [MessageID.C2S_BUY_PASS_DUNGEON]: () => refuse(),
  [MessageID.C2S_BOSS_BATTLE_BEGIN]: () => refuse(),
  [MessageID.C2S_GIVEUP_BOSS_BATTLE]: () => refuse(),
  [MessageID.C2S_REALM_BATTLE_BEGIN]: () => refuse(),
  [MessageID.C2S_GIVEUP_REALM_BATTLE]: () => refuse(),
} satisfies Partial<Handlers>;
