/*
 * Shows the hero's name, level, experience, pools and skills, and leads on to other screens
 * through the buttons of `homeButtonKinds`. HomePages calls `init` once before placing the page
 * and `onFocus` whenever it comes into view. `init` wires the buttons and binds the page, a
 * StageBrowser and the MopButtons to the models; from then on the methods marked with `observes`
 * keep the display current. `cleanUp` undoes those bindings.
 */
import { PlayerChar } from '../../battle/hero/player_char';
import { resourceOf } from '../../battle/skills/resource';
import { FunctionMgr } from '../../core/config/function_mgr';
import { openTapMoment, openTapRep } from '../../core/misc/links';
import { Player } from '../../core/player/player';
import { shownName } from '../../core/player/player_name';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../framework/binding';
import { build as settings } from '../../framework/build';
import { BuffMgr } from '../../hero/buff/buff_mgr';
import { getCareerName } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { MIN_ROLE_SKILL_POS } from '../../hero/skill/consts';
import type { Button } from '../../kit/controls/button';
import type { ProgressBar } from '../../kit/controls/progress_bar';
import { build } from '../../kit/packages/binding';
import { StageMgr } from '../../modes/stage/stage_mgr';
import { UI_home_com } from '../../screen_bindings/home';
import { showExpAsNumbers } from '../../screens/common/exp_bar';
import type { RedHintCom } from '../../screens/hint/red_hint_com';
import { setOwnPage, setOwnText } from '../../screens/own_members';
import { type HomeButtonKind, homeButtonKinds } from './home_buttons';
import { MopButtons } from './stage_panel/mop_buttons';
import { StageBrowser } from './stage_panel/stage_browser';
import { UnlockMgr } from './unlock_mgr';

/** The page of the hero, and of the stages that lie before him. */
export class HomeCom extends UI_home_com {
  static override create(): HomeCom {
    return build(HomeCom.URL, HomeCom);
  }

  /** Whatever is bound to the models for this page. */
  private observers: object[] = [];
  /**
   * Null until `bindModels` has run.
   */
  private mopButtons: MopButtons | null = null;

  init(): void {
    showExpAsNumbers(this.m_exp);
    this.initButtons();
    this.initCommunityButton();
    this.bindModels();
    this.bindSkills();
    this.m_char.bind(true);
  }

  /** The privilege card may have come or gone on another page. */
  onFocus(): void {
    this.mopButtons?.update();
  }

  private bindModels(): void {
    const { stage, playerChar } = Leader.inst;
    this.mopButtons = new MopButtons(this);
    // Kept as a list because `cleanUp` has to unbind each of them, not just the page.
    this.observers = [this, new StageBrowser(this), this.mopButtons];
    const models = [Player.inst, ResourceMgr.inst, Leader.inst, stage, playerChar, this.mopButtons.advert];
    // Every observer is bound to every model; which changes concern it is stated by its own
    // `observes` marks.
    for (const observer of this.observers) for (const model of models) ModelBinding.bind(observer, model);
  }

  private bindSkills(): void {
    [this.m_skill1, this.m_skill2, this.m_skill3, this.m_skill4, this.m_skill5].forEach((button, index) => {
      // The first button gets MIN_ROLE_SKILL_POS, the fifth that position plus 4.
      button.bind(MIN_ROLE_SKILL_POS + index);
    });
  }

  /** Only some hosts lead to the store's community, and only builds that have its address. */
  private initCommunityButton(): void {
    const { tapReview, tapMoment } = settings.links;
    // Decided once for the page. If both reviews and moments are possible, a click leads to the
    // reviews.
    const reviews = tapReview !== '' && FunctionMgr.inst.isTapRepSupported();
    this.m_btn_tap.visible = reviews || (tapMoment !== '' && FunctionMgr.inst.isTapMomentSupported());
    this.m_btn_tap.on('click', () => {
      if (reviews) openTapRep(tapReview);
      else openTapMoment(tapMoment);
    });
  }

  private get buttons(): (HomeButtonKind & { button: Button })[] {
    // The keys of the table are names of children. A key without a child yields an empty array,
    // which `flatMap` drops, so callers never meet a missing button.
    return Object.entries(homeButtonKinds).flatMap(([name, kind]) => {
      const button = this.child<Button>(name);
      return button ? { ...kind, button } : [];
    });
  }

  private initButtons(): void {
    for (const { button, open, func, hintTypes } of this.buttons) {
      // The `true` makes a locked function answer the press with a tip; its false result then
      // keeps `open` from running. Buttons without `func` open at once.
      button.on('click', () => (!func || UnlockMgr.inst.checkUnlock(func, true)) && open());
      if (hintTypes) button.child<RedHintCom>('red_hint')?.addHintTypes(hintTypes(), func);
    }
  }

  /**
   * Runs again with each newly passed stage, so a button unlocks while the page is in view.
   */
  @observes(() => StageMgr, 'maxPassedStageId')
  protected updateLocks(): void {
    for (const { button, func } of this.buttons) {
      setOwnPage(button, 'lock', !func || UnlockMgr.inst.checkUnlock(func) ? 1 : 0);
    }
  }

  @observes(() => Player, 'name')
  protected updateName(name: string): void {
    setOwnText(this, '_name', shownName(name));
  }

  @observes(() => Leader, 'level', 'career')
  protected updateRole(): void {
    const { level, career } = Leader.inst;
    this.m_level.text = `${level}级 ${getCareerName(career)}`;
    this.m_avatar.icon = Leader.inst.getRoleAvatar();
    this.m_exp.max = Leader.inst.maxExp;
  }

  @observes(() => ResourceMgr, 'exp')
  protected updateExp(exp: number, before?: number): void {
    // Set here as well as in `updateRole`, and before the value, so that the experience is not
    // measured against the limit of an earlier level, whichever observer runs first.
    this.m_exp.max = Leader.inst.maxExp;
    // Without an earlier value there is nothing to move from, so the bar is set directly; later
    // changes glide there in 0.1 seconds.
    if (before === undefined) this.m_exp.value = exp;
    else this.m_exp.tweenValue(exp, 0.1);
    // The effect accompanies only a real change, and only while BuffMgr reports an experience
    // buff.
    if (before !== undefined && BuffMgr.inst.isExp()) this.tra_exp.play();
  }

  /** At home the hero lacks nothing. */
  @observes(() => PlayerChar, 'propSig')
  protected updatePools(): void {
    const hero = Leader.inst.playerChar;
    fill(this.m_hp, hero.getPropVal('THP'));
    // Which resource fills the second bar depends on the career, so the property for its maximum
    // is looked up.
    fill(this.m_sp, hero.getPropVal(resourceOf(hero.career).max));
  }

  protected override cleanUp(): void {
    for (const observer of this.observers) ModelBinding.unbindAll(observer);
    super.cleanUp();
  }
}

/**
 * Makes a bar full: an amount of 350 reads as 350 of 350.
 */
function fill(bar: ProgressBar, amount: number): void {
  bar.max = amount;
  bar.value = amount;
}
