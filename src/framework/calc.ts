/**
 * Evaluates arithmetic text in two steps: a sticky pattern cuts the text into number and operator
 * strings, then a recursive descent over that list computes the value directly, without building a
 * tree. Each level calls the one that binds tighter, from sums to products to signs to numbers,
 * and an opening bracket leads back to sums. All levels share one position in the list.
 */
const token = /\s*(?:(\d+\.?\d*(?:[eE][+-]?\d+)?|\.\d+(?:[eE][+-]?\d+)?)|([-+*/()]))/y;

function tokenize(expression: string): string[] {
  // The pattern needs a token after any blanks, so blanks left at the end would count as
  // unreadable.
  const text = expression.trimEnd();
  const tokens: string[] = [];
  // The pattern is shared by all calls, and a finished run leaves its position at the end of that
  // text.
  token.lastIndex = 0;
  while (token.lastIndex < text.length) {
    // Kept for the message, since a failed match sets lastIndex back to 0.
    const start = token.lastIndex;
    const found = token.exec(text);
    if (!found) throw new SyntaxError(`cannot read "${text.slice(start)}"`);
    tokens.push(found[1] ?? found[2]);
  }
  return tokens;
}

/** Works through the tokens by precedence: sums of products of signed values. */
class Calculation {
  private at = 0;

  constructor(private readonly tokens: readonly string[]) {}

  run(): number {
    const result = this.sum();
    // A sum stops at the first token it cannot use, so "2 3" or "1)" ends up here.
    if (this.at < this.tokens.length) throw new SyntaxError(`unexpected "${this.tokens[this.at]}"`);
    return result;
  }

  private sum(): number {
    let value = this.product();
    for (;;) {
      // Looping instead of recursing groups from the left: 8-3-2 is 5-2, which gives 3.
      if (this.accept('+')) value += this.product();
      else if (this.accept('-')) value -= this.product();
      else return value;
    }
  }

  private product(): number {
    let value = this.signed();
    for (;;) {
      if (this.accept('*')) value *= this.signed();
      else if (this.accept('/')) value /= this.signed();
      else return value;
    }
  }

  private signed(): number {
    // Signs may pile up and may follow an operator: 2*-3 is -6 and --3 is 3.
    if (this.accept('-')) return -this.signed();
    if (this.accept('+')) return this.signed();
    if (!this.accept('(')) return this.number();
    const value = this.sum();
    if (!this.accept(')')) throw new SyntaxError('a bracket is not closed');
    return value;
  }

  private number(): number {
    const text = this.tokens[this.at++];
    // An operator turns into NaN as well, so "2+*3" reports a number missing before "*".
    const value = text === undefined ? Number.NaN : Number(text);
    if (Number.isNaN(value)) throw new SyntaxError(`a number is missing before "${text ?? 'the end'}"`);
    return value;
  }

  private accept(text: string): boolean {
    if (this.tokens[this.at] !== text) return false;
    this.at++;
    return true;
  }
}

/** The value of an arithmetic text with + - * / and brackets; throws when it cannot be read or is not finite. */
export function calc(expression: string): number {
  const value = new Calculation(tokenize(expression)).run();
  // Division by zero arrives here as Infinity or NaN.
  if (!Number.isFinite(value)) throw new RangeError(`"${expression}" has no finite value`);
  return value;
}
