/*
 * Decides which of several mop-up buttons the home page shows and runs the one pressed. `update`
 * works out the offer from passes, tickets and adverts and writes it to the page's controllers.
 * Each button has its own conditions but ends in `mop`, which finds the stage, checks the stamina
 * and starts the run.
 */
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { observes } from '../../../framework/binding';
import { TipToaster } from '../../../framework/tips';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import { Leader } from '../../../hero/role/leader';
import { AdvertInfo_AdvertPointType as AdvertPoint } from '../../../messages/advert_pb';
import { need, needAdvert, needBagRoom, needResource, runMop } from '../../../modes/admission';
import { leftToday, showAdvert, showMopTickets } from '../../../modes/buttons';
import { StageMgr } from '../../../modes/stage/stage_mgr';
import { AdvertInfo } from '../../../platforms/advert/advert_info';
import { AdvertMgr } from '../../../platforms/advert/advert_mgr';
import type { UI_home_com } from '../../../screen_bindings/home';
import { onPress } from '../../../screens/press';

/** Pages of the controller `mop_type`. */
enum Offer {
  /**
   * The numbers go straight into `selectedIndex`, from 0 for None to 4 for Free, so their order
   * must stay that of the controller's pages.
   */
  None,
  Unlimited,
  Ticket,
  Advert,
  Free,
}

/** Until this stage is passed, the button stands only beside stages that are passed. */
const ALWAYS_FROM_STAGE = 5;

/** Offers the cheapest way to mop up the highest passed stage, whichever stage is shown. */
export class MopButtons {
  readonly advert = AdvertMgr.inst.getAdvertInfo(AdvertPoint.StageMop);
  private readonly stageMgr = Leader.inst.stage;

  constructor(private readonly page: UI_home_com) {
    const { stageMgr, advert } = this;
    // The conditions are evaluated at the press, before `mop` is entered. `&&` stops at the first
    // that fails, so the later ones are not asked.
    onPress(page.m_btn_fast, () =>
      this.mop(need(stageMgr.canMopFree, '今日扫荡次数已用完') && needBagRoom(), id => stageMgr.mop(id)),
    );
    onPress(page.m_btn_fast_ticket, () =>
      this.mop(needResource(ResType.T_MOP_TICKET) && needBagRoom(), id => stageMgr.mop(id, true)),
    );
    // A full bag ends the attempt before the advert is asked for.
    onPress(page.m_btn_fast_advert, () =>
      this.mop(needBagRoom() && needAdvert(advert), id => stageMgr.adsMop(id)),
    );
  }

  private async mop(admitted: boolean, run: (stageId: number) => Promise<boolean>): Promise<void> {
    if (!admitted) return;
    // Looked up at the press, so a stage passed since the last `update` counts. The player may not
    // have passed one yet, and then gets only a tip.
    const stage = this.stageMgr.latestPassedStage;
    if (!stage) TipToaster.inst.tip('还未通过本关卡');
    else if (needResource(ResType.T_JL, stage.tlCost)) await runMop(run(stage.stageId));
  }

  @observes(() => StageMgr, 'showStageId', 'sig', 'freeMopCnt')
  @observes(() => ResourceMgr, 'mopticket')
  @observes(() => AdvertInfo, 'restCnt', 'cd')
  update(): void {
    // Reads everything afresh, whichever of the observed values has changed.
    const { page, stageMgr } = this;
    const target = stageMgr.latestPassedStage?.stageId ?? stageMgr.showStageId;
    // With stage 3 as the highest passed, the button is missing beside stage 4 but stands beside
    // stage 2. Once 5 is the highest, 5 < 5 is false and the shown stage no longer matters.
    const tooEarly = target < ALWAYS_FROM_STAGE && !stageMgr.getStage(stageMgr.showStageId)?.passed;
    const offer = tooEarly ? Offer.None : this.bestOffer();
    page.ctr_fast.selectedIndex = offer === Offer.None ? 0 : 1;
    page.ctr_mop_type.selectedIndex = offer;
    for (const button of [page.m_btn_fast, page.m_btn_fast_advert])
      button.m_hint.text = formatStr('第{0}关', target);
    page.m_btn_fast.m_count.text =
      offer === Offer.Free ? leftToday(stageMgr.freeMopCnt, stageMgr.maxMopCnt) : '';
    showMopTickets(page.m_btn_fast_ticket);
    if (this.advert) showAdvert(page.m_btn_fast_advert, this.advert);
  }

  /**
   * The first match wins: with two free runs and three tickets left, the free run is offered.
   * Adverts come last, and only while some remain.
   */
  private bestOffer(): Offer {
    if (BuffMgr.inst.isSVip()) return Offer.Unlimited;
    if (this.stageMgr.freeMopCnt > 0) return Offer.Free;
    if (ResourceMgr.inst.getResource(ResType.T_MOP_TICKET) > 0) return Offer.Ticket;
    return this.advert?.restCnt ? Offer.Advert : Offer.None;
  }
}
