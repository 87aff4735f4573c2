/*
 * Readies the packages a battle's screens are built from, and ties two of their components to the
 * classes that run them. The loaders for role and skill are handed to the same area loader.
 */
import { PkgName } from '../../core/define';
import { areaLoader, loadPackage } from '../../core/res/screens';
import { wrapKey } from '../../hero/role/career_key';
import { load as loadRole } from '../../hero/role/package';
import { load as loadSkill } from '../../hero/skill/package';
import { factory } from '../../kit/packages/factory';
import { RiftCombatCom } from '../../modes/rift/rift_combat_com';
import { bindUI as bindCombat, UI_rift_com } from '../../screen_bindings/combat';
import { UI_map_bg } from '../../screen_bindings/home';
import { MapCom } from './map/map_com';

const loader = areaLoader([[`${PkgName.effect}0`], [PkgName.npc], [PkgName.combat, bindCombat]], async () => {
  // The package depends on the hero's career, so its name is worked out at loading time. If it
  // fails, the throw comes before either class is registered.
  if (!(await loadPackage(`ui/${wrapKey(PkgName.effect)}`)))
    throw new Error("without the effects of the hero's career no battle can be shown");
  factory.register(UI_map_bg.URL, MapCom);
  factory.register(UI_rift_com.URL, RiftCombatCom);
}, [loadRole, loadSkill]);

/** Brings all that is seen of a battle but its figures and effects. */
export function load(): Promise<boolean> {
  return loader.run();
}
