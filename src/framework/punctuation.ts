/** Must not begin a line. */
const closing = /^[,.!?:;%)\]}，。！？：；、％）】》」』”’…·~]/u;
/** Must not end one. */
const opening = /[([{（【《「『“‘]$/u;

/** Whether punctuation holds two neighbouring pieces of text on one line. */
export const clingTogether = (before: string, after: string): boolean =>
  closing.test(after) || opening.test(before);
