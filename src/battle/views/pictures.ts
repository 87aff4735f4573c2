// The figures and effects of a battle: they come before it begins, or sooner, while nothing else has to come.
import { Data } from '../../core/config/data';
import { PkgName } from '../../core/define';
import { insistOn, masked } from '../../core/res/screens';
import { ResourceLoader } from '../../engine/loader';
import { stage } from '../../engine/stage';
import { Logger } from '../../framework/logger';
import { TimerService } from '../../framework/timers';
import { wrapKey } from '../../hero/role/career_key';
import { Leader } from '../../hero/role/leader';
import { packages } from '../../kit/packages/packages';
import type { Sheet } from '../../kit/pictures/sheet';
import { npcUrl } from './fighters/monster_figure';

/** Rows of `npc_config`. */
type Monsters = readonly number[];

/** Those that these skills call. */
function summonsOf(skills: Iterable<number>): number[] {
  return [...skills].flatMap(id => Data.skill.get(id)?.summon ?? []).map(([monster]) => Number(monster));
}

function figuresOf(monsters: Monsters): string[] {
  const rows = monsters.flatMap(id => Data.npc_config.get(id) ?? []);
  const called = summonsOf([
    ...rows.flatMap(row => row.origin_skill),
    ...Leader.inst.playerChar.skills.keys(),
  ]);
  return [...rows, ...called.flatMap(id => Data.npc_config.get(id) ?? [])].map(({ res }) => npcUrl(res));
}

const effects = () => [wrapKey(PkgName.effect), `${PkgName.effect}0`].flatMap(name => packages.clipsIn(name));

/** What is still to come for a battle of the hero against these. */
function missingFor(monsters: Monsters): Sheet[] {
  return packages.sheetsOf([...figuresOf(monsters), ...effects()]).filter(sheet => !sheet.isThere);
}

/** One in each frame. Otherwise a fight would stumble at the first effect of each sheet. */
async function uploadEffects(): Promise<void> {
  for (const sheet of packages.sheetsOf(effects()).filter(sheet => sheet.isThere)) {
    await TimerService.inst.waitTime(0);
    stage.upload(await sheet.load());
  }
}

async function loadAll(sheets: readonly Sheet[]): Promise<boolean> {
  try {
    await Promise.all(sheets.map(sheet => sheet.load()));
    void uploadEffects();
    return true;
  } catch (error) {
    Logger.error('The pictures of a battle do not come', error);
    return false;
  }
}

/** The player waits, and is asked to try again until all are there. Null when they are. */
export function bringPictures(monsters: Monsters): Promise<void> | null {
  const missing = missingFor(monsters);
  return missing.length > 0 ? insistOn(() => masked(() => loadAll(missing))) : null;
}

/** Whatever the player asks for meanwhile comes first. Who needs one that does not come asks again, and tells. */
export async function bringPicturesAhead(monsters: Monsters): Promise<void> {
  for (const sheet of missingFor(monsters)) {
    await ResourceLoader.inst.waitIdle();
    await sheet.load().catch(() => {});
  }
  await uploadEffects();
}
