// Painted pictures of the packages: frames, buttons and portraits. A picture's `art` names one of them with a capital
// letter, which no icon has. Each is painted about its middle, in the picture's `color`.
import type { XY } from '../../src/kit/packages/format';
import { type Brush, box, darker, faint, INK, lighter, oval, rounded } from './brush';
import { heroes } from './figures/heroes';
import { motions } from './figures/poses';

type Ornament = (brush: Brush, size: XY, color: string) => void;

const gold = '#d9b46a';

function portrait(career: string, middle: number): Ornament {
  return (brush, size, color) =>
    brush.within(rounded(size, 0, 5), () => {
      brush.fade(rounded(size, 0, 5), [lighter(color, 0.15), darker(color, 0.55)]);
      const scale = size[0] / 44;
      brush.at({ x: -scale, y: middle * scale, scale }, () => heroes[career](brush, motions.idle.poses[0]));
    });
}

export const ornaments: Record<string, Ornament | undefined> = {
  /** Stands out of the screen, on a darker lip. */
  Button(brush, size, color) {
    brush.flat(rounded(size, 0, 9), darker(color, 0.72));
    brush.flat(rounded(size, 1, 8), darker(color, 0.34));
    brush.at({ y: -1.25 }, () => {
      const face: XY = [size[0], size[1] - 2.5];
      brush.fade(rounded(face, 1, 8), [lighter(color, 0.42), lighter(color, 0.08), darker(color, 0.04)]);
      brush.fade(rounded(face, 2.2, 7), [lighter(color, 0.2), color, darker(color, 0.12)]);
    });
  },

  /** A window's ground, in a line of gold with frets in its corners. */
  Panel(brush, size, color) {
    brush.fade(rounded(size, 0, 12), [lighter(gold, 0.1), darker(gold, 0.45), darker(gold, 0.3)]);
    brush.fade(rounded(size, 1.5, 10.5), [lighter(color, 0.05), color, darker(color, 0.2)]);
    brush.line(rounded(size, 5, 7), faint(gold, 0.16), 1);
    for (const scaleX of [-1, 1]) {
      for (const scaleY of [-1, 1]) {
        const corner = { x: scaleX * (5 - size[0] / 2), y: scaleY * (5 - size[1] / 2), scaleX, scaleY };
        brush.at(corner, () => brush.line('M0 17V7H7V0H17M3.5 3.5H7V7H3.5Z', faint(gold, 0.7), 1));
      }
    }
  },

  /** A row or a card that lies on a panel. */
  Card(brush, size, color) {
    brush.fade(rounded(size, 0, 8), [lighter(color, 0.2), lighter(color, 0.06)]);
    brush.fade(rounded(size, 1, 7), [lighter(color, 0.04), darker(color, 0.16)]);
  },

  /** The setting of an item: a bevelled rim round a hollow that is lit from within. Grey, to be coloured. */
  Cell(brush, size) {
    const [width, height] = size;
    brush.fade(rounded(size, 0, 8), ['#ffffff', '#a9a7b0', '#d2d0d6']);
    brush.flat(rounded(size, 1.75, 6.5), '#1d1b24');
    brush.within(rounded(size, 2.5, 5.75), () => {
      brush.fade(rounded(size, 2.5, 5.75), ['#2a2833', '#3c3a46', '#5c5964']);
      brush.glow(0, 0.12 * height, 0.62 * width, '#ffffff', 0.34);
      brush.line(rounded(size, 2.5, 5.75), faint('#ffffff', 0.14), 2);
    });
  },

  Chosen(brush, size, color) {
    brush.fade(rounded(size, 0, 7), [lighter(gold, 0.3), darker(gold, 0.2)]);
    brush.fade(rounded(size, 1.5, 5.5), [darker(color, 0.25), color, lighter(color, 0.08)]);
  },

  Medallion(brush, [width], color) {
    const radius = width / 2;
    brush.flat(oval(0, 0, radius), INK);
    brush.fade(oval(0, 0, radius - 0.8), [lighter(gold, 0.35), darker(gold, 0.5)]);
    brush.fade(oval(0, 0, radius - 2.4), [lighter(color, 0.1), darker(color, 0.45)]);
  },

  Cross(brush, [width], color) {
    const arm = 0.25 * width;
    brush.line(`M${-arm} ${-arm}L${arm} ${arm}M${arm} ${-arm}L${-arm} ${arm}`, color, 0.12 * width);
  },

  /** Points to the left. */
  Chevron(brush, [width], color) {
    const arm = 0.28 * width;
    brush.line(`M${0.4 * arm} ${-arm}l${-arm} ${arm}l${arm} ${arm}`, color, 0.13 * width);
  },

  /** The filling of a bar; white, to be coloured. */
  Filling(brush, size) {
    brush.fade(rounded(size, 0, 3), ['#ffffff', '#e4e4e4', '#a8a8b0']);
  },

  Band(brush, [width, height], color) {
    brush.fade(box(-width / 2, -height / 2, width, height), [lighter(color, 0.06), darker(color, 0.3)]);
  },

  Hunter: portrait('hunter', 45),
  Mage: portrait('mage', 48),
};
