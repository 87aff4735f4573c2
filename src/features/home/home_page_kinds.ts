/*
 * Tells the main window, for each tab, how to load and create its page, which function locks it
 * and which hints light its dot. HomePages uses an entry in a fixed order: `load` first, and
 * `create` only when that gave true, since a page is built from the loaded packages. Home needs
 * the most: the stage and battle packages and a picture.
 */
import { BattleCom } from '../../battle/views/hud/battle_com';
import * as combat from '../../battle/views/package';
import * as bag from '../../equipment/bag';
import { BagCom } from '../../equipment/bag/page/bag_com';
import { CampCom } from '../../gems_crafting/camp/camp_com';
import { CampMgr } from '../../gems_crafting/camp/camp_mgr';
import * as camp from '../../gems_crafting/camp/package';
import { BuffMgr } from '../../hero/buff/buff_mgr';
import { Leader } from '../../hero/role/leader';
import * as role from '../../hero/role/package';
import { TrainerCom } from '../../hero/role/trainer/trainer_com';
import { Loader } from '../../kit/pictures/loader';
import * as stage from '../../modes/stage/package';
import { HintType } from '../../screens/hint/hint_type';
import * as shop from '../shop/package';
import { ShopCom } from '../shop/shop_com';
import { ShopMgr } from '../shop/shop_mgr';
import { HomeCom } from './home_com';
import type { HomePageKind } from './home_pages';
import { Tab } from './home_pages';
import { UnlockFuncId } from './unlock_func_id';

/** The page comes together with the picture of the newest stage, which fills it. */
function loadHome(): Promise<boolean> {
  const stages = Leader.inst.stage;
  // Undefined when there is no such stage; the page then comes with its packages alone.
  const picture = stages.getStage(stages.maxUnlockStageId)?.map;
  // One after the other: a failed stage package gives false at once, and the battle package is not
  // asked for.
  const packages = stage.load().then(loaded => loaded && combat.load());
  // The packages are already on their way here, so picture and packages load side by side.
  return picture ? Loader.withPicture(picture, packages) : packages;
}

/** The pages of the main window. */
export const homePageKinds: Readonly<Record<Tab, HomePageKind>> = {
  [Tab.Shop]: {
    load: () => shop.load(),
    create: () => ShopCom.create(),
    func: UnlockFuncId.SHOP,
    // One dot speaks for three sources: exchanges, boxes and buffs.
    hintTypes: () => [
      ...ShopMgr.inst.getExchangeHintTypes(),
      ...ShopMgr.inst.getBoxHintTypes(),
      ...BuffMgr.inst.getHintTypes(),
    ],
  },
  [Tab.Role]: {
    load: () => bag.load(),
    create: () => BagCom.create(),
    hintTypes: () => [HintType.HtEqUpHint],
  },
  [Tab.Home]: { load: loadHome, create: () => HomeCom.create() },
  [Tab.Trainer]: {
    load: () => role.load(),
    create: () => TrainerCom.create(),
    hintTypes: () => [HintType.HtCareerLevel],
  },
  [Tab.Camp]: {
    load: () => camp.load(),
    create: () => CampCom.create(),
    func: UnlockFuncId.CAMP,
    hintTypes: () => CampMgr.inst.hintTypes,
  },
  [Tab.Battle]: { load: () => combat.load(), create: () => BattleCom.create() },
};
