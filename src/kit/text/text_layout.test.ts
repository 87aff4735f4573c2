/*
 * Checks the path from markup to broken lines: parseTags turns a string into runs, and breakLines
 * spreads those runs over lines. Widths come from a fake measure instead of a canvas, so each
 * expected break can be worked out by hand. Both tables flatten the results to plain strings and
 * numbers before comparing.
 */
import { expect, test } from 'vitest';
import { breakLines } from './text_layout';
import { parseTags } from './text_markup';

/** Chinese characters 10 wide, all others 5. */
const measure = (text: string) => [...text].reduce((sum, char) => sum + (char > '\u2e80' ? 10 : 5), 0);

/**
 * A bar in the result marks where one run ends and another begins on the same line; a picture
 * shows as its address.
 */
function lines(text: string, maxWidth: number): string[] {
  return breakLines(parseTags(text), maxWidth, measure, 10).map(line =>
    line.pieces.map(piece => piece.run.image ?? piece.text).join('|'),
  );
}

// With closing marks, "力，" is held as one unit of 20; after "攻击" it would make 40, over 30, so
// both move down together.
test.each([
  ['Chinese anywhere', '攻击力提高', 30, ['攻击力', '提高']],
  ['Latin at blanks, without the blank', 'one two three', 40, ['one two', 'three']],
  ['a word that is too long anywhere', 'abcdefgh', 20, ['abcd', 'efgh']],
  ['closing marks stay with what they close', '攻击力，提高', 30, ['攻击', '力，提', '高']],
  ['opening marks go with what they open', '攻击（力）', 30, ['攻击', '（力）']],
  ['numbers stay whole', '生命 +1200%', 50, ['生命', '+1200%']],
  ['a change of colour is no place to break', '生命+[color=#ff0000]12[/color]%', 30, ['生命', '+|12|%']],
  ['a new line where the text has one', 'a\n\nb', 100, ['a', '', 'b']],
  ['pictures count as a character', '金[img]ui://common/gold[/img]币', 20, ['金|ui://common/gold', '币']],
  ['one line for an empty text', '', 100, ['']],
])('breaks: %s', (_, text, width, expected) => {
  expect(lines(text, width)).toEqual(expected);
});

/**
 * Nulls are dropped, so a plain run leaves only its text; a link shows only where no colour is
 * set.
 */
const look = (text: string) =>
  parseTags(text).map(run => [run.image ?? run.text, run.color ?? run.link].filter(part => part !== null));

// A refused tag is not cut out, so the three bad addresses come back as one run.
test.each([
  [
    'nested colours',
    'a[color=#ff0000]b[color=#00ff00]c[/color]d[/color]e',
    [['a'], ['b', 0xff0000], ['c', 0x00ff00], ['d', 0xff0000], ['e']],
  ],
  ['a link', '[url=url:qq:1]加群[/url]!', [['加群', 'url:qq:1'], ['!']]],
  ['unknown tags stay text', '[b]x[/b] [1/2] [color=red]', [['[b]x[/b] [1/2] [color=red]']]],
  ['a closing tag without its opening stays text', 'x[/color]', [['x[/color]']]],
  ['pictures of the game', '[img]icon/equip/10[/img]', [['icon/equip/10']]],
  [
    'no picture from elsewhere',
    '[img]https://a.b/c[/img][img]//a/b[/img][img]a/../../x[/img]',
    [['[img]https://a.b/c[/img][img]//a/b[/img][img]a/../../x[/img]']],
  ],
])('reads tags: %s', (_, text, expected) => {
  expect(look(text)).toEqual(expected);
});
