/*
 * Builds a card for each privilege on offer, binds the cards to the player's buffs and turns the
 * pages by a timer. `init` must come first, as it adds the cards; turning starts with `restart` or
 * at the end of a touch.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { TimerService } from '../../../framework/timers';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import { build } from '../../../kit/packages/binding';
import type { BuffType } from '../../../messages/buff_pb';
import { UI_vip_com } from '../../../screen_bindings/shop';
import type { VipItem } from '../offers/vip_item';
import { ShopMgr } from '../shop_mgr';
import { ExpItemCom } from './exp_item_com';
import type { PrivilegeCard } from './privilege_card';
import { SVipItemCom } from './s_vip_item_com';
import { YuekaItemCom } from './yueka_item_com';

const TURN_MS = 5000;

/** The carousel of the privileges. It turns by itself, but not under the player's finger. */
export class VipCom extends UI_vip_com {
  static override create(): VipCom {
    return build(VipCom.URL, VipCom);
  }

  /**
   * Cards by the buff they stand for; the size is also the number of pages.
   */
  private readonly cards = new Map<BuffType, PrivilegeCard>();

  init(): void {
    const { yueka, svip, exp } = ShopMgr.inst;
    this.addCard(yueka, YuekaItemCom);
    this.addCard(svip, SVipItemCom);
    this.addCard(exp, ExpItemCom);
    this.on('touchBegin', this.stopTurning, this);
    this.on('touchEnd', this.startTurning, this);
    // Comes after the cards are added, since `followBuffs` goes through them.
    ModelBinding.bind(this, BuffMgr.inst);
  }

  /** Begins with the first card. */
  restart(): void {
    this.ctr_page.selectedIndex = 0;
    this.startTurning();
  }

  private addCard(
    offer: VipItem | undefined,
    cardClass: { readonly URL: string; new (): PrivilegeCard },
  ): void {
    // A privilege that is not on offer gets no card and no page.
    if (!offer) return;
    const card = this.m_list.addChild(build(cardClass.URL, cardClass));
    card.init(offer);
    this.cards.set(offer.buffType, card);
  }

  @observes(() => BuffMgr, 'buffCnt')
  protected followBuffs(): void {
    // A new purchase can bring a buff that was not there before, so each card is bound again when
    // the count changes.
    for (const [type, card] of this.cards) ModelBinding.bind(card, BuffMgr.inst.getBuff(type));
  }

  private startTurning(): void {
    TimerService.inst.add(TURN_MS, -1, this.turn, this);
  }

  private stopTurning(): void {
    TimerService.inst.remove(this.turn, this);
  }

  private turn(): void {
    // With three cards the pages run 0, 1, 2, 0; a single card stays put.
    if (this.cards.size > 1)
      this.ctr_page.selectedIndex = (this.ctr_page.selectedIndex + 1) % this.cards.size;
  }
}
