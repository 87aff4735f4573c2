// What the launch shows on the loading display.
import { gameLogic } from '../../engine/host';
import { byteSize } from '../../framework/text';

/** The bar shows only between 0 and 1. */
export function updateLoadingProgress(fraction: number, text = ''): void {
  gameLogic().updateLoadingProgress?.(fraction.toFixed(2), text);
}

/** Changes the words and leaves the bar as it is. */
export function updateLoadingHint(text: string): void {
  gameLogic().updateLoadingHint?.(text);
}

/** "更新资源 [1.2MB/3.4MB]" */
export function withSizes(text: string, done: number, total: number): string {
  return `${text} [${byteSize(done)}/${byteSize(total)}]`;
}
