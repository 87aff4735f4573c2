const marks = /#n|#c([\da-fA-F]{6}|[a-zA-Z])/g;

/**
 * Colours in texts: "#c" with six hexadecimal digits or a letter of the table opens one, "#n" closes the last.
 */
export class ColorMarkup {
  /** Letter to "rrggbb"; filled at launch. */
  static readonly letters: Record<string, string> = {};

  /** Gives the text with the tags of the screen kit, whose own tags stay as they are. */
  static parse(text: string): string {
    let open = 0;
    const tagged = text.replace(marks, (mark: string, color?: string) => {
      if (mark === '#n') return open > 0 && open-- ? '[/color]' : '';
      const hex = color?.length === 6 ? color : ColorMarkup.letters[color ?? ''];
      if (!hex) return mark;
      open++;
      return `[color=#${hex}]`;
    });
    return tagged + '[/color]'.repeat(open);
  }

  /** The text without its colours. */
  static strip(text: string): string {
    return text.replace(marks, '');
  }

  /** For texts of other players: breaks up whatever could act as markup with a character that has no width. */
  static plain(text: string): string {
    return text.replace(/[#[]/g, '$&\u200b');
  }
}
