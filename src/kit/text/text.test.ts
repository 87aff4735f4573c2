/*
 * Checks texts headless, from measuring through taps and typing to the painted pixels. Most tests
 * go through the public fields and events of a text; the last one hands a block laid out by hand
 * to the painter, so that measuring plays no part in it.
 */
import '../headless';
import { expect, test } from 'vitest';
import { ColorMarkup } from '../../framework/markup';
import { touch } from '../input/touch';
import { Root } from '../objects/root';
import { buildChildren } from '../testing';
import { RichText, TextField } from './text';
import { plainRun } from './text_markup';
import { paintText } from './text_paint';

function sizeOf(text: string, values: Partial<TextField>): [number, number] {
  const field = Object.assign(new RichText(), { fontSize: 20, ...values });
  field.text = text;
  return [field.width, field.height];
}

// With `maxWidth` 80 four characters of 20 fill a line and two are left for the next, which gives
// 80 x 58; without `auto` the object keeps its size, however far the lines overflow.
test.each([
  ['both ways', '攻击力', { auto: 'both' }, [60, 29]],
  ['tags take no room', '[color=#ff0000]攻击[/color]力', { auto: 'both' }, [60, 29]],
  ['up to its greatest width', '攻击力攻击力', { auto: 'both', maxWidth: 80 }, [80, 58]],
  ['in height only', '攻击力攻击力', { width: 70, auto: 'height' }, [70, 58]],
  ['one line when empty', '', { width: 70, auto: 'height' }, [70, 29]],
  ['not at all', '攻击力攻击力', { width: 70, height: 10 }, [70, 10]],
  ['markup read by a parser', '#cr攻击#n力', { auto: 'both', parser: ColorMarkup.parse }, [60, 29]],
] as const)('a text gives its object the size: %s', (_, text, values, size) => {
  // The parser looks up "#cr" when the text is set, so the letter has to be known by then.
  ColorMarkup.letters.r = 'ff0000';
  expect(sizeOf(text, values as Partial<TextField>)).toEqual(size);
});

test('the height follows the width, and "resize" tells of it', () => {
  const field = new TextField();
  field.auto = 'height';
  field.width = 100;
  field.text = '攻击力攻击力';
  const sizes: number[] = [];
  field.on('resize', () => sizes.push(field.height));
  // The room for a line shrinks, so the text is broken anew and its height set from the new lines.
  field.width = 50;
  expect([field.height, sizes.at(-1)]).toEqual([46, 46]);
});

test('a tap on a link tells where it leads and goes no further', () => {
  const screen = Root.inst.addChild(
    buildChildren({
      name: 'mail',
      is: 'rich text',
      at: [10, 10, 200, 100],
      px: 20,
      valign: 'top',
      text: '攻击\n加入[url=url:qq:1]玩家群[/url]',
    }),
  );
  const seen: string[] = [];
  screen.child('mail')?.on('link', link => seen.push(link));
  screen.on('click', () => seen.push('screen'));
  // The second line spans y 39 to 68 and its link x 50 to 110. So the first tap hits the link, the
  // second lies right of the first line's text, and the third is on the plain characters before
  // the link.
  for (const [x, y] of [
    [60, 50],
    [60, 20],
    [20, 50],
  ] as const) {
    touch.begin(1, x, y);
    touch.end(1);
  }
  // The link stops the press, so the screen hears only the other two taps.
  expect(seen).toEqual(['url:qq:1', 'screen', 'screen']);
  screen.dispose();
});

test('typing is limited and tells of changes', () => {
  const field = new TextField();
  field.input = true;
  field.maxLength = 4;
  const seen: string[] = [];
  field.on('input', () => seen.push(field.text));
  field.type('abc');
  // "abcdef" is cut to four characters, and the event comes after the cut.
  field.type('def');
  field.type('x');
  field.text = 'y';
  expect(seen).toEqual(['abc', 'abcd']);
});

test('a text is painted at every sharpness', () => {
  const line = { pieces: [{ run: plainRun('攻击力'), text: '攻击力', x: 0, width: 54 }], width: 54 };
  const block = { lines: [line], lineHeight: 26, width: 54, height: 26 };
  const look = { family: 'font', px: 18, bold: false, color: 0xffffff, outline: 0, outlineColor: 0 };
  // At 14 / 9 and 7 / 3 the height of 26 comes to no whole number of pixels: about 40.4 and 60.7.
  for (const resolution of [1, 14 / 9, 7 / 3]) {
    const [sprite] = paintText(block, { ...look, align: 'left' }, resolution);
    const { width, height, resource } = sprite.texture.source;
    const context = resource.getContext('2d') as CanvasRenderingContext2D;
    // An unpainted picture holds nothing but zeros, so a single other byte is proof enough.
    expect(context.getImageData(0, 0, width * resolution, height * resolution).data.some(Boolean)).toBe(true);
  }
});
