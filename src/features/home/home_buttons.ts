/*
 * Maps the names of the home page's buttons to the screens they open, the function that locks them
 * and the hints behind their red dots. HomeCom walks the table, looks up a child of the page by
 * each key and wires its click, lock and dot. The entries hold functions, so singletons such as
 * `Leader.inst` are read when a button is pressed or set up, not when the module loads.
 */
import { openLoaded } from '../../core/res/screens';
import { ScreenManager } from '../../framework/screens';
import { ExploreView } from '../../gems_crafting/camp/explore/explore_view';
import * as camp from '../../gems_crafting/camp/package';
import { Leader } from '../../hero/role/leader';
import { RolePropWnd } from '../../hero/role/sheet/role_prop_wnd';
import { StageChooseWnd } from '../../modes/stage/screens/stage_choose_wnd';
import { StageInfoWnd } from '../../modes/stage/screens/stage_info_wnd';
import { HintType } from '../../screens/hint/hint_type';
import * as activity from '../activity';
import { ActivityMgr } from '../activity/activity_mgr';
import { ActivityView } from '../activity/activity_view';
import * as battlepass from '../battlepass';
import { BattlePassView } from '../battlepass/battle_pass_view';
import { MailListWnd } from '../mail/mail_list_wnd';
import * as mail from '../mail/package';
import { CombatValRankView } from '../rank/combat_val_rank_view';
import { SettingWnd } from '../settings/setting_wnd';
import { GiftCodeWnd } from './gift_code_wnd';
import { HelpView } from './help_view';
import { UnlockFuncId } from './unlock_func_id';

export interface HomeButtonKind {
  /**
   * Runs on each press that passes the unlock check. HomeCom takes it out of the entry before
   * calling it, so it must not use `this`; the same holds for `hintTypes`.
   */
  open(): unknown;
  /** The function that has to be open. */
  readonly func?: UnlockFuncId;
  /** What the button's red dot tells of; asked once. */
  hintTypes?(): readonly number[];
}

/** The buttons of the home page that lead to other screens. The page has loaded those that need no `load` here. */
export const homeButtonKinds = {
  avatar: { open: () => ScreenManager.inst.open(RolePropWnd, Leader.inst.playerChar) },
  btn_map: {
    open: () => ScreenManager.inst.open(StageChooseWnd),
    // These reach the button's child `red_hint`; a button without that child shows none of them.
    hintTypes: () => [HintType.HtStageBoxRwd],
  },
  btn_map_info: { open: () => ScreenManager.inst.open(StageInfoWnd, Leader.inst.stage.showStageId) },
  btn_mail: { open: () => openLoaded(mail.load, MailListWnd), hintTypes: () => [HintType.HtMail] },
  btn_setting: { open: () => ScreenManager.inst.open(SettingWnd) },
  btn_help: { open: () => ScreenManager.inst.open(HelpView) },
  btn_code: { open: () => ScreenManager.inst.open(GiftCodeWnd) },
  btn_rank: { open: () => CombatValRankView.open() },
  btn_explore: {
    open: () => openLoaded(camp.load, ExploreView),
    func: UnlockFuncId.EXPLORE,
    hintTypes: () => [HintType.HtOfflineBonus],
  },
  btn_battlepass: {
    open: () => openLoaded(battlepass.load, BattlePassView),
    func: UnlockFuncId.BP,
    hintTypes: () => [HintType.HtBattlePassJadeRwd],
  },
  btn_activity: {
    open: () => openLoaded(activity.load, ActivityView),
    func: UnlockFuncId.ACTIVITY,
    // Unlike the fixed lists above, this one is whatever ActivityMgr gives at the moment the page
    // sets up its buttons.
    hintTypes: () => ActivityMgr.inst.getAllRedHintTypes(),
  },
} satisfies Record<string, HomeButtonKind>;
