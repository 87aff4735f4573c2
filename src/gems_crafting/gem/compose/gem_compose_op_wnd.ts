import { UI_gem_levelup_info } from '../../../screen_bindings/gem';
import { Answer } from '../../../screens/answer';
import { setOwnPage } from '../../../screens/own_members';
import { fillGemCard } from '../detail/gem_card';
import type { Gem } from '../gem';

/** Shows a gem before it becomes a material of the compose panel, or ceases to be one. */
export class GemComposeOpWnd extends UI_gem_levelup_info {
  /** The component's own address opens the upgrade window. */
  static readonly ADDRESS = `${UI_gem_levelup_info.URL}/compose`;

  private readonly answer = new Answer<[taken: boolean]>(this, false);

  override initUI(): void {
    super.initUI();
    setOwnPage(this, '_material', 1);
    this.m_btn_confirm.on('click', () => this.answer.finish(true));
    this.m_btn_cancel.on('click', () => this.answer.finish(false));
  }

  override async open(gem: Gem, isMaterial: boolean, callback: (taken: boolean) => void): Promise<void> {
    this.answer.promise(callback);
    fillGemCard(this, gem);
    this.m_btn_confirm.title = isMaterial ? '取出' : '放入';
    await super.open(gem, isMaterial, callback);
  }
}
