/*
 * Holds the launch until a status request says that players may log in. A null reason passes the
 * context on unchanged; any text is shown in an alert, and confirming it leads to a restart
 * instead of the next step. Test channels skip the request. A timeout or an unusable reply counts
 * as closed, just like a refusal.
 */
import { AlertPanelComponent } from '../../engine/alert_panel';
import { getComponent } from '../../engine/component';
import { stage } from '../../engine/stage';
import { build } from '../../framework/build';
import { clock } from '../../framework/clock';
import { parseJson } from '../../framework/codec';
import { encodeQuery, HttpClient } from '../../framework/http';
import { Logger } from '../../framework/logger';
import { GlobalConfig } from '../config/global_config';
import { LanguageMgr } from '../config/language_mgr';
import { restartGame } from '../misc/game_control';
import { PrefabMgr } from '../res/prefab_mgr';
import type { LaunchContext, LaunchStep } from './launch_step';

interface ServerStatus {
  /** 0: players may log in. */
  status: number;
  /**
   * Preferred over `reason` when an entry matches the client's language.
   */
  lang2Messages?: { lang: string; message: string }[];
  reason?: string;
}

/** Why nobody may log in now; null when the game is open. */
async function askServerStatus(): Promise<string | null> {
  const query = encodeQuery({ channel: GlobalConfig.inst.channel, timestamp: clock.date() });
  const result = await HttpClient.get(`${build.SERVER_STATUS_URL_ROOT}/vaskor_res/server_status?${query}`, {
    'Content-Type': 'application/x-www-form-urlencoded',
  });
  if (result.kind === 'timeout') return '连接超时，请检查您的网络';
  // The status exists only on a finished request, so `kind` is tested first.
  const answered = result.kind === 'done' && result.status >= 200 && result.status < 300;
  const reply = answered ? (parseJson(result.text) as ServerStatus | null) : null;
  if (!reply) {
    Logger.error(
      'checkServerAvailable request error status:',
      result.kind === 'done' ? result.status : 'none',
    );
    return '连接错误，请检查您的网络';
  }
  if (reply.status === 0) return null;
  const translated = reply.lang2Messages?.find(({ lang }) => lang === LanguageMgr.inst.cur);
  // An empty message also falls through to the reason, then to the fixed text, so a refusal is
  // never blank.
  return translated?.message || reply.reason || '目前无法登录';
}

/** Asks the makers' web site whether the game is open before anything is loaded. */
export class CheckSvr implements LaunchStep {
  readonly name = '检测服务器状态';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    const reason = GlobalConfig.inst.isTestChannel ? null : await askServerStatus();
    if (reason === null) return context;
    const panel = (await PrefabMgr.inst.getPrefab('alertPanel'))?.instantiate();
    const alert = panel && getComponent(panel, AlertPanelComponent);
    // Without a panel nobody could confirm, and waiting would never end; the step reports failure
    // instead.
    if (!alert) return { ...context, success: false };
    stage.loading.addChild(panel);
    alert.setTitle(reason);
    alert.setHint('确定');
    // Stays pending until the player confirms.
    await new Promise<void>(resolve => alert.setCallback(resolve));
    return restartGame();
  }
}
