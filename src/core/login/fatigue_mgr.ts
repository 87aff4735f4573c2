import { singleton } from '../../framework/singleton';
import { FatigueErrcode as Code } from '../../messages/login_pb';
import { ask } from '../misc/dialogs';
import { restartGame } from '../misc/game_control';
import { alert } from '../misc/values';
import { FatigueCertiWnd } from './fatigue_certi_wnd';
import { minorsNotice } from './minors_notice';
import { load } from './package';

const timeNotice =
  '根据国家新闻出版署防止未成年人沉迷网络游戏的相关规定，本时段将无法为未成年人用户提供任何形式的游戏服务。';
const payLimit = (ages: string, once: number, monthly: number) =>
  `您目前为未成年人账号，已被纳入防沉迷系统。根据国家新闻出版署《关于防止未成年人沉迷网络游戏的通知》，游戏中${ages}的用户，单次充值金额不得超过${once}元人民币，每月充值金额不得超过${monthly}元人民币。`;
const payLimit8To16 = payLimit('8周岁以上未满16周岁', 50, 200);
const payLimit16To18 = payLimit('16周岁以上未满18周岁', 100, 400);

interface Notice {
  text: string;
  restart?: boolean;
}

const notices: Readonly<Record<number, Notice | undefined>> = {
  [Code.FeUnderAge]: { text: timeNotice, restart: true },
  [Code.FeOverOnlineTime]: { text: timeNotice, restart: true },
  [Code.FeNotLoginTimePeriod]: { text: timeNotice, restart: true },
  [Code.FePayOver50]: { text: payLimit8To16 },
  [Code.FeMonthPayOver200]: { text: payLimit8To16 },
  [Code.FePayOver100]: { text: payLimit16To18 },
  [Code.FeMonthPayOver400]: { text: payLimit16To18 },
  [Code.FeNotRealNameNoPay]: {
    text: '您目前未完成实名认证，根据国家新闻出版署《关于防止未成年人沉迷网络游戏的通知》，本游戏不为未实名认证的用户提供游戏充值服务。',
  },
  [Code.FeUnder8YNoPay]: {
    text: '您目前为未成年人账号，已被纳入防沉迷系统。根据国家新闻出版署《关于防止未成年人沉迷网络游戏的通知》，本游戏不为未满8周岁的用户提供游戏充值服务。',
  },
};

/** Explains the rules for minors. The server applies them. */
export class FatigueMgr {
  @singleton static accessor inst: FatigueMgr;

  async alertNotAdult(isAdult: boolean): Promise<void> {
    if (!isAdult) await alert(minorsNotice, '确定');
  }

  /** Explains a refusal. True when the player has proved who he is, so that the request may be sent again. */
  async alertTipsByErrCode(code: number): Promise<boolean> {
    if (code === Code.FeNotRealName) return this.certify();
    const notice = notices[code];
    if (!notice) return false;
    await alert(notice.text, '确定');
    if (notice.restart) await restartGame();
    return false;
  }

  /** The server ends the session five minutes later. */
  alertOutLineTime(): Promise<void> {
    return alert('您的账号还有5分钟即将被强制下线。');
  }

  private async certify(): Promise<boolean> {
    if (!(await load())) return false;
    const [certified] = await ask(FatigueCertiWnd, [false]);
    return certified;
  }
}
