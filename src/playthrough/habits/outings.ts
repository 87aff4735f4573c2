// What he does beside the road: as often as the day allows, one run at a time.
import { Data } from '../../core/config/data';
import { ResType } from '../../core/player/res_type';
import { Leader } from '../../hero/role/leader';
import { AdventureType } from '../../messages/adventure_pb';
import type { Diary } from '../diary';
import { fight } from '../fights';
import { owned } from '../means';

export async function mopUp(): Promise<void> {
  const { stage } = Leader.inst;
  const passed = stage.latestPassedStage;
  if (passed) await stage.mop(passed.stageId, !stage.canMopFree);
}

export async function huntGold(diary: Diary): Promise<void> {
  const { adventure } = Leader.inst;
  if (!adventure.gold?.restCnt) return;
  if (adventure.gold.passed && owned(ResType.T_MOP_TICKET) > 0) await adventure.mop(AdventureType.Gold);
  else diary.note('gold', await fight(() => adventure.beginCombat(AdventureType.Gold)));
}

/** At the highest difficulty that is open. */
export async function enterDungeon(diary: Diary): Promise<void> {
  const { adventure, stage } = Leader.inst;
  const levels = Data.adventure_dungeon_diffculty;
  const difficulty = levels.keys.findLast(id => (levels.get(id)?.level ?? 0) <= stage.maxPassedStageId);
  if (!adventure.dun?.restCnt) return;
  diary.note('dungeon', await fight(() => adventure.beginCombat(AdventureType.Dungeon, difficulty)));
}

/** Unless the monsters of the next floor are above his level. */
export async function climbRift(diary: Diary): Promise<void> {
  const { rift, level } = Leader.inst;
  const floor = rift.maxUnlockRift;
  if (!floor || floor.npcLevelRange[0] > level || owned(ResType.T_RIFT_TICKET) === 0) return;
  diary.note('rift', await fight(() => rift.beginCombat(floor.riftId)));
}
