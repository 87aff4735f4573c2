import type { ResType } from '../../../core/player/res_type';
import { UI_boss_key_item } from '../../../screen_bindings/common';
import { RewardItem } from '../../reward/reward_item';

/** The keys of one kind that the player has not placed yet. */
export class RealmKeyItemCom extends UI_boss_key_item {
  updateRes(kind: ResType, amount: number): void {
    this.m_equip.fillReward(RewardItem.resource(kind, amount));
  }
}
