/*
 * Starts the screen system and puts the loading view on display. Kit settings and the design size
 * come first, then the picture is retained and audio and the closing listeners are set up; only
 * then is the loading package fetched and its view built. The view travels on in the context's
 * args, where later steps can reach it. If the package fails to load, the context comes back with
 * success false and without a view.
 */
import { CombatFlow } from '../../battle/combat_flow';
import { DeviceInfo } from '../../framework/device';
import { LayerHost } from '../../framework/layers';
import { Logger } from '../../framework/logger';
import { Leader } from '../../hero/role/leader';
import { Root } from '../../kit/objects/root';
import { settings } from '../../kit/settings';
import { startKit } from '../../kit/start';
import { CombatType } from '../../messages/battle_pb';
import * as audio from '../../screens/audio';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { BaseWindow } from '../../screens/base_window';
import { GaussMask } from '../../screens/gauss_mask';
import { GlobalConfig } from '../config/global_config';
import { DESIGN_HEIGHT, DESIGN_WIDTH, WORLD_SCALE_BASE } from '../define';
import { isDeviceHorizontal } from '../misc/animations';
import { sdkStatisticBehavior } from '../native/analytics';
import { NativeMessage } from '../native/native_message';
import { NativeMsgCenter } from '../native/native_msg_center';
import { retain } from '../res/res';
import { loadPackage } from '../res/screens';
import { FullScreenMgr } from './full_screen_mgr';
import type { LaunchContext, LaunchStep } from './launch_step';
import { LoadingView } from './loading_view';

function startScreens(): void {
  Root.orientation = isDeviceHorizontal() ? 'HORIZONTAL' : 'VERTICAL';
  Root.globalScale = 480 / WORLD_SCALE_BASE;
  if (GaussMask.shouldUseMask()) {
    // Windows get this mask as their backdrop, so the kit's own modal layer is made fully
    // transparent; otherwise both would lie over the screen together.
    BaseWindow.backdrop = GaussMask.inst;
    settings.modalLayerAlpha = 0;
  }
  startKit();
  // Seconds for one frame: 60 fps gives 1/60, about 0.0167. The configuration must be loaded by
  // now, and an fps of 0 would give Infinity.
  settings.asyncFrameSeconds = 1 / GlobalConfig.inst.fps;
  settings.scrollDeceleration = 0.193;
  settings.listDragReleaseTriggerSensitivity = 160;
  LayerHost.inst.setDesignSize(DESIGN_WIDTH, DESIGN_HEIGHT);
}

function onClosing(): void {
  Logger.log('[PrepareLoading] Application closing');
  SoundMgr.inst.onBackground();
  // Without a running combat the optional chaining yields undefined, which matches no type, so
  // nothing is reported.
  if (CombatFlow.inst.combat?.type === CombatType.STAGE) {
    sdkStatisticBehavior('level_time', { level_id: Leader.inst.stage.curStageId });
  }
}

function listenToClosing(): void {
  // Native clients announce the closing by a message, browsers by an event; a host that is neither
  // gets no listener.
  if (DeviceInfo.isNative) NativeMsgCenter.inst.addListener(NativeMessage.ON_STOP, onClosing);
  // Sent only when the page really goes: one that is merely asked to close would fall silent and stay.
  if (DeviceInfo.isBrowser) globalThis.addEventListener?.('pagehide', onClosing);
}

/** The loading display shows it until the launch has ended. */
export const LOADING_PICTURE = 'loading/background';

/** From here on there are screens. */
export class PrepareLoading implements LaunchStep {
  readonly name = '预加载资源';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    startScreens();
    // Screens that show the same picture must not take it away when they close.
    retain(LOADING_PICTURE);
    audio.init();
    listenToClosing();
    if (!(await loadPackage('ui/loading'))) return { ...context, success: false };
    const loadingView = LoadingView.create();
    loadingView.initUI();
    loadingView.addToParent();
    FullScreenMgr.inst.start();
    // Copies the context instead of changing it: args set by earlier steps survive beside
    // loadingView.
    return { ...context, args: { ...context.args, loadingView } };
  }
}
