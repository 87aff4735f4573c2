/*
 * Adds the version and the look for the kind of host to the generated loading screen.
 */
import { DeviceInfo } from '../../framework/device';
import { build } from '../../kit/packages/binding';
import { UI_loading } from '../../screen_bindings/loading';
import { GlobalConfig } from '../config/global_config';

/** Lies over the loading display until the launch has ended. */
export class LoadingView extends UI_loading {
  static override create(): LoadingView {
    return build(LoadingView.URL, LoadingView);
  }

  override initUI(): void {
    super.initUI();
    this.m_versionText.text = `版本：${GlobalConfig.inst.version}`;
    // Page 0 of the controller is for mini-games, page 1 for all other hosts.
    this.ctr_type.selectedIndex = DeviceInfo.isMiniGame ? 0 : 1;
  }
}
