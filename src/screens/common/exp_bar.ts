/*
 * Sets the text callback of a progress bar, which reads the bar's current values whenever it is
 * called.
 */
import { thousands } from '../../framework/text';
import type { ProgressBar } from '../../kit/controls/progress_bar';

/** Lets a bar of experience read "1,200 / 4,800 (25.00%)". */
export function showExpAsNumbers(bar: ProgressBar): void {
  bar.wrapPercentCb = ratio =>
    `${thousands(bar.value)} / ${thousands(bar.max)} (${(100 * ratio).toFixed(2)}%)`;
}
