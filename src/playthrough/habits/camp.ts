// The tavern and the exploring party.
import { CampMgr } from '../../gems_crafting/camp/camp_mgr';
import { canRaiseExploreLevel } from '../../gems_crafting/camp/explore/explore_levels';
import { TaskSt } from '../../gems_crafting/camp/tavern/task';
import { MessageID } from '../../messages/message_id_pb';
import { claim } from '../../modes/reward/claim';

export async function visitTavern(): Promise<void> {
  const camp = CampMgr.inst;
  if (camp.tlSt === TaskSt.FINISHED) await camp.getTlRwd();
  // Being finished is not enough here: once xsTaskRwdCnt has reached xsTaskRwdMax, no reward is
  // asked for.
  if (camp.xsSt === TaskSt.FINISHED && camp.xsTaskRwdCnt < camp.xsTaskRwdMax) await camp.getXsRwd();
  for (const task of camp.taskMgr.getAllTasks()) await camp.getTaskRwd(task.id);
}

export async function meetExplorers(): Promise<void> {
  const camp = CampMgr.inst;
  // Raises one level at most in a visit, even if the next one could be had at once.
  if (canRaiseExploreLevel(camp.exploreLevel)) await camp.exploreLevelUp();
  // Asked after the level-up has been answered, so the two requests never overlap.
  if (camp.hasExploreRwd) await claim('getOfflineRwd', MessageID.C2S_GET_OFFLINE_RWD);
}
