// Draws the sheets of a package.
import type { ArtPicture } from '../../src/kit/packages/format';
import type { Sheet } from './atlas';
import { Brush, box, times } from './brush';
import { paintIcon } from './icons';
import { ornaments } from './ornaments';
import { isThing, paintThing } from './things';

/** About the origin; an icon as large as the picture and its outline allow. */
export function paintPicture(brush: Brush, { size, art, color, line, turn, zoom = 1 }: ArtPicture): void {
  // An ornament gets the whole size and ignores line, turn and zoom.
  const ornament = ornaments[art];
  if (ornament) {
    ornament(brush, size, color ?? '#ffffff');
    return;
  }
  // The second word of `line` is the outline's width, taken off on both sides: a picture of 40 by
  // 30 with a width of 2 leaves 26.
  const edge = line ? Number(line.split(' ')[1]) : 0;
  const side = (Math.min(...size) - 2 * edge) * zoom;
  brush.at({ turn }, () => {
    if (isThing(art)) paintThing(brush, art, side);
    else paintIcon(brush, art, side, color ?? '#ffffff', line);
  });
}

/**
 * Needs the places that layOut has given the drawings. Frames run row by row: with 4 columns,
 * frame 5 stands in the second column of the second row.
 */
export function drawSheet(sheet: Sheet): Promise<Uint8Array> {
  const brush = Brush.on(sheet.width, sheet.height);
  for (const { size, frames, paint, pixels, columns, cut } of sheet.drawings) {
    const [width, height] = pixels;
    for (const frame of times(frames)) {
      const x = cut[0] + (frame % columns) * width;
      const y = cut[1] + Math.floor(frame / columns) * height;
      const middle = {
        x: x + width / 2,
        y: y + height / 2,
        scaleX: width / size[0],
        scaleY: height / size[1],
      };
      // The clip keeps a frame from spilling into its neighbour. The scale is taken from the
      // pixels, which were rounded up.
      brush.within(box(x, y, width, height), () => brush.at(middle, () => paint(brush, frame)));
    }
  }
  return brush.context.canvas.encode('webp', 85);
}
