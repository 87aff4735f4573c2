import { formatStr } from '../../core/misc/values';
import type { RoleBrief } from '../../messages/role_pb';
import { UI_chk_character } from '../../screen_bindings/character';
import { getCareerCraft, getCareerName } from './career';

/** A role that the player has. */
export class RoleListBtn extends UI_chk_character {
  setCareer({ Career: career, Level }: RoleBrief): void {
    this.title = formatStr('等级{0} {1}', Level, getCareerName(career));
    this.m_name.text = getCareerCraft(career);
    this.icon = `ui://char/${career}_idle`;
  }
}
