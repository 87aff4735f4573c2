import { MessageID } from '../src/messages/message_id_pb';

/** Why a request changes what the player owns, as the client reports it. */
export const reasons: Partial<Record<MessageID, string>> = {
  [MessageID.C2S_MODIFY_NAME]: '改名',
  [MessageID.C2S_CAREER_LEVEL_UP]: '职业升级',
  [MessageID.C2S_MOP_STAGE]: '扫荡',
  [MessageID.C2S_MOP_ADVENTURE]: '扫荡',
  [MessageID.C2S_MAGIC_EQUIP]: '装备幻变',
  [MessageID.C2S_HARDEN_EQUIP]: '装备淬火',
  [MessageID.C2S_UPGRADE_EQUIP]: '装备强化',
  [MessageID.C2S_CLEAN_UPGRADE_EQUIP]: '重置强化',
  [MessageID.C2S_REFINE_EQUIP]: '装备重铸',
  [MessageID.C2S_UP_EQ_POOL_SIZE]: '扩充仓库',
  [MessageID.C2S_UP_EQ_BAG_SIZE]: '扩充背包',
  [MessageID.C2S_USE_ITEM]: '使用道具',
  [MessageID.C2S_UPGRADE_GEM]: '宝石升级',
  [MessageID.C2S_UNLOCK_SLOT_GEM]: '宝石打孔',
  [MessageID.C2S_BUY_OFFLINE_BONUS]: '购买探险收益',
  [MessageID.C2S_UPGRADE_OFFLINE_BONUS_LEVEL]: '探险队升级',
  [MessageID.C2S_UPLEVEL_ARTISAN]: '工匠升级',
  [MessageID.C2S_FORGE_EQUIP]: '装备打造',
  [MessageID.C2S_BUY_GOODS]: '商城购买',
  [MessageID.C2S_EXCHANGE_GOODS]: '商店兑换',
  [MessageID.C2S_BUY_BATTLE_PASS]: '激活战令',
  [MessageID.C2S_GET_ACT_ITEM_REWARD]: '活动兑换',
};
