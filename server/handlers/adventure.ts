/*
 * Runs the gold and dungeon adventures over three messages: a start, a report after a wave, and a
 * mop. The start handler takes an attempt, then startAdventure checks mode and difficulty, takes
 * the stamina and opens the battle, which the later reports look up on the role. A report settles
 * one wave and, once the run is over, grants what was gathered. A full win leaves a mark on the
 * role, and mopping asks for that mark.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { AdventureType, type StartAdventureCombatArgSchema } from '../../src/messages/adventure_pb';
import type { CombatDataSchema } from '../../src/messages/battle_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { ATTEMPTS, adventureMessage, drawOptions } from '../rules/adventures';
import {
  type AdventureMode,
  gathered,
  loseWave,
  openBattle,
  reported,
  wavesOf,
  winWave,
  worth,
} from '../rules/battles';
import { addCount, countOf } from '../rules/counts';
import { announceGold } from '../rules/news';
import { Res } from '../rules/resources';
import { grant, granted, pay, resource } from '../rules/rewards';
import { highestStage, needUnlocked } from '../rules/unlocks';
import type { Battle } from '../store/records';
import { combatMessage } from './combat';

const modes: Partial<Record<AdventureType, AdventureMode>> = {
  [AdventureType.Gold]: 'gold',
  [AdventureType.Dungeon]: 'dungeon',
};

/**
 * Gold knows the one difficulty 0. A dungeon difficulty needs a row in the table, and the level of
 * that row may not lie above the player's highest stage.
 */
function needDifficulty({ role, tables }: Player, mode: AdventureMode, difficulty: number): void {
  if (mode === 'gold') need(difficulty === 0);
  else need(found(tables.adventure_dungeon_diffculty.get(difficulty)).level <= highestStage(role));
}

const stamina = (player: Player, type: AdventureType): number =>
  found(player.tables.adventure_config.get(type)).key;

/**
 * Runs and mops of a mode share this count. Starts paid for by an advert go straight to
 * startAdventure and so leave it alone.
 */
function useAttempt({ role }: Player, mode: AdventureMode): void {
  need(countOf(role.daily, mode) < ATTEMPTS);
  addCount(role.daily, mode);
}

/** Starts a run; whoever calls has taken the attempt. */
export function startAdventure(
  player: Player,
  { AdvType = AdventureType.None, Difficulty = 0 }: MessageInitShape<typeof StartAdventureCombatArgSchema>,
): MessageInitShape<typeof CombatDataSchema> {
  const mode = found(modes[AdvType]);
  needUnlocked(player, mode);
  needDifficulty(player, mode, Difficulty);
  const price = { kind: Res.stamina, amount: stamina(player, AdvType) };
  pay(player, [resource(price.kind, price.amount)]);
  const battle = openBattle(player, mode, Difficulty, price);
  if (mode === 'dungeon') {
    player.role.difficulty = Difficulty;
    battle.options = drawOptions(player, battle);
  }
  player.answers(MessageID.S2C_SYNC_ADVENTURE_DATA);
  return combatMessage(player, battle);
}

/** The picked blessing, with new ones to pick from after the next wave. */
function takeBlessing(battle: Battle, choice: number): void {
  // With nothing on offer, as in a gold run or before the last wave of a dungeon, the choice is
  // ignored, so a 0 does no harm.
  if (battle.options.length === 0) return;
  // Choices count from 1: choice 2 is options[1], and with three options a 4 finds nothing and is
  // refused.
  const picked = found(battle.options[choice - 1]);
  // Picking an id again replaces its earlier entry, which keeps the list to one entry for an id.
  battle.blessings = [...battle.blessings.filter(({ id }) => id !== picked.id), picked];
}

/** None after the last wave, where they could do nothing any more. */
function offerBlessings(player: Player, battle: Battle): void {
  // Options drawn now are picked with the next win report. With 8 waves and battle.won at 7, 7 + 1
  // = 8, so that pick would come after the final wave.
  const lastIsNext = battle.won + 1 === wavesOf(player.tables, battle.mode, battle.target);
  battle.options = lastIsNext ? [] : drawOptions(player, battle);
}

function passAdventure({ role }: Player, battle: Battle): void {
  if (battle.mode === 'gold') role.goldPassed = true;
  else if (!role.difficulties.includes(battle.target)) role.difficulties.push(battle.target);
}

export const adventure = {
  [MessageID.C2S_START_ADVENTURE_COMBAT](player, arg) {
    useAttempt(player, found(modes[arg.AdvType]));
    return startAdventure(player, arg);
  },

  [MessageID.C2S_END_ADVENTURE_COMBAT](player, { AdvType, DunBuffChooseIdx, CalcArg }) {
    const mode = found(modes[AdvType]);
    // The difficulty comes from the open battle and not from the message.
    const battle = reported(player, mode, player.role.battle?.target ?? 0, CalcArg);
    // Read before winWave or loseWave deals with the battle, since the prize is still needed after
    // the run has ended.
    const prize = gathered(player, battle);
    let Result: ReturnType<typeof loseWave> = {};
    if (CalcArg?.IsWin) {
      // The choice refers to the options of the wave just fought, so it must be taken before
      // offerBlessings overwrites them.
      takeBlessing(battle, DunBuffChooseIdx);
      const { last } = winWave(player, battle);
      if (last) passAdventure(player, battle);
      else if (mode === 'dungeon') offerBlessings(player, battle);
      Result = { Reset: last };
    } else {
      Result = loseWave(player, battle);
    }
    // Reset marks the end of the run on both paths, so a lost run also pays what it had gathered.
    if (Result.Reset) {
      grant(player, [prize]);
      if (mode === 'gold') announceGold(player, prize.amount);
    }
    player.answers(MessageID.S2C_SYNC_ADVENTURE_DATA);
    return { Result, AdvData: adventureMessage(player) };
  },

  [MessageID.C2S_MOP_ADVENTURE](player, { AdvType, Difficulty, UseTicket }) {
    const mode = found(modes[AdvType]);
    const { role, tables } = player;
    need(UseTicket && (mode === 'gold' ? role.goldPassed : role.difficulties.includes(Difficulty)));
    pay(player, [resource(Res.mopTicket, 1), resource(Res.stamina, stamina(player, AdvType))]);
    useAttempt(player, mode);
    // A mop is worth the full number of waves.
    const prize = worth(player, mode, Difficulty, wavesOf(tables, mode, Difficulty));
    return { Reward: granted(player, [prize]) };
  },
} satisfies Partial<Handlers>;
