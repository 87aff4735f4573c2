/*
 * Lets the player buy a new name. A press cleans the typed text with `readableName`, and `rename`
 * then checks it in the client before asking the server.
 */
import { Player } from '../../core/player/player';
import { readableName } from '../../core/player/player_name';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { needResource } from '../../modes/admission';
import { UI_modify_name } from '../../screen_bindings/common';
import { onPress } from '../../screens/press';

/** In diamonds. */
const PRICE = 50;

/** Gives the player another name. */
export class ModifyNameWnd extends UI_modify_name {
  override initUI(): void {
    super.initUI();
    this.m_btn_confirm.m_res_icon.url = ResourceMgr.resType2Icon(ResType.T_JADE);
    this.m_btn_confirm.m_res.text = String(PRICE);
    onPress(this.m_btn_confirm, () => this.rename(readableName(this.m_name.text)));
  }

  private async rename(name: string): Promise<void> {
    if (!name) return TipToaster.inst.tip('名字不能为空白');
    // The name he already has closes the window before the price is looked at, so it costs
    // nothing.
    if (name === Player.inst.name) return ScreenManager.inst.closeView(this);
    if (!needResource(ResType.T_JADE, PRICE)) return;
    // A refused name leaves the window open for another try; only an accepted one goes on to close
    // it.
    if (!(await Player.inst.modifyName(name))) return TipToaster.inst.tip('名字有敏感词，请换一个吧！');
    TipToaster.inst.tip('修改成功');
    await ScreenManager.inst.closeView(this);
  }
}
