import type { RoleBrief } from '../../messages/role_pb';
import { UI_chk_class } from '../../screen_bindings/character';
import { getCareerName } from './career';
import { isPlayed } from './role_mgr';

/** A career that the player may choose for a new role. */
export class RoleCreateBtn extends UI_chk_class {
  setCareer(brief: RoleBrief): void {
    this.title = getCareerName(brief.Career);
    this.ctr_status.selectedIndex = isPlayed(brief) ? 1 : 0;
    this.icon = `ui://char/${brief.Career}_idle`;
  }
}
