/*
 * Prepares the area before its windows are used. The loader names the pictures it needs, the
 * classes to register and the reward area it depends on; `load` runs it.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { load as loadReward } from '../reward/package';
import { DungeonBtn } from './dungeons/dungeon_btn';
import { DungeonChooseWnd } from './dungeons/dungeon_choose_wnd';
import { DungeonInfoWnd } from './dungeons/dungeon_info_wnd';
import { RealmBtn } from './dungeons/realm_btn';
import { RealmInfoWnd } from './dungeons/realm_info_wnd';
import { RealmKeyItemCom } from './dungeons/realm_key_item_com';
import { npcInfoComPool } from './screens/npc_info_com';
import { StageBoxItemCom } from './screens/stage_box_item_com';
import { StageBtn } from './screens/stage_btn';
import { StageChooseWnd } from './screens/stage_choose_wnd';
import { StageInfoWnd } from './screens/stage_info_wnd';
import { TestBattleInfoWnd } from './screens/test_battle_info_wnd';

// The screens stand in the common package; "npc" has the monsters' pictures.
const loader = areaLoader([['npc']], () => {
  // The lists and windows call methods such as `initWithStageId` and `updateRes` on these cells,
  // so each URL must yield its own class and not the plain generated one.
  for (const cell of [StageBtn, DungeonBtn, RealmBtn, RealmKeyItemCom, StageBoxItemCom])
    factory.register(cell.URL, cell);
  registerView(StageChooseWnd);
  registerView(StageInfoWnd);
  registerView(TestBattleInfoWnd);
  registerView(DungeonInfoWnd);
  registerView(RealmInfoWnd);
  registerView(DungeonChooseWnd);
  // `NpcInfoCom` is missing from the cells above because the pool's `create` hands the class to
  // `build` itself.
  npcInfoComPool.init();
}, [() => loadReward()]);

/** Brings the world map and the windows of stages, dungeons and realms. */
export function load(): Promise<boolean> {
  return loader.run();
}
