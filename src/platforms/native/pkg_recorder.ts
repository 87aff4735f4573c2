import { NativeMessage } from '../../core/native/native_message';
import { NativeMsgCenter } from '../../core/native/native_msg_center';
import type { RecorderAdapter } from '../../engine/host';
import { singleton } from '../../framework/singleton';

/** The native app records the screen, but shares no recording. */
export class PkgRecorder implements RecorderAdapter {
  @singleton static accessor inst: PkgRecorder;

  readonly isRealTimeRecord = false;
  hasRecordToShare = false;

  async startRecord(): Promise<boolean> {
    const answer = await NativeMsgCenter.inst.sendAndWaitNativeMessage<{ success?: boolean }>(
      NativeMessage.START_RECORD,
      NativeMessage.START_RECORD_COMPLETE,
    );
    return answer?.success ?? false;
  }

  async stopRecord(): Promise<boolean> {
    NativeMsgCenter.inst.callNative(NativeMessage.STOP_RECORD);
    this.hasRecordToShare = true;
    return true;
  }

  async shareRecord(): Promise<boolean> {
    return false;
  }
}
