/*
 * Makes the screens of the skill area available through a single loader. Its callback registers
 * the windows as views and the smaller components with the factory, each under its own URL, and
 * then sets up the pool of status components. `load` runs this loader and hands back its answer.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { bindUI } from '../../screen_bindings/skill';
import { SkillChk } from './bar/skill_chk';
import { SkillCom } from './bar/skill_com';
import { SkillInfoWnd } from './bar/skill_info_wnd';
import { SkillSelectWnd } from './bar/skill_select_wnd';
import { StatusCom, statusComPool } from './bar/status_com';
import { SpChk } from './specialize/sp_chk';
import { SpConfWnd } from './specialize/sp_conf_wnd';
import { SpInfoWnd } from './specialize/sp_info_wnd';
import { SpOpBtn } from './specialize/sp_op_btn';
import { SpOpCom } from './specialize/sp_op_com';
import { SpPreviewWnd } from './specialize/sp_preview_wnd';
import { SpWnd } from './specialize/sp_wnd';
import { DpsCom } from './statistics/dps_com';
import { DpsItemCom } from './statistics/dps_item_com';
import { DpsWnd } from './statistics/dps_wnd';

const loader = areaLoader([['skill', bindUI]], () => {
  registerView(SkillInfoWnd);
  registerView(SkillSelectWnd);
  registerView(SpWnd);
  registerView(SpInfoWnd);
  registerView(SpConfWnd);
  registerView(SpPreviewWnd);
  registerView(DpsWnd);
  for (const cell of [SkillCom, SkillChk, StatusCom, SpOpBtn, SpOpCom, SpChk, DpsCom, DpsItemCom]) {
    factory.register(cell.URL, cell);
  }
  // Comes after the loop, so that `StatusCom` is already tied to its URL when its pool is set up.
  statusComPool.init();
});

/** Brings the screens of skills, specializations and battle statistics. */
export function load(): Promise<boolean> {
  return loader.run();
}
