import { miniGameHost } from '../../engine/host';
import { singleton } from '../../framework/singleton';
import { MiniGameShare } from '../minigame/adapters/mini_game_share';

export class QQSharePlatform extends MiniGameShare {
  @singleton static accessor inst: QQSharePlatform;

  async enableShareMenu(title: string, imageUrl: string, query: string): Promise<void> {
    const host = miniGameHost();
    host.showShareMenu({ withShareTicket: false });
    host.onShareAppMessage(() => ({ title, query, imageUrl }));
  }
}
