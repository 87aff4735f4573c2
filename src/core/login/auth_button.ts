/*
 * Lays a button of WeChat or QQ over the login screen and runs the login when it is tapped. On
 * other hosts the result is null, and the caller has to do without. A tap stores the player's name
 * and picture if both came along, then logs in either way. The caller holds the returned button
 * and removes it with destroy.
 */
import { host } from '../../engine/host';
import { DeviceInfo } from '../../framework/device';
import { MiniGameMgr } from '../../platforms/minigame/mini_game_mgr';

export interface AuthButton {
  destroy(): void;
}

/** Only a button of the host's own may ask the player for his name and picture. It lies over the login screen. */
export function createAuthButton(login: (sdkType: string) => Promise<boolean>): AuthButton | null {
  if (!host.miniGame || !(DeviceInfo.isWeChat || DeviceInfo.isQQ)) return null;
  const { windowWidth, windowHeight } = MiniGameMgr.inst.wxSystemInfo;
  // Half as wide as the window and centred. In a window of 400 by 800 the width is 200 and left is
  // 100; WeChat then gets a height of about 67 and a top of about 667, QQ a height of 50 and a top
  // of 650.
  const width = windowWidth / 2;
  const height = width / (DeviceInfo.isWeChat ? 3 : 4);
  const left = (windowWidth - width) / 2;
  const look = DeviceInfo.isWeChat
    ? {
        type: 'image',
        text: '',
        image: 'wx_res/loginBtn.png',
        style: { left, top: windowHeight - 2 * height, width, height },
      }
    : {
        type: 'text',
        text: '进入游戏',
        style: {
          left,
          top: windowHeight - 3 * height,
          width,
          height,
          backgroundColor: '#FFA500',
          borderColor: '#000000',
          borderWidth: 1,
          borderRadius: 6,
          color: '#000000',
          textAlign: 'center',
          fontSize: 0.5 * height,
          lineHeight: height,
        },
      };
  const button = host.miniGame.createUserInfoButton({ ...look, withCredentials: true });
  let busy = false;
  button.onTap(async result => {
    // Drops taps while a login runs, and also after a success, since busy then keeps the true that
    // login returned.
    if (busy) return;
    busy = true;
    const { nickName, avatarUrl } = result.userInfo ?? {};
    // Without userInfo both are undefined: the stored values stay as they were and the login still
    // goes ahead.
    if (nickName && avatarUrl) {
      MiniGameMgr.inst.authName = nickName;
      MiniGameMgr.inst.authAvatarUrl = avatarUrl;
    }
    // After a failure the player may try again.
    busy = await login(DeviceInfo.isWeChat ? 'wechat' : 'mpqq');
  });
  return button;
}
