/*
 * Registers the option cell and the windows of the adventures when the area's loader runs. `load`
 * is the way in, and it answers with what the loader reports.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { load as loadSkill } from '../../hero/skill';
import { factory } from '../../kit/packages/factory';
import { load as loadStage } from '../stage/package';
import { AdventureDungeonBuffChooseWnd } from './screens/adventure_dungeon_buff_choose_wnd';
import { AdventureDungeonBuffWnd } from './screens/adventure_dungeon_buff_wnd';
import { AdventureDungeonInfoWnd } from './screens/adventure_dungeon_info_wnd';
import { AdventureGoldInfoWnd } from './screens/adventure_gold_info_wnd';
import { DunBuffOptCom } from './screens/dun_buff_opt_com';

/**
 * The stage and skill packages stand here as functions, so building the loader calls neither load;
 * the loader decides when.
 */
const loader = areaLoader([], () => {
  factory.register(DunBuffOptCom.URL, DunBuffOptCom);
  registerView(AdventureGoldInfoWnd);
  registerView(AdventureDungeonInfoWnd);
  registerView(AdventureDungeonBuffChooseWnd);
  registerView(AdventureDungeonBuffWnd);
}, [() => loadStage(), () => loadSkill()]);

/** Brings the windows of the adventures, which show monsters, rewards and skills. */
export function load(): Promise<boolean> {
  return loader.run();
}
