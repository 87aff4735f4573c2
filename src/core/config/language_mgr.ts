import { AssetType, type FontAsset, ResourceLoader } from '../../engine/loader';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { settings } from '../../kit/settings';
import { WHOLE_FONT } from '../../kit/text/text_measure';
import { NativeMessage } from '../native/native_message';
import { NativeMsgCenter } from '../native/native_msg_center';
import { getResAsync } from '../res/res';
import { GlobalConfig } from './global_config';
import { LANGUAGE } from './text';

/** Texts for the loading display, from before there are tables. */
const textsBeforeLoad: Readonly<Record<number, string>> = {
  1: '正在检测更新...',
  2: '检测到新版本，开始更新',
  3: '检测更新失败，重试中...',
  4: '更新完成',
  5: '重新下载失败的资源',
  6: '正在加载配置...',
  7: '正在加载资源...',
  8: '正在更新资源',
  9: '正在拉取更新信息...',
  10: '正在解压资源，不消耗流量...',
  11: '正在初始化资源...',
};

async function loadDefaultFont(): Promise<void> {
  const name = 'font';
  const font = await getResAsync<FontAsset>(`fonts/${name}`, AssetType.Font);
  if (!font) return;
  settings.defaultFont = font.family;
  settings.registerFont(name, font);
  Logger.log('registerFont success', name);
}

/** Language, country and font of the client. */
export class LanguageMgr {
  @singleton static accessor inst: LanguageMgr;

  readonly cur = LANGUAGE;
  readonly countryCode = 'cn';
  private font: Promise<void> = Promise.resolve();

  async initLocale(): Promise<void> {
    if (DeviceInfo.isMiniGame || !GlobalConfig.inst.isMultiLan) return;
    if (DeviceInfo.isNative) await NativeMsgCenter.inst.sendAndWaitNativeMessage(NativeMessage.GET_LOCALE);
    GlobalConfig.inst.locale = this.cur;
    Logger.log('initLocale:', this.cur, 'country:', this.countryCode);
  }

  /** Without `wait` the font arrives while the launch goes on. */
  async loadFontByLocale(wait = false): Promise<void> {
    this.font = this.font.then(loadDefaultFont);
    if (wait) await this.font;
  }

  /** Names and messages of players may have characters that the game itself does not use. */
  offerRareCharacters(): void {
    ResourceLoader.inst.offerFont(`fonts/${WHOLE_FONT}`);
  }

  getLocaleTextBeforeLoad(id: number): string {
    return textsBeforeLoad[id] ?? '';
  }
}
