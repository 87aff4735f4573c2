/*
 * Upgrades the shared piece for its costs, or wipes its upgrades for jade. A piece enters through
 * bindEquip and goes to the Workpiece, which hands it to draw. Both actions read it back from
 * there, test what can be tested locally, leave the change itself to EquipMgr and tell the outcome
 * in a tip.
 */
import { confirmRes } from '../../../core/misc/dialogs';
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import type { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { TipToaster } from '../../../framework/tips';
import { needResource } from '../../../modes/admission';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_enchanter_levelup_com } from '../../../screen_bindings/camp';
import { onEveryPress, onPress } from '../../../screens/press';
import { Workpiece } from '../workpiece';
import { type LevelupAffixItemCom, levelupAffixItemComPool } from './levelup_affix_item_com';
import { showPieceHead } from './piece_head';

/**
 * Used for the question and for the check after it, so the price shown is the price tested.
 */
const RESET_JADE = 100;
const NO_PIECE = '你还没有选择要强化的装备！';

/** The enchanter's page on which a piece is upgraded, which strengthens its affixes. */
export class LevelupCom extends UI_enchanter_levelup_com {
  /** Set by the screen, whose pages share their piece. */
  choosePiece: () => Promise<void> = async () => {};
  private readonly piece = new Workpiece(this, piece => this.draw(piece));

  override onConstruct(): void {
    super.onConstruct();
    this.m_list_affixs.pool = levelupAffixItemComPool;
    for (const button of [this.m_equip_com, this.m_btn_select, this.m_btn_change]) {
      onPress(button, () => this.choosePiece());
    }
    onEveryPress(this.m_btn_confirm, () => this.upgrade());
    onPress(this.m_btn_reset, () => this.reset());
  }

  bindEquip(piece: Equip): void {
    this.piece.take(piece);
    this.m_equip_com.tra_light.play();
  }

  private draw(piece: Equip | null): void {
    showPieceHead(this, piece);
    // Without a piece only the head is redrawn; the list, the count and the costs keep their last
    // content.
    if (!piece) return;
    const affixes = piece.getUpgradeAffixs();
    // The renderer reads this call's own array, so it is replaced before the count is set;
    // otherwise rows drawn on that change could read the previous piece's affixes.
    this.m_list_affixs.renderItem = (index, cell: LevelupAffixItemCom) => cell.bindAffix(affixes[index]);
    this.m_list_affixs.itemCount = affixes.length;
    this.m_times.text = formatStr('已强化{0}/{1}次', piece.upgradeCnt, piece.maxUpgradeCnt);
    // With a maximum of 5, a count of 4 gives 0 and a count of 5 gives 1.
    this.ctr_max.selectedIndex = piece.upgradeCnt >= piece.maxUpgradeCnt ? 1 : 0;
    fillCostList(this.m_list_cost, piece.getUpgradeNeeds());
  }

  private async upgrade(): Promise<boolean> {
    const piece = this.piece.current;
    if (!mayUpgrade(piece)) return false;
    // The local keeps hold of the upgraded piece, so the tip gives its level even if another one
    // is chosen during the wait.
    const done = await EquipMgr.inst.upgradeEquip(piece);
    TipToaster.inst.tip(done ? `强化成功！当前+${piece.upgradeCnt}` : '强化失败');
    return done;
  }

  private async reset(): Promise<void> {
    const piece = this.piece.current;
    if (!piece) return TipToaster.inst.tip(NO_PIECE);
    if (piece.upgradeCnt === 0) return TipToaster.inst.tip('该装备还没有强化过！');
    const question = '是否重置该装备的强化等级？重置后将失去已有的强化效果。';
    if (!(await confirmRes(question, ResType.T_JADE, RESET_JADE, true))) return;
    // Jade is tested only after the player has agreed, just before the request.
    if (!needResource(ResType.T_JADE, RESET_JADE)) return;
    TipToaster.inst.tip((await EquipMgr.inst.cleanUpgradeEquip(piece)) ? '已重置' : '重置失败');
  }
}

/** Tells the player what stands in the way. */
function mayUpgrade(piece: Equip | null): piece is Equip {
  // The maximum comes before the costs, so a fully upgraded piece gets the tip about its limit and
  // its costs are not looked at. A true result also tells the caller that the piece is not null.
  if (piece && piece.upgradeCnt < piece.maxUpgradeCnt) return checkCosts(piece.getUpgradeNeeds());
  TipToaster.inst.tip(piece ? '该装备已达到最大强化次数！' : NO_PIECE);
  return false;
}
