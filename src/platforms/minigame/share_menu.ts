import { ShareActId } from '../../core/define';
import { clock } from '../../framework/clock';
import { Logger } from '../../framework/logger';
import { MINIGAME_RES_URL_ROOT } from '../update/endpoints';
import { MiniGameMgr } from './mini_game_mgr';

const TITLE = '放置冒险，随时随地畅快刷装！';

/** Lets the player invite others from the host's own menu. The game does without it where the host refuses. */
export async function installShareMenu(): Promise<void> {
  // The time keeps hosts from showing a picture that they have cached.
  const picture = `${MINIGAME_RES_URL_ROOT}share/vaskor_game.png?${clock.date()}`;
  const query = `${MiniGameMgr.inst.getBaseWXShareQuery()}&act=${ShareActId.INVITE}&shareId=0`;
  try {
    await sharePlatform.enableShareMenu(TITLE, picture, query);
  } catch (error) {
    Logger.warn('The host has no share menu', error);
  }
}
