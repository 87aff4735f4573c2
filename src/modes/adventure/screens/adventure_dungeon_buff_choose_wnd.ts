/*
 * Offers the buffs of a dungeon run and answers the waiting battle with the place of one of them.
 * A tap or the count-down leads to `pick`, which locks the controls and starts a short timer;
 * `confirm` then asks the model and closes the window, and `close` gives the answer. Options from
 * the server or an advertisement come in through `offer`, which drops a pick that is still
 * waiting.
 */
import { CombatFlow } from '../../../battle/combat_flow';
import { formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { CountDown } from '../../../framework/count_down';
import { ScreenManager } from '../../../framework/screens';
import { TimerService } from '../../../framework/timers';
import { TipToaster } from '../../../framework/tips';
import { Leader } from '../../../hero/role/leader';
import { AdvertInfo_AdvertPointType as AdvertPoint } from '../../../messages/advert_pb';
import { AdvertInfo } from '../../../platforms/advert/advert_info';
import { AdvertMgr } from '../../../platforms/advert/advert_mgr';
import { UI_stage_dungeon_choose_wnd } from '../../../screen_bindings/common';
import { Answer } from '../../../screens/answer';
import { onPress } from '../../../screens/press';
import { needAdvert } from '../../admission';
import { showAdvert } from '../../buttons';
import { AdvDun } from '../adventures';
import type { DunBuff } from '../dun_buff';
import type { DunBuffOptCom } from './dun_buff_opt_com';

const AUTO_PICK_S = 10;
/** So long the picked option stands alone. */
const CONFIRM_MS = 1000;

/** Whether the player has left the picking to chance; it holds from one pick to the next. */
let autoPickKeep = false;

/** Lets the player pick a buff after a wave. The battle waits for the answer, so whatever closes the window gives one. */
export class AdventureDungeonBuffChooseWnd extends UI_stage_dungeon_choose_wnd {
  private readonly answer = new Answer<[place: number]>(this, 0);
  private readonly advert = AdvertMgr.inst.getAdvertInfo(AdvertPoint.RefreshDunAdvOpt);
  private readonly autoPick = new CountDown(left => this.countToPick(left), this);
  private autoTitle = '';
  private options: readonly DunBuff[] = [];
  private picked: DunBuff | null = null;

  override initUI(): void {
    super.initUI();
    this.autoTitle = this.m_chk_auto.title;
    this.m_list_buff.renderItem = (index, cell: DunBuffOptCom) => {
      const option = this.options[index];
      cell.setBuff(option);
      cell.visible = !this.picked || this.picked === option;
    };
    this.m_list_buff.on('clickItem', () => this.pick(this.m_list_buff.selectedIndex));
    this.m_chk_auto.on('click', () => this.setAuto(this.m_chk_auto.selected));
    onPress(this.m_btn_advert, () => this.refreshOptions());
  }

  override async open(options: readonly DunBuff[], callback?: (place: number) => void): Promise<void> {
    this.answer.promise(callback);
    await super.open();
    this.offer(options);
    this.setAuto(autoPickKeep);
    // Bound after `offer`: the options are already shown, so being told of the same ones changes
    // nothing.
    for (const model of [this.advert, Leader.inst.adventure.dun]) ModelBinding.bind(this, model);
  }

  /** The server has others when the answer to an advertisement was lost. The same ones leave a pick as it is. */
  @observes(() => AdvDun, 'buffOpts')
  protected followOptions(options: readonly DunBuff[]): void {
    // The order counts too: ids 5 and 8 join to "5,8", but 8 and 5 to "8,5", which is a new offer.
    // An empty list leaves the window as it is.
    const idsOf = (offered: readonly DunBuff[]) => offered.map(({ id }) => id).join();
    if (options.length === 0 || idsOf(options) === idsOf(this.options)) return;
    this.offer(options);
    this.setAuto(autoPickKeep);
  }

  private offer(options: readonly DunBuff[]): void {
    // Without this, a pick made among the old options would be confirmed after `picked` is
    // cleared, with place 0.
    TimerService.inst.remove(this.confirm, this);
    this.options = options;
    this.picked = null;
    this.m_list_buff.itemCount = options.length;
    this.m_list_buff.clearSelection();
    this.lock(false);
  }

  private lock(locked: boolean): void {
    for (const control of [this.m_list_buff, this.m_btn_advert, this.m_chk_auto]) control.touchable = !locked;
    // Unlocking does not start the count-down again; that is left to the callers of `offer`.
    if (locked) this.autoPick.stop();
  }

  private setAuto(on: boolean): void {
    autoPickKeep = on;
    this.m_chk_auto.selected = on;
    this.ctr_auto.selectedIndex = on ? 1 : 0;
    // The bare title comes first, since a running count-down writes its seconds over it.
    this.m_chk_auto.title = this.autoTitle;
    if (on) this.autoPick.start(AUTO_PICK_S);
    else this.autoPick.stop();
  }

  private countToPick(left: number): void {
    this.m_chk_auto.title = left > 0 ? formatStr('{0}秒后自动选择', left) : this.autoTitle;
    if (left === 0) this.pick(this.anyIndex());
  }

  private anyIndex(): number {
    // Three options give 0, 1 or 2. With none it gives 0, where `pick` and `close` find nothing.
    return Math.floor(Math.random() * this.options.length);
  }

  private pick(index: number): void {
    // A second tap, or an index without an option, changes nothing.
    if (this.picked || !this.options[index]) return;
    this.picked = this.options[index];
    this.lock(true);
    // Setting the count again has the cells drawn anew, which hides the options that were not
    // picked.
    this.m_list_buff.itemCount = this.options.length;
    this.m_list_buff.selectedIndex = index;
    TimerService.inst.add(CONFIRM_MS, 1, this.confirm, this);
  }

  private confirm(): void {
    const valid = Leader.inst.adventure.checkChooseDunBuff(this.picked?.place ?? 0);
    // Without a battle there is nothing to pick for, so the window closes even on a refused
    // choice.
    if (valid || !CombatFlow.inst.combat) {
      void ScreenManager.inst.closeView(this);
      return;
    }
    TipToaster.inst.tip('选择失败');
    this.offer(this.options);
    // `offer` leaves the count-down stopped, so the seconds shown last have to go.
    this.m_chk_auto.title = this.autoTitle;
  }

  /** The count-down stands still while the advertisement plays. */
  private async refreshOptions(): Promise<void> {
    if (!needAdvert(this.advert)) return;
    // Read before `lock`, which stops the count-down.
    const secondsLeft = this.autoPick.left;
    this.lock(true);
    let options: readonly DunBuff[] | null = null;
    try {
      options = await Leader.inst.adventure.adsRefreshDunBuffOpts();
    } finally {
      // On null or a failure the former options come back, unlocked. The window may have been
      // closed in the meantime.
      if (!this.disposed) this.offer(options ?? this.options);
      // With 4 seconds left it goes on from 4, not from 10; 0 becomes 1.
      if (!this.disposed && autoPickKeep) this.autoPick.start(Math.max(1, secondsLeft));
    }
  }

  @observes(() => AdvertInfo, 'restCnt', 'cd')
  protected updateAdvert(): void {
    if (this.advert) showAdvert(this.m_btn_advert, this.advert);
  }

  override async close(): Promise<void> {
    TimerService.inst.removeOwner(this);
    ModelBinding.unbindAll(this);
    // Closed without a pick, it takes an option at random; the answer is 0 if there are no
    // options.
    this.answer.choose((this.picked ?? this.options[this.anyIndex()])?.place ?? 0);
    await super.close();
  }
}
