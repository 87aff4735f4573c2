// How a status comes onto a fighter, is renewed, gains and loses stacks, and goes.
import { clock } from '../../../framework/clock';
import { StEffectTiming, TriggerTiming } from '../../../hero/skill/consts';
import { isDue, nowSec } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { StatusComponent } from '../../world/stores';
import { RepeatType } from '../consts';
import { calcShieldBase } from './formulas';
import type { Occasion } from './moment';
import type { StCtrl } from './st_ctrl';
import { Status } from './status';
import type { StatusDef } from './status_def';

/** Its source is who gives the status. */
type Gift = Occasion & { readonly source: CombatUnit };

/** No bonus makes a cooldown shorter, in seconds. */
const SHORTEST_CD = 0.2;
/** In `overwrite` these words stand for every status of a type. */
const typeByWord = new Map([
  ['buff', 1],
  ['debuff', 2],
]);

export function addStatus(def: StatusDef, owner: CombatUnit, du: number, level: number, gift: Gift): boolean {
  if (refuses(owner, def)) return false;
  const duration = du || (def.maxDu > 0 ? def.maxDu + gift.source.getPropVal('SK_ST_DU', def.id) : def.maxDu);
  for (const entry of def.row.overwrite) takeOff(entry, owner);

  const carried = owner.getStatus(def.id);
  if (carried && !(def.row.repeat_type in RepeatType)) return false;
  const status = carried ?? new Status(def, owner, gift.source, gift.skill, level, duration);
  if (carried) repeat(carried, duration, level, gift);
  else begin(status, owner, gift);

  if (def.maxCd > 0 && owner.liveEntity) owner.statusGainCd.set(def.id, nowSec() + status.maxCd);
  // Its own action may have ended it already.
  if (!status.owner) return true;
  // One that was given before the battle comes to the controller only now.
  if (!controllerOf(status)?.getSt(def.id)) controllerOf(status)?.addSt(status);
  owner.tryPlayStatusEff(status, StEffectTiming.GAIN);
  owner.tryPlayStatusEff(status, StEffectTiming.DU);
  return true;
}

export function delStatus(id: string, owner: CombatUnit, notify = true): void {
  if (owner.entity?.expired) return;
  const status = owner.delStatus(id, notify);
  if (!status) return;
  owner.onStatusDel(id);
  status.def.trigger(status, TriggerTiming.DelSt);
  owner.removeColorModify(status.uuid);
  owner.world?.summonMgr.onStatusRemoved(status.uuid);
  status.owner = null;
  owner.removePropModify(id);
}

/** Up to its cap; there a shield only fills up again. */
export function addStacks(status: Status, count: number, occasion: Occasion): void {
  if (count <= 0 || !status.owner) return;
  const { def, from } = status;
  const { depth_max } = def.row;
  const raised = depth_max > 0 ? depth_max + from.getPropVal('SK_ST_DEP', def.id) : 0;
  const cap = raised > 0 ? raised : Number.POSITIVE_INFINITY;
  if (status.depth >= cap) refillShield(status, count, occasion);
  else setDepth(status, Math.min(status.depth + count, cap), occasion, () => growShield(status, occasion));
}

/** One at a time; with the last the status goes. A shield keeps its size. */
export function takeStacks(status: Status, count: number, occasion: Occasion): void {
  for (let taken = 0; taken < count && status.depth > 0 && status.owner; taken++) {
    setDepth(status, status.depth - 1, occasion);
  }
  if (status.depth === 0) status.del();
}

function refuses(owner: CombatUnit, def: StatusDef): boolean {
  if (owner.entity?.expired || def.row.exclude.some(id => owner.getStatus(id))) return true;
  const blockedUntil = owner.liveEntity && owner.statusGainCd.get(def.id);
  return !!blockedUntil && !isDue(nowSec(), blockedUntil);
}

function takeOff(entry: string, owner: CombatUnit): void {
  const type = typeByWord.get(entry);
  for (const status of owner.sts) if (type ? status.def.row.type === type : status.id === entry) status.del();
}

function begin(status: Status, owner: CombatUnit, gift: Gift): void {
  const { def } = status;
  measure(status, gift);
  owner.addStatus(status);
  controllerOf(status)?.addSt(status);
  act(status, TriggerTiming.AddSt, gift);
  if (def.row.depth_max > 0) addStacks(status, 1, gift);
  if (def.tint) status.owner?.applyColorModify(status.uuid, def.tint);
}

/** A stack stays that of whoever gave the first; anything else changes hands. */
function repeat(status: Status, duration: number, level: number, gift: Gift): void {
  status.du = duration;
  status.level = level;
  if (status.def.row.repeat_type === RepeatType.Stack) {
    addStacks(status, 1, gift);
    return;
  }
  status.from = gift.source;
  status.skill = gift.skill;
  measure(status, gift);
  if (status.def.isShield) status.applyOrder = clock.now();
}

/** Cooldown and shield depend on who gives it. */
function measure(status: Status, gift: Gift): void {
  const { def, from } = status;
  if (def.maxCd > 0) {
    const bonus = from.getPropVal('SK_ST_CD', def.id);
    status.maxCd = Math.max(SHORTEST_CD, def.maxCd + bonus);
  }
  status.shieldMax = calcShieldBase(status, gift);
  status.shieldRemaining = status.shieldMax;
}

function setDepth(status: Status, depth: number, occasion: Occasion, onChanged?: () => void): void {
  act(status, TriggerTiming.PreStDepth, occasion);
  if (!status.owner) return;
  status.depth = depth;
  controllerOf(status)?.addSt(status);
  onChanged?.();
  act(status, TriggerTiming.AftStDepth, occasion);
}

function growShield(status: Status, occasion: Occasion): void {
  const size = calcShieldBase(status, occasion) * status.depth;
  status.shieldRemaining = Math.min(size, status.shieldRemaining + Math.max(0, size - status.shieldMax));
  status.shieldMax = size;
}

function refillShield(status: Status, count: number, occasion: Occasion): void {
  const base = calcShieldBase(status, occasion);
  status.shieldMax ||= base * status.depth;
  status.shieldRemaining = Math.min(status.shieldMax, status.shieldRemaining + base * count);
}

/** At the moments of its own coming and stacking there is no value in question. */
function act(status: Status, timing: TriggerTiming, { skill, target, source }: Occasion): void {
  status.def.trigger(status, timing, skill, target, 0, {}, source);
}

function controllerOf(status: Status): StCtrl | undefined {
  return status.owner?.liveEntity?.getComData(StatusComponent);
}
