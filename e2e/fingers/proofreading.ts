/*
 * Finds text that should not have reached the player in this form, by looking for patterns in what
 * remains after the kit's tags are parsed.
 */
import { parseTags } from '../../src/kit/text/text_markup';
import type { Writing } from './survey';

/**
 * The first match names the slip. 0.30000000000000004 is caught, 0.25 is not.
 */
const slips = {
  'a value that is none': /undefined|NaN|Infinity|\bnull\b|\[object /,
  'a placeholder': /\{[^{}]*\}|#TEXT_|%[sd]\b|\$[a-z]/,
  'raw markup': /#c[\da-zA-Z]|#n|\[\/?(color|url|img|size|b)\b|<\/?[a-z]+\b[^<>]*>|\\n/,
  'a fraction that nobody has rounded': /\d\.\d{7}/,
};

/** What is wrong with a text as the player reads it, if anything. */
export function slipIn({ text, readsTags }: Writing): string | undefined {
  const runs = readsTags ? parseTags(text) : [{ text }];
  const read = runs.map(run => run.text).join('');
  return Object.entries(slips).find(([, pattern]) => pattern.test(read))?.[0];
}
