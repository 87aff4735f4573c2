/*
 * Fills the equipment slots of a screen from what `EquipMgr` says is worn. `bindWornSlots` finds
 * the cells by name and gives each its position; the cell then watches that position and runs
 * `refresh` on a change, which hands the piece to `PieceMarks` for drawing. The piece on show is
 * kept only in `marks`, where taps look for it too. A cell must be unbound or cleaned up to stop
 * watching.
 */
import { ScreenManager } from '../../../framework/screens';
import type { Component } from '../../../kit/objects/component';
import { UI_equip_com } from '../../../screen_bindings/equip';
import type { Equip } from '../equip';
import { EquipMgr } from '../equip_mgr';
import { EquipPos, POS_KEYS, type PosKey } from '../positions';
import { EquipInfoWnd } from '../windows/equip_info_wnd';
import { PieceMarks } from './piece_marks';

type OnClick = (piece: Equip) => void;

/** What the packages call the slot of each position. */
export const SLOT_NAMES: Readonly<Record<PosKey, string>> = {
  MainHand: 'mainhand',
  OffHand: 'offhand',
  Head: 'head',
  Shoulders: 'shoulder',
  Chest: 'body',
  Waist: 'waist',
  Legs: 'leg',
  Feet: 'boot',
  Wrists: 'cuff',
  Hands: 'hand',
  LeftRing: 'ring1',
  RightRing: 'ring2',
  Neck: 'neck',
};

/** Lets the thirteen slots of a screen follow what the hero wears. */
export function bindWornSlots(screen: Component, onClick?: OnClick): void {
  // A screen that lacks one of the slots is simply skipped there.
  for (const key of POS_KEYS) screen.child<EquipCom>(SLOT_NAMES[key])?.bindEquipPos(key, onClick);
}

/** One position of the hero, with the piece that he wears there and its gems. */
export class EquipCom extends UI_equip_com {
  private key: PosKey | null = null;
  private onClickCb?: OnClick;
  private readonly marks = new PieceMarks(this);

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', this.onClick, this);
  }

  /** null lets go. Without a callback a tap opens the piece's card. */
  bindEquipPos(key: PosKey | null, onClickCb?: OnClick): void {
    const manager = EquipMgr.inst;
    // Drops the watches of the former position first, so that a cell bound anew does not follow
    // two.
    manager.removeOwner(this);
    this.marks.follow(null);
    this.key = key;
    this.onClickCb = onClickCb;
    const pos = EquipPos[key ?? 'None'];
    // Sockets count from 1, so a position gets 1, 2 and 3. With no key `pos` is 0 and each socket
    // is bound to (0, 0).
    for (const [index, gem] of [this.m_gem1, this.m_gem2, this.m_gem3].entries())
      gem.bind(pos, pos && index + 1);
    if (!key) return;
    manager.watchPropImmediate(key, this.refresh, this);
    // The off hand also shows a two-handed weapon held in the main hand, so it has to follow both.
    if (key === 'OffHand') manager.watchProp('MainHand', this.refresh, this);
  }

  private refresh(): void {
    const { pos2Equip } = EquipMgr.inst;
    const piece = pos2Equip.getValue(EquipPos[this.key ?? 'None']) ?? null;
    const main = pos2Equip.getValue(EquipPos.MainHand);
    const twoHander = !piece && this.key === 'OffHand' && main?.isDoubleHand ? main : null;
    // Compared before `follow` replaces `marks.piece`. Rebinding has set that to null, so the
    // first piece after it plays the change too.
    if (piece && piece !== this.marks.piece) this.tra_change.play();
    this.marks.follow(piece);
    this.ctr_equiped.selectedIndex = piece || twoHander ? 1 : 0;
    this.ctr_twohand.selectedIndex = twoHander ? 1 : 0;
    // With a piece `PieceMarks` has these in hand, but it draws nothing for null, so an empty cell
    // is reset here.
    if (piece) return;
    this.m_icon.url = twoHander?.url ?? '';
    this.ctr_rare.selectedIndex = 0;
    this.ctr_refine.selectedIndex = 0;
  }

  /**
   * An off hand that only pictures the two-hander has no piece in `marks`, so a tap there does
   * nothing.
   */
  private onClick(): void {
    const { piece } = this.marks;
    if (!piece) return;
    if (this.onClickCb) this.onClickCb(piece);
    else void ScreenManager.inst.open(EquipInfoWnd, EquipPos.None, piece);
  }

  /**
   * `marks` is bound to the piece on its own account and needs its own release.
   */
  protected override cleanUp(): void {
    EquipMgr.inst.removeOwner(this);
    this.marks.follow(null);
    super.cleanUp();
  }
}
