/** A stretch of text with one look; a picture has no text of its own. */
export interface TextRun {
  readonly text: string;
  /** null: the colour of the whole text. */
  readonly color: number | null;
  readonly link: string | null;
  readonly image: string | null;
}

/** Resource paths only: texts hold what other players wrote, which must not fetch anything from elsewhere. */
const picture = /^(ui:\/\/\w[\w/.-]*|[\w-]+(\/[\w-][\w.-]*)*)$/;
const tags = /\[color=#([\da-f]{6})\]|\[url=([^\]]*)\]|\[img\]([^[\]]*)\[\/img\]|\[\/(color|url)\]/gi;

export function plainRun(text: string): TextRun {
  return { text, color: null, link: null, image: null };
}

/** Reads "[color=#rrggbb]…[/color]", "[url=link]…[/url]" and "[img]address[/img]"; what is no tag stays text. */
export function parseTags(text: string): TextRun[] {
  const runs: TextRun[] = [];
  const colors: number[] = [];
  const links: string[] = [];
  const add = (part: string, image: string | null = null) => {
    if (part || image)
      runs.push({ text: part, color: colors.at(-1) ?? null, link: links.at(-1) ?? null, image });
  };
  let end = 0;
  for (const tag of text.matchAll(tags)) {
    const [whole, color, link, image, closed] = tag;
    const open = closed === undefined ? null : closed.toLowerCase() === 'color' ? colors : links;
    if (open?.length === 0 || (image !== undefined && !picture.test(image))) continue;
    add(text.slice(end, tag.index));
    end = tag.index + whole.length;
    if (color !== undefined) colors.push(Number.parseInt(color, 16));
    else if (link !== undefined) links.push(link);
    else if (image !== undefined) add('', image);
    else open?.pop();
  }
  add(text.slice(end));
  return runs;
}
