import { decimal, thousands } from '../../framework/text';
import type { ProgressBar } from '../../kit/controls/progress_bar';

/** Lets a bar of experience read "1,200 / 4,800 (25%)". */
export function showExpAsNumbers(bar: ProgressBar): void {
  bar.wrapPercentCb = ratio =>
    `${thousands(bar.value)} / ${thousands(bar.max)} (${decimal(100 * ratio, 2)}%)`;
}
