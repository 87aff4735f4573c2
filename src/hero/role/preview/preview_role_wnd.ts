/*
 * Shows another player's hero in a single window. The static open fetches the role, loads the
 * equipment, gem and skill packages, and hands a new PreviewRole to the screen manager. The open
 * of the instance fills the texts and cells from that object before it passes it on to the base
 * class. The click handlers keep the same object, so pieces, plans and the copied code all come
 * from the role as it was fetched.
 */
import { SkillDef } from '../../../battle/skills/skill_def';
import { copyAndTell } from '../../../core/misc/clipboard';
import { formatStr } from '../../../core/misc/values';
import { fetchReply } from '../../../core/network/request';
import { load as loadEquip } from '../../../equipment/equip';
import { SLOT_NAMES } from '../../../equipment/equip/cells/equip_com';
import { EquipPos, POS_KEYS } from '../../../equipment/equip/positions';
import { EquipInfoWnd } from '../../../equipment/equip/windows/equip_info_wnd';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { load as loadGem } from '../../../gems_crafting/gem';
import { slotIndexes } from '../../../gems_crafting/gem/gem_places';
import { MessageID } from '../../../messages/message_id_pb';
import { UI_player_info_wnd } from '../../../screen_bindings/common';
import type { UI_preview_equip_com } from '../../../screen_bindings/equip';
import { MIN_ROLE_SKILL_POS } from '../../skill/consts';
import { load as loadSkill } from '../../skill/package';
import { SpPreviewWnd } from '../../skill/specialize/sp_preview_wnd';
import { showPosition } from './preview_cell';
import { PreviewRole } from './preview_role';

/** What another player's hero wears and casts. */
export class PreviewRoleWnd extends UI_player_info_wnd {
  /** Fetches the role and shows it; nothing is shown when the server does not give it. */
  static async open(uid: bigint, career: number): Promise<void> {
    const wanted = { Uid: uid, RoleCareer: career };
    const reply = await fetchReply('PreviewRoleWnd', MessageID.C2S_FETCH_PLAYER_ROLE, wanted);
    // The packages load one after another, and the first that gives false ends the chain, so the
    // window never opens without them.
    if (reply && (await loadEquip()) && (await loadGem()) && (await loadSkill())) {
      await ScreenManager.inst.open(PreviewRoleWnd, new PreviewRole(reply));
    }
  }

  override async open(role: PreviewRole): Promise<void> {
    this.showBrief(role);
    this.showEquipment(role);
    this.showSkills(role);
    // The code is built at the click, not when the window opens.
    this.m_btn_specialize_copy.on('click', () => copyAndTell(role.spWear.serialize()));
    await super.open(role);
  }

  private showBrief({ uid, name, level, plevel, career }: PreviewRole): void {
    const brief = this.m_prop;
    brief.m_id.text = formatStr('UID：{0}', uid);
    brief.m_name.text = name;
    brief.m_LVL.m_value.text = String(level);
    brief.m_PLV.m_value.text = String(plevel);
    // Careers count from 1 and the controller's pages from 0: career 2 selects page 1.
    brief.m_char.ctr_career.selectedIndex = career - 1;
    brief.m_txt.text = '';
  }

  private showEquipment(role: PreviewRole): void {
    for (const key of POS_KEYS) {
      const pos = EquipPos[key];
      const cell = this.child<UI_preview_equip_com>(SLOT_NAMES[key]);
      // A position without a cell in this window is passed over.
      if (!cell) continue;
      showPosition(cell, role, pos);
      // The position is kept, not what the cell shows: an off hand that only repeats a two-handed
      // weapon opens nothing.
      cell.on('click', () => openPiece(role, pos));
    }
  }

  private showSkills(role: PreviewRole): void {
    const cells = [this.m_skill1, this.m_skill2, this.m_skill3, this.m_skill4, this.m_skill5];
    cells.forEach((cell, index) => {
      // The cells follow the slots in order from the lowest one: if that is 3, the second cell
      // shows slot 4. An empty slot counts as skill 0.
      const skId = role.pos2SkId.get(MIN_ROLE_SKILL_POS + index) ?? 0;
      cell.showIcon(SkillDef.getSkillDef(skId)?.url ?? '');
      cell.onTap = () => openPlan(role, skId);
    });
  }
}

function openPiece({ eqWear, gemWear }: PreviewRole, pos: EquipPos): void {
  const piece = eqWear.getEquipByPos(pos);
  // An empty socket gives an empty array, which flatMap drops: three sockets with one gem make a
  // list of one.
  const gems = slotIndexes(pos).flatMap(idx => gemWear.getGemByPosAndIdx(pos, idx) ?? []);
  if (piece) void EquipInfoWnd.open(null, piece, true, gems);
}

function openPlan({ skId2SpData, career }: PreviewRole, skId: number): void {
  const plan = skId2SpData.get(skId);
  // The void lets the window open without waiting for it.
  if (plan) void ScreenManager.inst.open(SpPreviewWnd, plan, career);
  else if (skId > 0) TipToaster.inst.tip('该技能未设定专精！');
}
