// What the results of a stage and of a rift floor have in common.
import type { CombatResult } from '../../../battle/combat_arg';
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import type { UI_stage_reward_view } from '../../../screen_bindings/reward';
import { setOwnPage } from '../../../screens/own_members';
import type { RewardItem } from '../reward_item';
import type { ResultFlow } from './result_flow';

export interface RunOutcome {
  readonly won: boolean;
  /** None for a mop-up. */
  readonly result: CombatResult | null;
  readonly items: readonly RewardItem[];
  /** What the badge adds. */
  readonly extraItems: readonly RewardItem[];
}

/** The player sees these grow elsewhere. */
const unlisted = [ResType.T_EXP, ResType.T_LUCK, ResType.T_SP, ResType.T_TALENT];
const SHOWN_S = 5;

/** `price` is the kind that the run has cost, which a run without any reward gives back. */
export function presentRun(
  view: UI_stage_reward_view,
  flow: ResultFlow,
  { won, result, items, extraItems }: RunOutcome,
  price: ResType,
): Promise<void> {
  const listed = items.filter(item => !unlisted.some(kind => item.isResourceOf(kind)));
  view.ctr_isVip.selectedIndex = extraItems.length > 0 ? 1 : 0;
  view.ctr_result.selectedIndex = won ? 0 : 1;
  setOwnPage(view, '_listed', listed.length > 0 ? 1 : 0);
  flow.fill(view.m_list_reward, listed);
  flow.fill(view.m_list_vip, extraItems);
  view.m_keyback.visible = !won && result?.returnTl === true;
  view.m_keyback.text = formatStr('未获得过奖励，本次返还{0}！', ResourceMgr.resType2Name(price));
  const fought = won ? view.tra_win : view.tra_lose;
  return flow.closeAfter(result ? fought : view.tra_mop, SHOWN_S);
}
