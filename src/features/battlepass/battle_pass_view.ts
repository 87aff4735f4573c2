/*
 * Runs the battle pass screen: a tab for each track, the level and experience, the time left, and
 * the buttons that claim everything or reset the season. initUI wires the buttons and observes the
 * manager and both tracks, so fetched or pushed data reaches the labels through the observers.
 * Claiming works on the track of the chosen tab, while a reset depends on the level and the jade
 * track whichever tab is shown.
 */
import { confirm, formatStr } from '../../core/misc/values';
import { ResType } from '../../core/player/res_type';
import { ModelBinding, observes } from '../../framework/binding';
import { duration } from '../../framework/text';
import { TipToaster } from '../../framework/tips';
import { UI_battlepass_panel } from '../../screen_bindings/battlepass';
import { HintType } from '../../screens/hint/hint_type';
import { onPress } from '../../screens/press';
import { coveringHome } from '../home/covering_home';
import { setUpTopBar } from '../home/top_bar';
import { ALL_LEVELS, BattlePass } from './battle_pass';
import { BattlePassMgr } from './battle_pass_mgr';

/** The season's pass, with a tab for each track. */
export class BattlePassView extends coveringHome(UI_battlepass_panel) {
  private readonly pass = BattlePassMgr.inst;

  override initUI(): void {
    super.initUI();
    setUpTopBar(this, [ResType.T_GOLD, ResType.T_JADE, ResType.T_COUPON]);
    this.m_chk1.m_red_hint.addHintType(HintType.HtBattlePassJadeRwd);
    this.m_chk2.m_red_hint.addHintType(HintType.HtBattlePassGoldRwd);
    this.m_jade_com.bindBp(this.pass.jade);
    this.m_gold_com.bindBp(this.pass.gold);
    // The claim button stands for the shown track, so a change of tab has to redraw it even when
    // no count has changed.
    this.ctr_type.on('change', this.showButtons, this);
    onPress(this.m_btn_all, () => this.claimAll());
    onPress(this.m_btn_reset, () => this.reset());
    // The level, experience and time belong to the manager and canRewardCnt to each track, so all
    // three are bound.
    for (const model of [this.pass, this.pass.jade, this.pass.gold]) ModelBinding.bind(this, model);
  }

  override async open(): Promise<void> {
    // The view opens and the data is fetched side by side; the fetch returns at once if the pass
    // has been fetched before.
    await Promise.all([super.open(), this.pass.fetchData()]);
  }

  private get shownTrack(): BattlePass {
    return this.ctr_type.selectedIndex === 0 ? this.pass.jade : this.pass.gold;
  }

  @observes(() => BattlePassMgr, 'level')
  protected showLevel(level: number): void {
    this.m_level.title = String(level);
  }

  /** At the last level nothing more is needed, and the bar is full. */
  @observes(() => BattlePassMgr, 'exp')
  protected showExp(exp: number): void {
    // The manager sets level and maxExp before exp, so both are current here. With maxExp 0 at
    // level 50 the bar shows 1 of 1; with maxExp 0 at level 0, as before the first data, it stays
    // empty.
    const { maxExp, level } = this.pass;
    const isFull = maxExp <= 0 && level > 0;
    this.m_pro.shows = isFull ? 'percent' : 'valueMax';
    this.m_pro.max = isFull ? 1 : maxExp;
    this.m_pro.value = isFull ? 1 : exp;
  }

  @observes(() => BattlePassMgr, 'restTime')
  protected showRestTime(seconds: number | null): void {
    this.m_time.text = seconds === null ? '' : formatStr('本期剩余时间：{0}', duration(seconds, 'dhm'));
  }

  /**
   * Either track can set this off, so the count is read from the shown track and not taken as an
   * argument.
   */
  @observes(() => BattlePass, 'canRewardCnt')
  protected showButtons(): void {
    // Level and resetCnt are stored before the counts are worked out again, so the reset is judged
    // by current values.
    this.ctr_reset.selectedIndex = this.pass.canResetBp ? 1 : 0;
    const nothingWaits = this.shownTrack.canRewardCnt === 0;
    this.m_btn_all.grayed = nothingWaits;
    this.m_btn_all.alpha = nothingWaits ? 0.5 : 1;
  }

  private async claimAll(): Promise<void> {
    const track = this.shownTrack;
    // With nothing waiting, neither a request is sent nor a tip shown; the tip is for a claim that
    // got no reply.
    if (track.canRewardCnt > 0 && !(await track.getReward(ALL_LEVELS))) TipToaster.inst.tip('领取失败');
  }

  private async reset(): Promise<void> {
    const question = '是否重置本期战令？（每期有一次机会免费重置，霜岚徽章额外多一次重置次数）';
    // The question is asked only if a reset is possible, and nothing is sent when the player
    // declines.
    if (!this.pass.canResetBp || !(await confirm(question))) return;
    if (!(await this.pass.reset())) TipToaster.inst.tip('重置失败');
  }
}
