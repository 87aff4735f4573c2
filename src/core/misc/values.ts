// Small helpers that every area calls, models included: nothing here opens a screen.
import { Color, Vec2 } from '../../framework/geometry';
import { random } from '../../framework/random';
import { isTextId } from '../../framework/text';
import { TipToaster } from '../../framework/tips';
import { sentText } from '../config/text';

export { format as formatStr } from '../../framework/text';

/** Ends when the player has pressed the button. Without a label the panel's own is shown. */
export function alert(text: string, okLabel?: string): Promise<void> {
  return TipToaster.inst.alert(text, okLabel);
}

/** True when the player accepts. */
export function confirm(text: string, okLabel = '确定', cancelLabel = '取消'): Promise<boolean> {
  return TipToaster.inst.confirm(text, okLabel, cancelLabel);
}

const longestLong = 2n ** 64n - 1n;

/** An id typed as text, as messages carry it; null for what is no such number. */
export function stringToLong(text: string | null | undefined): bigint | null {
  if (!text || !/^\d+$/.test(text)) return null;
  const value = BigInt(text);
  return value <= longestLong ? value : null;
}

/** Every id, amount and time of a 64-bit field; exact up to 2^53. */
export function longToNumber(value: bigint | number | null | undefined): number {
  return Number(value ?? 0);
}

/** What was spent on, in words: some reasons are the id of a text. */
export function wrapReason(reason: string): string {
  return (isTextId(reason) && sentText(reason)) || reason;
}

const rareColors = ['ffffff', 'ffffff', '0066ff', 'ff33ff', 'ffff00', 'ff9900', 'E33C64', '00CCCC'];

/** Six hexadecimal digits, for "#c" of the colour markup. */
export function rare2ColorStr(rare: number): string {
  return rareColors[rare] ?? 'ffffff';
}

/** In the order of the elements, the first for none. */
const elementColors = ['ffffff', 'ffffff', '98f5ff', 'ffa500', 'fff68f', '9400d3', '1e90ff'];

export function elemental2Color(element: number): Color {
  return Color.fromHex(elementColors[element] ?? 'ffffff');
}

/** Every spot of the ring is equally likely. */
export function randomPointInRing(
  centre: { x: number; y: number },
  innerRadius: number,
  outerRadius: number,
): Vec2 {
  const angle = 2 * Math.PI * random.next();
  const [inner, outer] = [innerRadius ** 2, outerRadius ** 2];
  const radius = Math.sqrt(inner + (outer - inner) * random.next());
  return new Vec2(centre.x + radius * Math.cos(angle), centre.y + radius * Math.sin(angle));
}
