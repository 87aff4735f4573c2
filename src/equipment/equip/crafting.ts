// The requests that change a piece itself. Their answers carry the new state; no push follows.
import { sdkStatisticBehavior } from '../../core/native/analytics';
import { request, requestReply } from '../../core/network/request';
import { Leader } from '../../hero/role/leader';
import { MessageID } from '../../messages/message_id_pb';
import type { Affix } from './affix';
import { Equip, type EquipRecord } from './equip';
import { EquipMgr } from './equip_mgr';

function target(eq: Equip): { EqId: number; WearPos: number } {
  return { EqId: eq.id, WearPos: eq.wearPos };
}

function onCrafted(eq: Equip): void {
  eq.attrRefreshSig++;
  if (!eq.isWorn) return;
  Leader.inst.recalculate();
  EquipMgr.inst.checkAllEqCmpHint();
}

/** False without a record. `use` names the craft for the analytics. */
function takeResult(eq: Equip, record: EquipRecord | null | undefined, use?: string): boolean {
  if (!record) return false;
  EquipMgr.inst.updateEquip(record);
  onCrafted(eq);
  if (use) sdkStatisticBehavior('Frequency_uses', { uses: use });
  return true;
}

/** Raises its rarity. */
export async function hardenEquip(eq: Equip): Promise<boolean> {
  return takeResult(
    eq,
    await requestReply('hardenEquip', MessageID.C2S_HARDEN_EQUIP, target(eq)),
    '装备淬火',
  );
}

export async function upgradeEquip(eq: Equip): Promise<boolean> {
  return takeResult(
    eq,
    await requestReply('upgradeEquip', MessageID.C2S_UPGRADE_EQUIP, target(eq)),
    '装备升级',
  );
}

/** Takes all upgrades back. */
export async function cleanUpgradeEquip(eq: Equip): Promise<boolean> {
  return takeResult(
    eq,
    await requestReply('cleanUpgradeEquip', MessageID.C2S_CLEAN_UPGRADE_EQUIP, target(eq)),
  );
}

/** Re-rolls that are paid and not yet decided. */
const openRolls = new WeakMap<Equip, { readonly roll: Equip; readonly magicCnt: number }>();

/**
 * The piece as saving would make it now: upgrades stay with the piece. Hardening voids a roll, and so does a later one
 * whose answer was lost: saving would keep what was never shown.
 */
export function openRollOf(eq: Equip | null): Equip | undefined {
  const open = eq && openRolls.get(eq);
  const isOpen = open && open.roll.rare === eq.rare && open.magicCnt === eq.magicCnt;
  return isOpen ? open.roll.withUpgrades(eq.upgradeCnt) : undefined;
}

/** Rolls all affixes anew. Gives the piece as it would be, until `saveMagicEquip` keeps or drops that. */
export async function magicEquip(eq: Equip): Promise<Equip | null> {
  const reply = await requestReply('magicEquip', MessageID.C2S_MAGIC_EQUIP, target(eq));
  if (reply?.CurEqData) EquipMgr.inst.updateEquip(reply.CurEqData);
  if (!reply?.EqData) return null;
  const roll = Equip.from({ ...reply.EqData, AffBookIds: eq.affBookIds });
  openRolls.set(eq, { roll, magicCnt: eq.magicCnt });
  return roll;
}

export async function saveMagicEquip(eq: Equip, save: boolean): Promise<boolean> {
  const reply = await requestReply('saveMagicEquip', MessageID.C2S_SAVE_OR_DROP_MAGIC, {
    ...target(eq),
    Save: save,
  });
  // Dropping always leads on: after a lost answer the server may hold no roll any more, and refuse both choices.
  if (reply || !save) openRolls.delete(eq);
  takeResult(eq, reply?.EqData);
  return reply !== null;
}

/** Asks for others that could take the place of one affix; they wait in `lastRefineAffixs`. */
export async function refineEquip(eq: Equip, affix: Affix): Promise<boolean> {
  const message = { ...target(eq), CurAffix: affix.packMsg() };
  const reply = await requestReply('refineEquip', MessageID.C2S_REFINE_EQUIP, message);
  if (!reply?.NewAffixs.length) return false;
  const refined = current(eq, affix);
  eq.lastRefineAffixs = eq.makeAffixes(reply.NewAffixs);
  eq.refinedAffix ??= refined;
  refined.refineCnt++;
  eq.onAffixChanged();
  eq.calcEqCmpHint();
  onCrafted(eq);
  return true;
}

/** `choice` counts the offered affixes from 0. */
export async function saveRefineAffix(eq: Equip, affix: Affix, choice: number): Promise<boolean> {
  const message = { ...target(eq), CurAffix: { ...affix.packMsg(), UpgradeCnt: 0 }, ChooseIdx: choice };
  const chosen = (await requestReply('saveRefineAffix', MessageID.C2S_SUB_REFINE_AFFIX, message))?.NewAffix;
  if (!chosen) return false;
  for (const each of new Set([affix, current(eq, affix)])) each.updateConfId(chosen.ConfigId, chosen.Float);
  eq.lastRefineAffixs = [];
  eq.onAffixChanged();
  eq.calcEqCmpHint();
  onCrafted(eq);
  return true;
}

/** Keeps the old affix. */
export async function delRefineAffix(eq: Equip): Promise<boolean> {
  const done = await request('delRefineAffix', MessageID.C2S_DEL_REFINE_AFFIX, target(eq));
  if (done) eq.lastRefineAffixs = [];
  return done;
}

/** Every record of a piece makes its affixes anew, so the one that a screen holds may be out of date. */
function current(eq: Equip, affix: Affix): Affix {
  return eq.affixs.find(({ idx }) => idx === affix.idx) ?? affix;
}
