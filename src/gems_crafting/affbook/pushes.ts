/*
 * Connects the server's pushes about runes to AffixBookMgr: a synced rune is only logged, a
 * deletion removes it from the map, and the count of special runes is stored for each equipment
 * set. Each handler reads inst when a push arrives, so it reaches the current manager.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { Logger } from '../../framework/logger';
import { MessageID } from '../../messages/message_id_pb';
import { AffixBookMgr } from './affix_book_mgr';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_AFFIX_BOOK, ({ Id }) => Logger.log('rune not taken in:', Id));
  registerRpcHandler(MessageID.S2C_DEL_AFFIX_BOOK, ({ Id }) => AffixBookMgr.inst.delAffBook(Id));
  registerRpcHandler(MessageID.S2C_SYNC_WEAR_LIMIT_INFO, ({ WearId, WearLimitCnt }) => {
    AffixBookMgr.inst.wearId2LimitCnt.set(WearId, WearLimitCnt);
  });
}
