/*
 * Ties the loading of the `reward` package to the set-up that its screens need. One loader at
 * module level holds the package with its `bindUI`, and a callback that registers the windows,
 * sets the class of the cells and starts both cell pools. `load` runs that shared loader and
 * passes on its boolean, so callers should wait for it before they open a reward window.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { bindUI, UI_item_com_60, UI_item_com_100, UI_item_com_cost } from '../../screen_bindings/reward';
import { AdventureDunRewardView } from './results/adventure_dun_reward_view';
import { AdventureGoldRewardView } from './results/adventure_gold_reward_view';
import { BossRewardView } from './results/boss_reward_view';
import { DungeonRewardView } from './results/dungeon_reward_view';
import { OfflineRewardView } from './results/offline_reward_view';
import { RewardTipsWnd } from './results/reward_tips_wnd';
import { RewardView } from './results/reward_view';
import { RiftRewardView } from './results/rift_reward_view';
import { StageRewardView } from './results/stage_reward_view';
import { RewardItemCom } from './reward_item_com';
import { bigRewardItemComPool, smallRewardItemComPool } from './reward_lists';

const loader = areaLoader([['reward', bindUI]], () => {
  registerView(RewardView);
  registerView(OfflineRewardView);
  registerView(BossRewardView);
  registerView(DungeonRewardView);
  registerView(StageRewardView);
  registerView(AdventureGoldRewardView);
  registerView(AdventureDunRewardView);
  registerView(RiftRewardView);
  registerView(RewardTipsWnd);
  // Three layouts share one class, so a change to `RewardItemCom` touches the large, the small and
  // the cost cells alike.
  factory.register(UI_item_com_100.URL, RewardItemCom);
  factory.register(UI_item_com_60.URL, RewardItemCom);
  factory.register(UI_item_com_cost.URL, RewardItemCom);
  smallRewardItemComPool.init();
  bigRewardItemComPool.init();
});

/** Brings the reward cells and the result windows. */
export function load(): Promise<boolean> {
  return loader.run();
}
