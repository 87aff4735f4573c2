import { Color } from '../../framework/geometry';
import { Career } from '../role/career';

/** Whom a skill is for, seen from its caster. */
export enum TargetType {
  MySide = 100,
  /** The caster's side without himself. */
  Friend = 101,
  Self = 102,
  /** The hero. */
  Leader = 103,
  EnemySide = 210,
  Any = 220,
}

/** The moments at which statuses act. */
export enum TriggerTiming {
  /** A cast begins. */
  PreSkill = 1,
  /** The damage of a skill is known, before the target's defences. */
  AftSkill = 2,
  /** Before the dodge. */
  PreHit = 3,
  /** A hit did damage, and its target lives. How much, only `AftDmg` tells. */
  AftHit = 4,
  /** The chance of a critical hit. */
  PreCritical = 5,
  /** The damage that the target's defences left. */
  PreDmg = 7,
  AftDmg = 8,
  /** The target's chance to block. */
  PreBlk = 9,
  AftBlk = 10,
  /** The target's chance to dodge. */
  PreDodge = 11,
  AftDodge = 12,
  /** The damage that the carrier is about to take. */
  PreHurt = 13,
  AftHurt = 14,
  PreKill = 15,
  AftKill = 16,
  /** Thorns. */
  PreTrs = 17,
  AftTrs = 18,
  /** The chance of a splash. */
  PreAoe = 19,
  AftAoe = 20,
  PreDose = 21,
  AftDose = 22,
  PreHeal = 23,
  AftHeal = 24,
  /** Damage that has reached the carrier, before his shields. */
  PreDhp = 25,
  /** The price of a skill. */
  PreCost = 26,
  /** Extra damage. */
  PreEdm = 27,
  /** The bonus of a critical hit. */
  PreChd = 28,
  PreBlc = 95,
  /** Armour and resistance, before they are broken. */
  PreBka = 96,
  PreBke = 97,
  /** The carrier's hit was dodged. */
  AftDmgDodge = 98,
  /** The carrier would die; a result other than 0 keeps him alive. */
  PreDie = 99,
  /** The passive skills were cast at the start of a battle. */
  AftStart = 100,
  /** The status itself comes, goes, and changes its depth. */
  AddSt = 101,
  DelSt = 102,
  PreStDepth = 103,
  AftStDepth = 104,
  FightStart = 201,
  FightEnd = 202,
  /** The last execution of a cast has ended. */
  ExecEnd = 203,
  /** Every period of the status. */
  Interval = 999,
}

/** They never come, so no row may name them. */
export const silentTimings: readonly TriggerTiming[] = [
  TriggerTiming.PreDose,
  TriggerTiming.AftDose,
  TriggerTiming.PreBlc,
  TriggerTiming.FightStart,
  TriggerTiming.FightEnd,
];

/** At these there is a value in question that a status can change. */
export const valuedTimings: readonly TriggerTiming[] = [
  TriggerTiming.AftSkill,
  TriggerTiming.PreHit,
  TriggerTiming.PreCritical,
  TriggerTiming.PreDmg,
  TriggerTiming.PreBlk,
  TriggerTiming.PreDodge,
  TriggerTiming.PreHurt,
  TriggerTiming.PreTrs,
  TriggerTiming.PreAoe,
  TriggerTiming.PreHeal,
  TriggerTiming.PreDhp,
  TriggerTiming.PreCost,
  TriggerTiming.PreEdm,
  TriggerTiming.PreChd,
  TriggerTiming.PreBka,
  TriggerTiming.PreBke,
  TriggerTiming.PreDie,
];

/** At these there is a value in question that conditions and shares can read. */
export const toldTimings: readonly TriggerTiming[] = [
  ...valuedTimings.filter(timing => timing !== TriggerTiming.PreDie),
  TriggerTiming.AftDmg,
  TriggerTiming.AftHurt,
];

export enum SkillType {
  ACTIVE = 1,
  PASSIVE = 2,
}

/** Tiers of skills. */
export enum Stype {
  NONE = 0,
  /** In a slot it replaces the attack with the main hand. */
  BAS = 1,
  ADV = 2,
  ULT = 3,
  AST = 4,
  SPC = 5,
}

/** Where the effect of a status is drawn. */
export enum StEffectPos {
  TOP = 1,
  BODY = 2,
  BOT = 3,
}

/** When it is drawn. */
export enum StEffectTiming {
  /** As long as the status lasts. */
  DU = 1,
  /** Each time it acts. */
  EFF = 2,
  GAIN = 3,
}

/** Attacks with main and off hand. */
export const ATK_SKILL_MAIN = 10010;
const ATK_SKILL_OFF = 10020;
const ATK_SKILL_MAGE = 10150;

/** Slots of the skill bar: both attacks, then what the player chooses. */
export const ATK_MAIN_POS = 1;
export const ATK_OFF_POS = 2;
export const MIN_ROLE_SKILL_POS = 3;
export const MAX_ROLE_SKILL_POS = 7;

/** Icons of thorns and splash. */
export const TRS_ICON_URL = 'skill/1';
export const AOE_ICON_URL = 'skill/2';
/** Of the damage that statuses do. */
export const stDmgColor = new Color(220, 20, 60);

const stypeNames: Readonly<Record<number, string | undefined>> = {
  [Stype.BAS]: '基础',
  [Stype.ADV]: '进阶',
  [Stype.ULT]: '终极',
  [Stype.AST]: '辅助',
  [Stype.SPC]: '特殊',
};

export function getStypeName(stype: number): string {
  return stypeNames[stype] ?? '';
}

export function isMainAtkSk(skillId: number): boolean {
  return skillId === ATK_SKILL_MAIN || skillId === ATK_SKILL_MAGE;
}

export function isOffAtkSk(skillId: number): boolean {
  return skillId === ATK_SKILL_OFF;
}

export function getMainAtkSkId(career: Career): number {
  return career === Career.MAGE ? ATK_SKILL_MAGE : ATK_SKILL_MAIN;
}

/** 0 for careers that attack with one hand only. */
export function getOffAtkSkId(career: Career): number {
  return career === Career.HUNTER ? ATK_SKILL_OFF : 0;
}

let uuid = 0;

/** Tells each status on a fighter from all others. */
export function genUUID(): number {
  return ++uuid;
}
