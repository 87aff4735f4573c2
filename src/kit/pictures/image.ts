/*
 * Shows the package picture that a line's icon names, tiled if the line asks for it; other kinds
 * of entry are ignored.
 */
import type { Line } from '../packages/line';
import { packages } from '../packages/packages';
import { Picture } from './picture';

/** A picture of a package. */
export class Image extends Picture {
  override setup(line: Line): void {
    super.setup(line);
    const entry = line.icon === undefined ? null : packages.find(line.icon);
    if (entry?.kind === 'picture') this.picture.show(entry.texture, line.tile ? 'tiled' : entry.drawing);
  }
}
