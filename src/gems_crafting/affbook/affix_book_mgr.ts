import type { Outcome } from '../../core/misc/outcome';
import { refusal, SUCCESS } from '../../core/misc/outcome';
import { formatStr } from '../../core/misc/values';
import { request, requestReply } from '../../core/network/request';
import { rpcCall, rpcPush } from '../../core/network/rpc';
import type { Equip } from '../../equipment/equip/equip';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { TipToaster } from '../../framework/tips';
import { getCareerName } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import type { AffixBookRefineType } from '../../messages/affbook_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import type { AffixBook } from './affix_book';
import { outside } from './outside';

const MAX_SPECIAL_BOOKS = 3;

/** The player's runes and every request about them. */
export class AffixBookMgr extends ObservableModel {
  @singleton static accessor inst: AffixBookMgr;

  /**
   * By id. The game has switched the owning of runes off: those in the role's record and in pushes are not taken in,
   * and a rune reaches the screens only as a reward or on another player's piece.
   */
  readonly books = new Map<number, AffixBook>();
  /** How many special runes each equipment set holds. */
  readonly wearId2LimitCnt = new Map<number, number>();
  /** Rises when lists of runes have to be drawn anew. */
  @observable accessor dirtySig = 0;

  get curWearLimitCnt(): number {
    return this.wearId2LimitCnt.get(EquipMgr.inst.curWearId) ?? 0;
  }

  getAffBook(id: number): AffixBook | undefined {
    return this.books.get(id);
  }

  delAffBook(id: number): void {
    if (this.books.delete(id)) this.dirtySig++;
  }

  /** The runes that can be composed, the least first. No positions and the rarity 0 stand for all. */
  getAllComposableBooks(poses: readonly number[] | null = null, rare = 0): AffixBook[] {
    return [...this.books.values()]
      .filter(book => book.eqId <= 0 && !book.isMaxRare() && !book.isLock)
      .filter(book => (!poses?.length || book.isPosesFit(poses)) && (rare === 0 || book.rare === rare))
      .sort((a, b) => a.rare - b.rare || a.posNumber - b.posNumber || a.curConfId - b.curConfId);
  }

  /** The server chooses what to wear. */
  async autoWearAll(): Promise<boolean> {
    if (!(await request('autoWearAll', MessageID.C2S_AUTO_WEAR_AFFIX_BOOK))) return false;
    Leader.inst.recalculate();
    this.dirtySig++;
    return true;
  }

  /** Sets a rune into a worn piece; when two would take it, the player chooses unless `takeFirst`. */
  async autoWearBook(book: AffixBook, takeFirst = false): Promise<Outcome> {
    const pieces = this.piecesFor(book);
    if (typeof pieces === 'string') return refusal(pieces);
    const [first, second] = pieces;
    const piece =
      second && !takeFirst && outside.choosePiece ? await outside.choosePiece(first, second) : first;
    if (!piece) return refusal('取消');
    const { errcode } = await rpcCall(MessageID.C2S_EQUIP_WEAR_AFFIX_BOOK, socketOf(piece, book));
    if (errcode !== 0) return refusal(`穿戴失败${errcode}`);
    Leader.inst.recalculate();
    return SUCCESS;
  }

  /** The worn pieces that would take the rune, or the reason why there is none. */
  private piecesFor(book: AffixBook): Equip[] | string {
    if (book.career > 0 && book.career !== Leader.inst.career) {
      return formatStr('符文为#cy{0}#n专属，当前角色不可穿戴', getCareerName(book.career));
    }
    if (book.eqId > 0) return '该符文已镶嵌';
    const worn = EquipMgr.inst.curWear?.getEquipByPosNumber(book.posNumber) ?? [];
    if (worn.length === 0) return '没有可以镶嵌的装备';
    const willing = worn.filter(piece => piece.checkRefitAffixBook(book));
    if (willing.length === 0) return '装备没有橙色以上品质或无符文槽或已有该属性';
    if (book.isLimit && this.curWearLimitCnt >= MAX_SPECIAL_BOOKS) return '特效符文最多镶嵌3个';
    return willing;
  }

  async unwearBookFromEquip(book: AffixBook): Promise<boolean> {
    const piece = EquipMgr.inst.findWearEquipById(book.eqId);
    if (!piece) return false;
    const socket = socketOf(piece, book);
    const done = await request('unwearBookFromEquip', MessageID.C2S_EQUIP_UNWEAR_AFFIX_BOOK, socket);
    if (done) Leader.inst.recalculate();
    return done;
  }

  /** True when the server has taken the runes, whether or not luck has given something for them. */
  async compose(ids: readonly number[], lockedId = 0): Promise<boolean> {
    const offer = { AffixBookIds: [...ids], LockBookId: lockedId };
    const result = await requestReply('compose', MessageID.C2S_UPGRADE_AFFIX_BOOK, offer);
    if (!result) return false;
    const isLucky = result.Rewards.length > 0;
    TipToaster.inst.tip(isLucky ? '合成成功！' : '运气差了点...');
    if (isLucky) await RewardCenter.inst.showGetRewardWnd(result);
    return true;
  }

  async lock(id: number, lock: boolean): Promise<boolean> {
    const done = await request('lock', MessageID.C2S_LOCK_AFFIX_BOOK, { Id: id, Lock: lock });
    const book = this.getAffBook(id);
    if (done && book) book.isLock = lock;
    return done;
  }

  setBookNotNew(book: AffixBook): void {
    if (!book.isNew) return;
    rpcPush(MessageID.C2S_SET_AFFIX_BOOK_NOT_NEW, { Id: book.id });
    book.isNew = false;
  }

  refine(id: number, type: AffixBookRefineType): Promise<boolean> {
    return request('refine', MessageID.C2S_REFINE_AFFIX_BOOK, { Id: id, Type: type });
  }

  /** Takes what the last refine offers. */
  async subRefineFloat(id: number, type: AffixBookRefineType): Promise<boolean> {
    const done = await request('subRefineFloat', MessageID.C2S_SUB_REFINE_AFFIX_BOOK, { Id: id, Type: type });
    if (done && this.getAffBook(id)?.eqId) Leader.inst.recalculate();
    return done;
  }

  /** Drops what the last refine offers. */
  delRefineFloat(id: number, type: AffixBookRefineType): Promise<boolean> {
    return request('delRefineFloat', MessageID.C2S_DEL_REFINE_AFFIX_BOOK, { Id: id, Type: type });
  }
}

function socketOf(piece: Equip, book: AffixBook) {
  return { EqId: piece.id, WearPos: piece.wearPos, AffixBookId: book.id };
}
