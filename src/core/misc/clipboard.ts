/*
 * Puts a text on the clipboard in one of three ways, depending on where the client runs: a message
 * to the native app, the mini-game host, or a copy event of the page. A refusal comes back as
 * false, and `copyAndTell` then shows no tip.
 */
import { host } from '../../engine/host';
import { DeviceInfo } from '../../framework/device';
import { TipToaster } from '../../framework/tips';
import { NativeMessage } from '../native/native_message';
import { NativeMsgCenter } from '../native/native_msg_center';

async function copyInApp(text: string): Promise<boolean> {
  const name = NativeMessage.COPY_TO_CLIPBOARD;
  const reply = await NativeMsgCenter.inst.sendAndWaitNativeMessage<{ success?: boolean }>(name, name, {
    text,
  });
  return reply?.success === true;
}

function copyInPage(text: string): boolean {
  const put = (event: ClipboardEvent) => {
    event.clipboardData?.setData('text/plain', text);
    // Without this the browser would copy the selection in place of the text.
    event.preventDefault();
  };
  document.addEventListener('copy', put, { once: true });
  const copied = document.execCommand('copy');
  // `once` takes effect only when a copy event comes; a listener left over would replace what the
  // player copies next.
  document.removeEventListener('copy', put);
  return copied;
}

/** Answers whether the text is on the clipboard now. */
export async function copyToClipboard(text: string): Promise<boolean> {
  if (DeviceInfo.isNative) return copyInApp(text);
  if (!host.miniGame) return copyInPage(text);
  return host.miniGame.setClipboardData(text).then(
    () => true,
    () => false,
  );
}

/** Copies a text that the player has asked for, and tells him when it has worked. */
export async function copyAndTell(text: string): Promise<void> {
  if (await copyToClipboard(text)) TipToaster.inst.tip('复制成功');
}
