// The blocks of text on the card of a piece.
import { inPercent } from './calc_desc';
import type { Equip } from './equip';
import type { EquipWear } from './equip_wear';

/** The lines that are there, under a grey heading; "" without any. */
export function block(heading: string, lines: readonly (string | false)[]): string {
  const text = lines.filter(Boolean).join('\n');
  return text && `[color=#999999]- ${heading} -[/color]\n${text}\n`;
}

export function baseBlock(eq: Equip): string {
  const { DMG, AMR, BLC, BLK, DMI, ASI, CHC, APS } = eq;
  const dps = eq.getEqDps();
  const whole = (value: number) => value.toFixed(0);
  const perHit = (value: number) => whole(value / (APS || 1));
  const percent = (value: number) => `${(100 * value).toFixed(1)}%`;
  const share = (label: string, value: number) => value > 0 && `${label}：${inPercent(value)}%`;
  return block('基础', [
    // The sum is rounded: that alone does not count as raised.
    DMG > 0 && raisable('伤害', perHit(dps), dps > Math.round(DMG) && perHit(DMG)),
    AMR > 0 && raisable('护甲', whole(eq.getEqAmr()), eq.getEqAmr() > AMR && whole(AMR)),
    BLC > 0 && raisable('格挡几率', percent(eq.getEqBlc()), eq.getEqBlc() > BLC && percent(BLC)),
    BLK > 0 && raisable('格挡比例', percent(eq.getEqBlk()), eq.getEqBlk() > BLK && percent(BLK)),
    share('伤害加成提高', DMI),
    share('攻击速度提高', ASI),
    share('暴击几率提高', CHC),
    APS > 0 && `攻击频率：${APS.toFixed(2)}`,
    DMG > 0 && APS > 0 && `秒伤：${dps.toFixed(1)}`,
  ]);
}

/** A value that affixes have raised stands out, with what it was before. */
function raisable(label: string, value: string, before: string | false): string {
  return before ? `[color=#00ffff]${label}：${value}(${before})[/color]` : `${label}：${value}`;
}

/** How much of a set this wear set holds, and what that gives. */
export function setBlock(setId: number, wear: EquipWear | undefined): string {
  const set = wear?.getEquipSet(setId);
  return set ? `\n[color=#ffff66]- ${set.name} -[/color]\n${set.desc}\n` : '';
}
