// Weapons, upright and with the grip at the origin: in the hands of monsters, and as the pictures of what heroes wear.
import { type Brush, lighter, oval } from '../brush';

/**
 * Draws each weapon as a few strokes and shapes around the grip, in the one colour that the caller
 * chooses; wood, gold and strings keep their own. Monsters call these functions through the hand
 * that holds them, and loose.ts paints them into a square of 72 units about the grip, so a weapon
 * may reach at most 36 units from the origin.
 */
export type Weapon = (brush: Brush, color: string) => void;

const wood = '#8a5a34';
const gold = '#f0c65a';

function jewel(brush: Brush, y: number, radius: number, color: string): void {
  brush.glow(0, y, 2.4 * radius, color, 0.8);
  // For the staff's radius of 4 the glow reaches 9.6, and the white spot sits 1 to the right and
  // 1.4 up.
  brush.solid(oval(0, y, radius), color, 1.4);
  brush.flat(oval(0.25 * radius, y - 0.35 * radius, 0.35 * radius), '#ffffff');
}

export const weapons = {
  sword(brush, color) {
    brush.limb('M0 4V-4', wood, 2.4);
    brush.solid('M-2.8 -5V-22L0 -28L2.8 -22V-5Z', color, 0.6);
    brush.line('M0 -7V-23', lighter(color, 0.6), 0.9);
    brush.limb('M-5 -4.6H5', gold, 2);
  },
  dagger(brush, color) {
    // Scaling about the origin keeps the grip in the hand; the tip comes down from -28 to -19.6.
    brush.at({ scale: 0.7 }, () => weapons.sword(brush, color));
  },
  axe(brush, color) {
    brush.limb('M0 6V-23', wood, 2.4);
    brush.solid('M-3 -21L2 -21Q6 -22 8 -26Q14 -18 9 -9Q6 -14 2 -14H-3Z', color, 1.4);
  },
  spear(brush, color) {
    brush.limb('M0 14V-20', wood, 1.8);
    brush.solid('M0 -31Q4.4 -23 0 -18Q-4.4 -23 0 -31Z', color, 1);
    brush.solid('M0 -18Q5 -16 4 -11Q0 -13 -3 -11Q-4 -16 0 -18Z', '#e2483d', 1);
  },
  fork(brush, color) {
    brush.limb('M0 14V-18', '#4a3038', 1.6);
    brush.limb('M-4.6 -27Q-5 -18 0 -18Q5 -18 4.6 -27M0 -18V-29', color, 1.5);
  },
  staff(brush, color) {
    brush.limb('M0 18V-19', wood, 2.2);
    brush.limb('M-5 -28Q-8 -19 0 -18Q8 -19 5 -28', gold, 1.6);
    jewel(brush, -25, 4, color);
  },
  wand(brush, color) {
    brush.limb('M0 5V-14', wood, 2);
    brush.limb('M-2.4 -13H2.4', gold, 1.6);
    jewel(brush, -18, 3.4, color);
  },
  bow(brush, color) {
    brush.line('M-8 -19V19', '#f4ecd8', 0.7);
    brush.limb('M-7 -22Q-10 -19 -5 -15Q2 -9 0 0Q2 9 -5 15Q-10 19 -7 22', color, 2.6);
    brush.limb('M0.2 -3V3', '#5a3722', 3.4);
  },
  crossbow(brush, color) {
    // Unlike the others it lies along x, pointing right, with its string behind the bow.
    brush.line('M5 -12L-4 0L5 12', '#f4ecd8', 0.7);
    brush.limb('M5 -12Q15 0 5 12', color, 2.4);
    brush.limb('M-12 2L-7 0H14', wood, 3.2);
    brush.solid('M13 -2.4L19 0L13 2.4Z', '#dfe4ee', 0.8);
  },
} satisfies Record<string, Weapon>;
