// A scripted player: he fights the next stage, goes through his habits, and sleeps now and then.
import { UnlockFuncId as Func } from '../features/home/unlock_func_id';
import { Leader } from '../hero/role/leader';
import { outside as adventure } from '../modes/adventure/outside';
import { outside as reward } from '../modes/reward/outside';
import { outside as rift } from '../modes/rift/outside';
import { Diary } from './diary';
import { fight } from './fights';
import { meetExplorers, visitTavern } from './habits/camp';
import { claimActivities, claimPassLevels, openItems, openStarBoxes, readMail } from './habits/collecting';
import { forgePiece, hardenPiece, refinePiece, rerollPiece, upgradePiece } from './habits/crafts';
import { tidyBag, wearWhatIsBetter } from './habits/dressing';
import { setGems, upgradeGems } from './habits/jewels';
import { climbRift, enterDungeon, huntGold, mopUp } from './habits/outings';
import { goShopping } from './habits/shopping';
import { buyCareerLevels, spendPoints, tryNewestSkill } from './habits/training';
import { isOpen } from './means';
import { pass, passNight } from './time';

/** A stage that he loses so often in a row is a wall. */
const PATIENCE = 6;
const STAGES_A_DAY = 15;

/** What he does, and the function that has to be open for it. */
export type Habit = readonly [practise: (diary: Diary) => Promise<unknown>, needs?: Func];

/** Follows every red dot. */
export const thorough: readonly Habit[] = [
  [openStarBoxes],
  [readMail],
  [claimPassLevels, Func.BP],
  [claimActivities, Func.ACTIVITY],
  [visitTavern, Func.CAMP],
  [meetExplorers, Func.EXPLORE],
  [goShopping, Func.SHOP],
  [huntGold, Func.ADVENTURE_GOLD],
  [enterDungeon, Func.ADVENTURE_DUNGEON],
  [climbRift, Func.RIFT],
  [mopUp],
  [openItems],
  [buyCareerLevels],
  [tryNewestSkill],
  [spendPoints],
  [forgePiece, Func.ARTISAN],
  [wearWhatIsBetter],
  [tidyBag],
  [hardenPiece, Func.EQ_HARDEN],
  [upgradePiece, Func.ENCHANTER],
  [rerollPiece, Func.ENCHANTER],
  [refinePiece, Func.EQ_REFINE],
  [setGems, Func.GEM],
  [upgradeGems, Func.GEM],
];

/** Looks after his hero, and leaves all the rest alone. */
export const hasty: readonly Habit[] = [
  [buyCareerLevels],
  [tryNewestSkill],
  [spendPoints],
  [wearWhatIsBetter],
  [tidyBag],
];

/** None waits for his tap. */
export function playWithoutWindows(): void {
  for (const slots of [adventure, reward, rift]) slots.screens = null;
}

export async function playThrough(lastStage: number, habits: readonly Habit[]): Promise<Diary> {
  playWithoutWindows();
  const diary = new Diary();
  for (let stage = 1; stage <= lastStage; stage++) {
    diary.turnTo(stage);
    await passStage(stage, habits, diary);
    if (stage % STAGES_A_DAY === 0) await passNight();
  }
  return diary;
}

async function passStage(stage: number, habits: readonly Habit[], diary: Diary): Promise<void> {
  for (let attempt = 0; attempt < PATIENCE; attempt++) {
    const run = await fight(() => Leader.inst.stage.beginCombat(stage));
    diary.note('stage', run);
    for (const [practise, needs] of habits) {
      if (!needs || isOpen(needs)) await practise(diary);
    }
    await pass(1);
    if (run.won) return;
  }
  throw new Error(`Stage ${stage} is a wall`);
}
