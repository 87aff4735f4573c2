// What the windows that show one gem have in common.
import { ColorMarkup } from '../../../framework/markup';
import { TipToaster } from '../../../framework/tips';
import type { Controller } from '../../../kit/pages/controller';
import type { Loader } from '../../../kit/pictures/loader';
import type { TextField } from '../../../kit/text/text';
import type { Gem } from '../gem';
import { GemMgr } from '../gem_mgr';

/**
 * Described by shape, so windows of different classes can share the filling as long as they have
 * these children.
 */
interface GemCard {
  readonly ctr_rare: Controller;
  readonly m_icon: Loader;
  readonly m_name: TextField;
  readonly m_level: TextField;
  readonly m_hint: TextField;
  readonly m_detail: TextField;
}

/**
 * Callers may pass their own detail text; otherwise it is the gem's description with echo.
 */
export function fillGemCard(card: GemCard, gem: Gem, detail = gem.descWithEcho): void {
  card.ctr_rare.selectedIndex = gem.rare;
  card.m_icon.url = gem.url;
  card.m_name.text = gem.fullName;
  card.m_level.text = `${gem.level}级/20级`;
  card.m_hint.text = gem.hint;
  // The parser is set before the text, which carries colour markup.
  card.m_detail.parser = ColorMarkup.parse;
  card.m_detail.text = detail;
}

export async function toggleGemLock(gem: Gem): Promise<void> {
  // The wish is fixed before the request, so the tip names what was asked for even if gem.lock
  // changes meanwhile.
  const lock = !gem.lock;
  const doneTip = lock ? '已锁定' : '解除锁定';
  TipToaster.inst.tip((await GemMgr.inst.lockGem(gem, lock)) ? doneTip : '操作失败');
}
