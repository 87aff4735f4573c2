// Fills the templates of the tables: "攻击速度提高{$value*100}%".
import { calc } from '../../framework/calc';
import { decimal } from '../../framework/text';

/** One number, or the lowest and the highest of a range. A number may come as text. */
export type DescValue = number | string | readonly number[];

/** An expression that cannot be worked out prints as 0. */
export function calcDesc(template: string, value: DescValue, skillLevel = 1, forceInt = false): string {
  const values = typeof value === 'object' ? value : [value];
  return template
    .replace(/\$sklv|\$SKLV/g, String(skillLevel))
    .replace(/\{([^}]*)\}(%?)/g, (_, expression: string, percent: string) => {
      const results = values.map(one => evaluate(expression.replaceAll('$value', String(one))));
      return results.map(result => print(result, forceInt, percent ? 2 : 1)).join(' - ') + percent;
    })
    .replaceAll('$value', values.join('到'));
}

function evaluate(expression: string): number {
  try {
    return calc(expression);
  } catch {
    return 0;
  }
}

function print(result: number, forceInt: boolean, decimals: number): string {
  return forceInt ? String(Math.round(result)) : decimal(result, decimals);
}

/** 0.07 is 7, without the last digits that binary fractions leave. */
export function inPercent(fraction: number): number {
  return Number((100 * fraction).toPrecision(12));
}
