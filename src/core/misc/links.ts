// What happens when a player taps a link in a text: "url:" + key + ":" + argument.
import { lifecycle } from '../../engine/lifecycle';
import { build } from '../../framework/build';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { TipToaster } from '../../framework/tips';
import type { RichText } from '../../kit/text/text';
import { FunctionMgr } from '../config/function_mgr';
import { NativeMessage } from '../native/native_message';
import { NativeMsgCenter } from '../native/native_msg_center';
import { copyToClipboard } from './clipboard';

/** A mini-game cannot lead out of its host: the player gets the address, as he would type it, to take elsewhere. */
async function leadTo(address: string, typed = address): Promise<void> {
  if (!DeviceInfo.isMiniGame) lifecycle.openUrl(address);
  else if (await copyToClipboard(typed)) TipToaster.inst.tip('地址已复制到剪贴板');
}

async function openMessenger(phone: string): Promise<void> {
  const address = build.links.webChat + encodeURIComponent(phone);
  if (!DeviceInfo.isNative) return leadTo(address);
  const name = NativeMessage.OPEN_APP;
  const app = { packageName: 'com.whatsapp', param: address };
  const reply = await NativeMsgCenter.inst.sendAndWaitNativeMessage<{ success?: boolean }>(name, name, app);
  if (!reply?.success) TipToaster.inst.tip('Please install newest WhatsApp');
}

async function openMail(mailTo: string): Promise<void> {
  if (DeviceInfo.isNative) NativeMsgCenter.inst.callNative(NativeMessage.OPEN_MAIL, { mailTo });
  else await leadTo(`mailto:${encodeURIComponent(mailTo)}`, mailTo);
}

interface LinkAction {
  open(argument: string): unknown;
  /** Some builds have no address for it. */
  leadsSomewhere(argument: string): boolean;
}

function community(address: () => string): LinkAction {
  return { open: () => leadTo(address()), leadsSomewhere: () => address() !== '' };
}

const actions = new Map<string, LinkAction>([
  ['qqgroup_quorlend', community(() => build.links.qqGroup)],
  ['wx_official_acc', community(() => build.links.wxAccount)],
  ['open_whatsapp', { open: openMessenger, leadsSomewhere: () => build.links.webChat !== '' }],
  ['open_mail', { open: openMail, leadsSomewhere: Boolean }],
  ['nav', { open: address => leadTo(`https://${address}`), leadsSomewhere: Boolean }],
]);

/** What a tap on the link does; nothing where it leads nowhere. */
function follower(link: string): (() => unknown) | undefined {
  const [kind, key = '', argument = ''] = link.split(':');
  const action = kind === 'url' ? actions.get(key) : undefined;
  return action?.leadsSomewhere(argument) ? () => action.open(argument) : undefined;
}

export function onClickLink(link: string): void {
  Logger.log('onClickLink', link);
  void follower(link)?.();
}

/** Links that lead nowhere become plain words. */
export function withoutDeadLinks(text: string): string {
  return text.replace(/\[url=(.*?)\](.*?)\[\/url\]/g, (whole, link: string, words: string) =>
    follower(link) ? whole : words.replace(/\[\/?color.*?\]/g, ''),
  );
}

/** For a text that is there for its links: it is hidden when none of them has an address. */
export function offerLinks(field: RichText): boolean {
  field.text = withoutDeadLinks(field.text);
  field.visible = field.text.includes('[url=');
  field.on('link', onClickLink);
  return field.visible;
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
