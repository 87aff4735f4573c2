// What the card of a piece and the card of a preview have in common: the head, and the scrolling detail below it.
import { ColorMarkup } from '../../../framework/markup';
import type { GemEqSlotCom } from '../../../gems_crafting/gem/cells/gem_eq_slot_com';
import type { UI_equip_detail, UI_equip_preview_com } from '../../../screen_bindings/equip';
import { Equip } from '../equip';
import type { PreviewEquip } from '../preview_equip';

type Card = Pick<
  UI_equip_preview_com,
  'm_icon' | 'm_name' | 'm_pos' | 'm_class' | 'm_score' | 'm_detail' | 'ctr_rare'
>;

export interface GemLine {
  readonly text: string;
  fillSocket(socket: GemEqSlotCom): void;
}

const LINE_GAP = 4;

/** Everything but the type and the level, which each card words in its own way. */
export function showPiece(card: Card, piece: Equip | PreviewEquip, gems: readonly GemLine[]): void {
  card.m_icon.url = piece.url;
  card.m_name.text = piece.name;
  card.m_pos.text = piece.posName;
  card.m_class.text = piece.careerName;
  card.m_score.text = piece instanceof Equip ? `综合评分：${piece.score}` : '';
  card.ctr_rare.selectedIndex = piece.rare;
  fillDetail(card.m_detail, piece.baseDesc + piece.affixDesc + piece.setDesc + piece.desc, gems);
}

export function clearCard(card: Card): void {
  card.m_icon.url = '';
  fillDetail(card.m_detail, '', []);
}

function fillDetail(detail: UI_equip_detail, text: string, gems: readonly GemLine[]): void {
  detail.m_title.parser = ColorMarkup.parse;
  detail.m_title.text = text.replace(/\n+$/, '').replace(/\n{3,}/g, '\n\n');
  detail.m_title.updateSize();
  fillGemLines(detail, gems);
  fitDetail(detail);
}

function fillGemLines({ m_gem_desc: section, ctr_slot }: UI_equip_detail, gems: readonly GemLine[]): void {
  const rows = [
    [section.m_gem1, section.m_gem_desc1],
    [section.m_gem2, section.m_gem_desc2],
    [section.m_gem3, section.m_gem_desc3],
    [section.m_gem4, section.m_gem_desc4],
    [section.m_gem5, section.m_gem_desc5],
    [section.m_gem6, section.m_gem_desc6],
  ] as const;
  let bottom = 0;
  for (const [index, [socket, text]] of rows.entries()) {
    const line = gems.at(index);
    socket.bind(0, 0);
    socket.visible = text.visible = line !== undefined;
    text.parser = ColorMarkup.parse;
    text.text = line?.text ?? '';
    if (!line) continue;
    line.fillSocket(socket);
    if (index > 0) text.y = bottom + LINE_GAP;
    bottom = text.y + Math.max(text.height, socket.height);
  }
  ctr_slot.selectedIndex = Math.min(gems.length, rows.length);
  section.height = bottom;
}

/** As high as its content, or `least`; beyond the most that it may have it scrolls. */
export function fitDetail(detail: UI_equip_detail, least = 0): void {
  const content = detail.m_title.height + detail.m_gem_desc.height;
  detail.height = Math.max(content, least);
  detail.scroll?.setContentSize(detail.width, content);
  detail.scroll?.setPosition(0, 0);
}
