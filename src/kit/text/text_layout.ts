import { clingTogether } from '../../framework/punctuation';
import type { TextRun } from './text_markup';

/** A part of a line that is drawn in one go. */
export interface TextPiece {
  readonly run: TextRun;
  text: string;
  readonly x: number;
  width: number;
}

export interface TextLine {
  readonly pieces: TextPiece[];
  width: number;
}

/** Text that stays together on a line: a word with the punctuation that clings to it, or one Chinese character. */
interface Unit {
  readonly run: TextRun;
  readonly text: string;
  readonly width: number;
}

/** Characters that are set without blanks, so that a line may break at each of them. */
const ideographs = '\\u2e80-\\u9fff\\uac00-\\ud7ff\\uf900-\\ufaff\\uff00-\\uffef\\u{20000}-\\u{3ffff}';
const ideograph = new RegExp(`[${ideographs}]`, 'u');
const unitPattern = new RegExp(`\\n|[^\\S\\n]+|[${ideographs}]|[^\\s${ideographs}]+`, 'gu');

function mayBreak(before: Unit, after: Unit): boolean {
  if (clingTogether(before.text, after.text)) return false;
  if (before.run.image || after.run.image) return true;
  return ideograph.test(before.text) || ideograph.test(after.text);
}

function isBlank(unit: Unit): boolean {
  return !unit.run.image && unit.text.trim() === '';
}

/**
 * Breaks the runs at "\n", at blanks, between Chinese characters and around pictures, so that no line is wider
 * than `maxWidth`. A word that is too wide for a line of its own is cut. Always gives at least one line.
 */
export function breakLines(
  runs: readonly TextRun[],
  maxWidth: number,
  measure: (text: string) => number,
  imageWidth: number,
): TextLine[] {
  const lines: TextLine[] = [{ pieces: [], width: 0 }];
  let line = lines[0] as TextLine;
  let held: Unit[] = [];

  const newLine = () => {
    line = { pieces: [], width: 0 };
    lines.push(line);
  };
  const put = (unit: Unit) => {
    const last = line.pieces.at(-1);
    if (last?.run === unit.run && !unit.run.image) {
      last.text += unit.text;
      last.width += unit.width;
    } else {
      line.pieces.push({ run: unit.run, text: unit.text, x: line.width, width: unit.width });
    }
    line.width += unit.width;
  };
  const putCut = (unit: Unit) => {
    for (const char of unit.text) {
      const width = measure(char);
      if (line.width > 0 && line.width + width > maxWidth) newLine();
      put({ run: unit.run, text: char, width });
    }
  };
  const flush = () => {
    const width = held.reduce((sum, unit) => sum + unit.width, 0);
    if (line.width > 0 && line.width + width > maxWidth) {
      trimEnd(line, measure);
      newLine();
    }
    for (const unit of held) {
      if (width > maxWidth && !unit.run.image) putCut(unit);
      else put(unit);
    }
    held = [];
  };

  for (const unit of units(runs, measure, imageWidth)) {
    if (unit.text === '\n') {
      flush();
      newLine();
    } else if (isBlank(unit)) {
      flush();
      put(unit);
    } else {
      const last = held.at(-1);
      if (last && mayBreak(last, unit)) flush();
      held.push(unit);
    }
  }
  flush();
  return lines;
}

function* units(
  runs: readonly TextRun[],
  measure: (text: string) => number,
  imageWidth: number,
): Generator<Unit> {
  for (const run of runs) {
    if (run.image) yield { run, text: '', width: imageWidth };
    for (const [text] of run.text.matchAll(unitPattern))
      yield { run, text, width: text === '\n' ? 0 : measure(text) };
  }
}

/** Blanks at a broken line's end would shift what is centred or right-aligned. */
function trimEnd(line: TextLine, measure: (text: string) => number): void {
  const last = line.pieces.at(-1);
  if (!last || last.run.image) return;
  const text = last.text.trimEnd();
  if (text === last.text) return;
  const cut = measure(last.text.slice(text.length));
  last.text = text;
  last.width -= cut;
  line.width -= cut;
}
