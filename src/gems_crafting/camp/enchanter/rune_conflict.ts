import { confirm } from '../../../core/misc/values';
import type { Affix } from '../../../equipment/equip/affix';
import type { Equip } from '../../../equipment/equip/equip';
import { AffixBookMgr } from '../../affbook/affix_book_mgr';

/** Whether the piece may get these affixes: a rune that has one of them would have to leave, so the player is asked. */
export async function acceptsRuneConflict(piece: Equip, affixes: readonly Affix[]): Promise<boolean> {
  const runes = piece.affBookIds.flatMap(id => AffixBookMgr.inst.getAffBook(id) ?? []);
  const conflicts = runes.some(rune => affixes.some(affix => affix.confId === rune.curConfId));
  return !conflicts || confirm('新属性与镶嵌符文冲突，将自动卸下该符文。是否继续？');
}
