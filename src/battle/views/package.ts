import { PkgName } from '../../core/define';
import { areaLoader, loadPackage } from '../../core/res/screens';
import { stage } from '../../engine/stage';
import { TimerService } from '../../framework/timers';
import { wrapKey } from '../../hero/role/career_key';
import { load as loadRole } from '../../hero/role/package';
import { load as loadSkill } from '../../hero/skill/package';
import { factory } from '../../kit/packages/factory';
import type { Pack } from '../../kit/packages/packages';
import { RiftCombatCom } from '../../modes/rift/rift_combat_com';
import { bindUI as bindCombat, UI_rift_com } from '../../screen_bindings/combat';
import { UI_map_bg } from '../../screen_bindings/home';
import { MapCom } from './map/map_com';

const commonEffects = `${PkgName.effect}0`;

const loader = areaLoader([[commonEffects], [PkgName.npc], [PkgName.combat, bindCombat]], async () => {
  const ownEffects = await loadPackage(`ui/${wrapKey(PkgName.effect)}`);
  if (!ownEffects) throw new Error("without the effects of the hero's career no battle can be shown");
  void uploadSheets([await loadPackage(`ui/${commonEffects}`), ownEffects]);
  factory.register(UI_map_bg.URL, MapCom);
  factory.register(UI_rift_com.URL, RiftCombatCom);
}, [loadRole, loadSkill]);

/** One in each frame. Otherwise a fight would stumble at the first effect of each sheet. */
async function uploadSheets(packs: readonly (Pack | null)[]): Promise<void> {
  for (const sheet of packs.flatMap(pack => [...(pack?.sheets?.values() ?? [])])) {
    await TimerService.inst.waitTime(0);
    stage.upload(sheet);
  }
}

/** Brings all that is seen of a battle. */
export function load(): Promise<boolean> {
  return loader.run();
}
