import { miniGameHost } from '../../engine/host';
import { singleton } from '../../framework/singleton';
import { MiniGameShare } from '../minigame/adapters/mini_game_share';

export class WXSharePlatform extends MiniGameShare {
  @singleton static accessor inst: WXSharePlatform;

  async enableShareMenu(title: string, imageUrl: string, query: string): Promise<void> {
    const host = miniGameHost();
    const invitation = () => ({ title, query, imageUrl });
    host.showShareMenu({ withShareTicket: false, menus: ['shareAppMessage', 'shareTimeline'] });
    host.onShareAppMessage(invitation);
    host.onShareTimeline?.(invitation);
  }
}
