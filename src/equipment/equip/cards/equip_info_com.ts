/*
 * Shows one owned piece and turns presses on its buttons into card actions. `bindEq` sets the
 * piece, the target position and the gem switch, then subscribes the card, so that changes of the
 * piece redraw it through `update` and `showLock`. The buttons go through `offer`, which awaits
 * the action and may then close the holder by `closeCb`. Cards are pooled, so one instance serves
 * many pieces in turn and lets go of each by binding null.
 */
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { UnlockMgr } from '../../../features/home/unlock_mgr';
import { ModelBinding, observes } from '../../../framework/binding';
import { textColors } from '../../../framework/geometry';
import { GemInfoWnd } from '../../../gems_crafting/gem/detail/gem_info_wnd';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import { type Place, placesOf } from '../../../gems_crafting/gem/gem_places';
import { SlotMgr } from '../../../gems_crafting/gem/slot_mgr';
import type { KitObject } from '../../../kit/objects/object';
import { build } from '../../../kit/packages/binding';
import { UI_equip_info_com } from '../../../screen_bindings/equip';
import { onPress } from '../../../screens/press';
import { Arrow } from '../cells/arrow';
import { leadAt } from '../comparison';
import { Equip } from '../equip';
import { EquipMgr } from '../equip_mgr';
import { EquipPos } from '../positions';
import { getEquipRareName } from '../rarities';
import { deposit, dismantle, enchant, takeOff, toggleLock, wear, withdraw } from './card_actions';
import { clearCard, type GemLine, showPiece } from './card_face';

/** The card of one of the player's pieces: all about it, and everything that he can do with it. */
export class EquipInfoCom extends UI_equip_info_com {
  static override create(): EquipInfoCom {
    return build(EquipInfoCom.URL, EquipInfoCom);
  }

  /** Closes the window that holds the card. */
  closeCb: (() => void) | null = null;
  private piece: Equip | null = null;
  /** Where the piece would be worn. */
  private targetPos = EquipPos.None;
  private withGems = true;

  override onConstruct(): void {
    super.onConstruct();
    // The listeners are set once per card. They read `piece` and `targetPos` at the press, so they
    // need no renewal when the card gets another piece.
    this.offer(this.m_btn_seton, piece => wear(piece, this.targetPos));
    this.offer(this.m_btn_setoff, takeOff);
    this.offer(this.m_btn_sell, dismantle);
    this.offer(this.m_chk_lock, toggleLock);
    this.offer(this.m_btn_depot, deposit);
    this.offer(this.m_btn_bag, withdraw);
    this.offer(this.m_btn_enchanter, enchant);
    this.m_detail.m_gem_desc.on('click', this.openGems, this);
  }

  /**
   * True from the action closes the card. False keeps it open for another try, unless the piece is
   * gone by then and nothing is left to act on.
   */
  private offer(button: KitObject, action: (piece: Equip) => Promise<boolean>): void {
    onPress(button, async () => {
      const { piece, closeCb } = this;
      if (!piece) return;
      const done = await action(piece);
      // Its own window's: by the time of the answer the card may serve another one.
      if (done || EquipMgr.inst.isGone(piece)) closeCb?.();
    });
  }

  /**
   * Gems belong to a position, so a piece that is not worn opens nothing. The position is read
   * before `closeCb`, because a return to the pool clears `piece`.
   */
  private openGems(): void {
    const pos = this.piece?.wearPos;
    if (!pos || !UnlockMgr.inst.checkUnlock(UnlockFuncId.GEM, true)) return;
    this.closeCb?.();
    void GemInfoWnd.openByPos(pos);
  }

  /** Without a position the piece finds its own. */
  bindEq(targetPos: EquipPos, piece: Equip | null, withGems = true): void {
    // Must come before `piece` is replaced, or the card would go on following the old one.
    ModelBinding.unbind(this, this.piece);
    this.piece = piece;
    if (!piece) return;
    // `None` is falsy and so falls through to the piece's own choice. This and `withGems` are set
    // before binding, since `update` reads both.
    this.targetPos = targetPos || piece.getAutoPos();
    this.withGems = withGems;
    ModelBinding.bind(this, piece);
    EquipMgr.inst.setEqNotNew(piece);
  }

  /**
   * Crafting bumps `attrRefreshSig` once its result is in place; wearing and taking off show
   * through `wearPos`.
   */
  @observes(() => Equip, 'attrRefreshSig', 'wearPos')
  protected update(): void {
    const { piece } = this;
    if (!piece) return;
    showPiece(this, piece, this.withGems ? gemPlacesOf(piece).map(lineOf) : []);
    this.m_type.text = (piece.rare > 1 ? getEquipRareName(piece.rare) : '') + piece.typeName;
    this.m_level.text = `${piece.level}级`;
    this.m_level.color = piece.isLevelFit() ? textColors.white : textColors.red;
    this.ctr_hint.selectedIndex = this.arrowOf(piece);
    this.showControls(piece);
  }

  /**
   * Counts every point, without the tolerance of the lists: 300 against 290 of the same rarity is
   * Better here, but Deuce in `compareEquipScore`. A higher score that the career cannot use is
   * still Worse.
   */
  private arrowOf(piece: Equip): Arrow {
    const lead = leadAt(piece, this.targetPos, EquipMgr.inst.curWear);
    if (piece.isWorn || lead === 0) return Arrow.Even;
    return lead > 0 && piece.isCareerFit() ? Arrow.Better : Arrow.Worse;
  }

  private showControls({ isWorn, isPublic }: Equip): void {
    const unlocks = UnlockMgr.inst;
    this.ctr_status.selectedIndex = Number(isWorn);
    this.ctr_depot.selectedIndex = Number(isPublic);
    this.m_btn_seton.ctr_lock.selectedIndex = this.m_btn_setoff.ctr_lock.selectedIndex = Number(!isPublic);
    this.m_btn_depot.ctr_lock.selectedIndex = Number(!isPublic && unlocks.checkUnlock(UnlockFuncId.DEPOT));
    this.m_btn_enchanter.ctr_lock.selectedIndex = Number(unlocks.checkUnlock(UnlockFuncId.ENCHANTER));
  }

  /**
   * Kept apart from `update`, which would also scroll the detail back to the top at each toggle.
   */
  @observes(() => Equip, 'isLock')
  protected showLock(isLock: boolean): void {
    this.ctr_lock.selectedIndex = Number(isLock);
    this.m_chk_lock.selected = isLock;
  }

  resetOnReturnToPool(): boolean {
    this.bindEq(EquipPos.None, null);
    this.closeCb = null;
    clearCard(this);
    return true;
  }
}

/** A two-handed weapon has the slots of both hands. */
function gemPlacesOf({ isWorn, wearPos, isDoubleHand }: Equip): Place[] {
  // Sockets go with the position and not with the piece, so a piece in the bag has none to show.
  if (!isWorn || !UnlockMgr.inst.checkUnlock(UnlockFuncId.GEM)) return [];
  return placesOf(isDoubleHand && wearPos === EquipPos.MainHand ? [wearPos, EquipPos.OffHand] : [wearPos]);
}

/**
 * A place without a gem says whether its slot is open; a slot that is not found counts as not
 * open.
 */
function lineOf({ pos, idx }: Place): GemLine {
  const gem = GemMgr.inst.curWear?.getGemByPosAndIdx(pos, idx);
  const vacancy = SlotMgr.inst.getSlotByPosAndIdx(pos, idx)?.unlock ? '未镶嵌' : '未打孔';
  return { text: gem?.affixDesc ?? `#c999999${vacancy}#n`, fillSocket: socket => socket.bind(pos, idx) };
}
