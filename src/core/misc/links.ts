// What happens when a player taps a link in a text: "url:" + key + ":" + argument.
import { lifecycle } from '../../engine/lifecycle';
import { build } from '../../framework/build';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { TipToaster } from '../../framework/tips';
import { FunctionMgr } from '../config/function_mgr';
import { NativeMessage } from '../native/native_message';
import { NativeMsgCenter } from '../native/native_msg_center';

async function openMessenger(phone: string): Promise<void> {
  const address = build.links.webChat + encodeURIComponent(phone);
  if (!DeviceInfo.isNative) {
    lifecycle.openUrl(address);
    return;
  }
  const name = NativeMessage.OPEN_APP;
  const app = { packageName: 'com.whatsapp', param: address };
  const reply = await NativeMsgCenter.inst.sendAndWaitNativeMessage<{ success?: boolean }>(name, name, app);
  if (!reply.success) TipToaster.inst.tip('Please install newest WhatsApp');
}

function openMail(mailTo: string): void {
  if (DeviceInfo.isNative) NativeMsgCenter.inst.callNative(NativeMessage.OPEN_MAIL, { mailTo });
  else lifecycle.openUrl(`mailto:${encodeURIComponent(mailTo)}`);
}

/** Some builds have no address for it. */
function openCommunity(address: string): void {
  if (address) lifecycle.openUrl(address);
  else TipToaster.inst.tip('暂未开放');
}

const actions: Readonly<Record<string, ((argument: string) => unknown) | undefined>> = {
  qqgroup_quorlend: () => openCommunity(build.links.qqGroup),
  wx_official_acc: () => openCommunity(build.links.wxAccount),
  open_whatsapp: openMessenger,
  open_mail: openMail,
  nav: address => lifecycle.openUrl(`https://${address}`),
};

export function onClickLink(link: string): void {
  Logger.log('onClickLink', link);
  const [kind, key = '', argument = ''] = link.split(':');
  if (kind === 'url' && Object.hasOwn(actions, key)) void actions[key]?.(argument);
}

/** The store's community page. */
export function openTapMoment(entryId: string): void {
  if (!FunctionMgr.inst.isTapMomentSupported()) return;
  NativeMsgCenter.inst.callNative(NativeMessage.OPEN_TAP_MOMENT_VIEW, { entryId });
}

/** The store's page for reviews. */
export function openTapRep(url: string): void {
  if (FunctionMgr.inst.isTapRepSupported())
    NativeMsgCenter.inst.callNative(NativeMessage.OPEN_TAP_REP, { url });
}
