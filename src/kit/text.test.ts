/*
 * Checks the sizes that texts take from their content, and the limit on typing, without a screen.
 */
import './headless';
import { expect, test } from 'vitest';
import { ColorMarkup } from '../framework/markup';
import { RichText, TextField } from './text';

function sizeOf(text: string, values: Partial<TextField>): [number, number] {
  const field = Object.assign(new RichText(), { fontSize: 20, ...values });
  // Set last, so that the text is measured with all values in place.
  field.text = text;
  return [field.width, field.height];
}

test.each([
  ['both ways', '攻击力', { auto: 'both' }, [60, 29]],
  ['tags take no room', '[color=#ff0000]攻击[/color]力', { auto: 'both' }, [60, 29]],
  ['up to its greatest width', '攻击力攻击力', { auto: 'both', maxWidth: 80 }, [80, 58]],
  ['in height only', '攻击力攻击力', { width: 70, auto: 'height' }, [70, 58]],
  ['one line when empty', '', { width: 70, auto: 'height' }, [70, 29]],
  ['not at all', '攻击力攻击力', { width: 70, height: 10 }, [70, 10]],
  ['markup read by a parser', '#cr攻击#n力', { auto: 'both', parser: ColorMarkup.parse }, [60, 29]],
] as const)('a text gives its object the size: %s', (_, text, values, size) => {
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
  field.width = 50;
  // Looks at the last report only, so one sent before the height has followed does no harm.
  expect([field.height, sizes.at(-1)]).toEqual([46, 46]);
});

test('typing is limited and tells of changes', () => {
  const field = new TextField();
  field.input = true;
  field.maxLength = 4;
  const seen: string[] = [];
  field.on('input', () => seen.push(field.text));
  field.type('abc');
  field.type('def');
  // "abcdx" is cut back to "abcd", which changes nothing and so is not reported; neither is a text
  // set from code.
  field.type('x');
  field.text = 'y';
  expect(seen).toEqual(['abc', 'abcd']);
});
