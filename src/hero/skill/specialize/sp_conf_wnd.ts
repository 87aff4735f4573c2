import { copyAndTell } from '../../../core/misc/clipboard';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { UI_specialize_config_wnd } from '../../../screen_bindings/skill';
import { unserialize } from './share_code';
import { SpPreviewWnd } from './sp_preview_wnd';
import { SpecializeMgr } from './specialize_mgr';

/** Gives the player the share code of a tree, and takes the code of somebody else. */
export class SpConfWnd extends UI_specialize_config_wnd {
  override initUI(): void {
    super.initUI();
    this.m_btn_copy.on('click', () => copyAndTell(this.m_conf.text));
    this.m_btn_set.on('click', this.previewPasted, this);
  }

  /** Without a main skill the code holds all trees. */
  override async open(mainSkId = 0): Promise<void> {
    this.m_conf.text = SpecializeMgr.inst.curWear?.serialize(mainSkId) ?? '';
    this.m_preview.text = '';
    await super.open(mainSkId);
  }

  private previewPasted(): void {
    const code = this.m_preview.text.trim();
    if (!code) return;
    const { data, career } = unserialize(code);
    if (data.length > 0) void ScreenManager.inst.open(SpPreviewWnd, data[0], career);
    else TipToaster.inst.tip('无法识别该方案，请检查是否复制完整');
  }
}
