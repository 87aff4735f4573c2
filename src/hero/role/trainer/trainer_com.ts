/*
 * Lists the trainer's services as cards and opens the one tapped. A card's place in the list is
 * its Service value, on which both the tap handler and buttonOf rely, so the enum and the list
 * must keep the same order. init attaches the handlers, sizes the cards and binds to the stage,
 * whose progress prompts a new look at the lock of the gem card.
 */
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { UnlockMgr } from '../../../features/home/unlock_mgr';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { GemAdvOpView } from '../../../gems_crafting/gem/workshop/gem_adv_op_view';
import { Button } from '../../../kit/controls/button';
import { build } from '../../../kit/packages/binding';
import { StageMgr } from '../../../modes/stage/stage_mgr';
import { UI_trainer_com } from '../../../screen_bindings/home';
import { HintType } from '../../../screens/hint/hint_type';
import type { RedHintCom } from '../../../screens/hint/red_hint_com';
import { setOwnPage } from '../../../screens/own_members';
import { load as loadSkill } from '../../skill/package';
import { Leader } from '../leader';
import { CareerLevelView } from './career_level_view';

/** By their places in the list. */
enum Service {
  CareerLevel,
  Gems,
}

/** The trainer's page of the main window. */
export class TrainerCom extends UI_trainer_com {
  static override create(): TrainerCom {
    return build(TrainerCom.URL, TrainerCom);
  }

  init(): void {
    this.buttonOf(Service.CareerLevel)?.child<RedHintCom>('red_hint')?.addHintType(HintType.HtCareerLevel);
    this.m_func_list.on('clickItem', (button: Button) => this.enter(this.m_func_list.indexOf(button)));
    this.m_func_list.on('resize', this.fillPage, this);
    this.fillPage();
    ModelBinding.bind(this, Leader.inst.stage);
  }

  /** The cards share whatever height the phone leaves them. */
  private fillPage(): void {
    const { children: cards, height, lineGap } = this.m_func_list;
    // With 3 cards, height 580 and gap 20: 600 / 3 - 20 = 180, and 3 * 180 + 2 * 20 fills the 580
    // again. An empty list skips the division.
    for (const card of cards) card.height = (height + lineGap) / cards.length - lineGap;
    this.m_func_list.updateBounds();
  }

  private buttonOf(service: Service): Button | null {
    const cell = this.m_func_list.cellAt(service);
    return cell instanceof Button ? cell : null;
  }

  private async enter(service: Service): Promise<void> {
    // Cards beyond the two named places only bring the tip. The career screen waits for the skill
    // package and stays shut when loading yields false.
    if (service === Service.Gems) await GemAdvOpView.open();
    else if (service !== Service.CareerLevel) TipToaster.inst.tip('暂未开放');
    else if (await loadSkill()) await ScreenManager.inst.open(CareerLevelView);
  }

  @observes(() => StageMgr, 'maxPassedStageId')
  protected showGemLock(): void {
    // The stage id only triggers this method; UnlockMgr decides about the lock.
    const button = this.buttonOf(Service.Gems);
    if (button) setOwnPage(button, 'lock', UnlockMgr.inst.checkUnlock(UnlockFuncId.GEM) ? 1 : 0);
  }
}
