import { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import type { Line } from '../packages/line';

/** What a child named "title" or "icon" may be written through: a text, a loader or a component of its own. */
type Part = KitObject & { text?: string; url?: string; title?: string; icon?: string };

/** A component with a text and a picture. */
export class Label extends Component {
  #title = '';
  #icon = '';
  #titlePart: Part | null = null;
  #iconPart: Part | null = null;

  get title(): string {
    const part = this.#titlePart;
    return part?.text ?? part?.title ?? this.#title;
  }

  set title(title: string) {
    this.#title = title;
    const part = this.#titlePart;
    if (!part) return;
    if ('text' in part) part.text = title;
    else part.title = title;
  }

  get icon(): string {
    const part = this.#iconPart;
    return part?.url ?? part?.icon ?? this.#icon;
  }

  set icon(icon: string) {
    this.#icon = icon;
    const part = this.#iconPart;
    if (!part) return;
    if ('url' in part) part.url = icon;
    else part.icon = icon;
  }

  override findParts(): void {
    super.findParts();
    this.#titlePart = this.child('title');
    this.#iconPart = this.child('icon');
  }

  override setup(line: Line): void {
    super.setup(line);
    if (line.title !== undefined) this.title = line.title;
    if (line.icon !== undefined) this.icon = line.icon;
  }
}
