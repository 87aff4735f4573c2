// The two careers. Their hands are empty and stay where the package puts the worn weapons.
import { type Brush, oval, wave } from '../brush';
import { type Body, belt, cape, eye, paintBody, ROBE, TUNIC } from './body';
import type { Painter } from './poses';

/**
 * Paints the hunter and the mage, each from a constant Body whose callbacks draw clothes and head
 * in layers from back to front. The painters in heroes add the shadow and the hands, then leave
 * the rest to paintBody. The front hand is a fixed point, and only the rear hand answers to step
 * and strike.
 */
const skin = '#ffd3ac';
const gold = '#f3cd6b';

function face(brush: Brush, iris: string): void {
  brush.solid('M-9 -2Q-9 -11 2 -11Q12 -11 12 -1Q12 10 2 10.5Q-9 10 -9 -2Z', skin, 1.6);
  eye(brush, 1, 1.5, iris);
  eye(brush, 8.4, 1.5, iris, 1.9);
  // The last two digits of the colour are its opacity, 0x70 of 0xff or about 44 percent, so the
  // skin shows through the blush.
  brush.flat(oval(-2.6, 5.6, 2.2, 1.2), '#ff8f8f70');
  brush.line('M3.6 7Q5 8 6.4 7', '#9a4a44', 0.8);
}

const hunter: Body = {
  skin,
  sleeves: '#f1e6c8',
  legs: '#4b4a68',
  boots: '#8a5632',
  back(brush, pose) {
    cape(brush, '#1f8f7a', pose);
    brush.at({ x: -10, y: -30, turn: -28 }, () => {
      // Each feather starts at -8 and the quiver, painted afterwards, at -9, so their lower points
      // vanish inside it.
      for (const x of [-2.4, 0.2, 2.6]) brush.solid(`M${x} -8l-1.8 -4l1.8 -5l1.8 5Z`, '#fff4e0', 1);
      brush.solid('M-4 -9H4L3 11H-3Z', '#9a6238');
    });
  },
  torso(brush) {
    brush.solid(TUNIC, '#c98a4b');
    brush.line('M-6 -32L8 -20', '#6d4226', 2.4);
    belt(brush, '#5a3722');
  },
  head(brush, { time }) {
    // The scarf's tail lies under the hood and its tip moves twice as far as its middle. The band
    // around the neck comes last, over the chin.
    brush.solid(`M-7 9Q-14 ${9 + wave(time)} -21 ${13 + 2 * wave(time)}Q-13 18 -5 13Z`, '#e2483d', 1.5);
    brush.solid(
      'M-13 5Q-16 -5 -12 -11L-19 -15Q-8 -19 2 -17Q16 -14 15 1Q14 11 2 13Q-10 13 -13 5Z',
      '#27b094',
      3,
    );
    brush.flat('M-10 0Q-10 -13 2 -13Q14 -12 13.5 0Q12 11 2 11Q-9 11 -10 0Z', '#12493f');
    face(brush, '#3fae6a');
    brush.solid('M-9.5 3Q-12 -12 2 -12Q14 -12 12.6 -1L9 -6L7 -3L3 -7L-1 -3L-3 -6Z', '#f2b84e', 1.5);
    brush.line('M-11 -3Q-10 -14 2 -14Q12 -14 14 -4', gold, 1);
    brush.solid('M-8 9Q2 14 10 9L9 13Q1 17 -8 13Z', '#e2483d', 1.4);
  },
};

const mage: Body = {
  skin,
  sleeves: '#5a78e6',
  legs: '#35305a',
  boots: '#6a4a8e',
  back: (brush, pose) => cape(brush, '#7a3fc0', pose),
  torso(brush) {
    brush.solid(ROBE, '#4a66dc', 3);
    brush.flat('M1 -33H5L8 -5L0 -4Z', '#eef0ff');
    brush.line('M-13 -7.4Q0 -3.6 12.4 -7.4', gold, 1.5);
    belt(brush, '#7a3fc0', '#8ff0ff');
  },
  head(brush, { time }) {
    brush.solid('M-11 -6Q-17 6 -14 15Q-9 13 -5 15L10 12Q15 4 12 -6Z', '#e4e2ff');
    face(brush, '#8a6cf0');
    brush.solid('M-10 5Q-12 -9 2 -9Q14 -9 12.6 1L9 -4L5 -2L2 -5L-3 -1L-5 -3Z', '#f4f2ff', 1.5);
    brush.solid('M-21 -5Q-10 -13 2 -12Q14 -13 21 -8Q12 -3 0 -5Q-11 -2 -21 -5Z', '#3f56c8', 1.8);
    // Only x changes, so the tip of the hat sways sideways while its height stays at -20.
    const tip = `${wave(time) - 17} -20`;
    brush.solid(`M-10 -9Q-8 -16 -7 -20Q-11 -21 ${tip}Q-9 -27 -1 -25Q7 -20 11 -10Q0 -6 -10 -9Z`, '#4a66dc');
    brush.line('M-9 -10.4Q0 -8 10 -11.4', gold, 2.2);
    brush.solid(oval(4, -10, 2.3), '#8ff0ff', 0.8);
  },
};

export const heroes: Record<string, Painter> = {
  hunter(brush, pose) {
    const { strike, step } = pose;
    brush.shadow(17);
    // The rear hand draws the string.
    const rear =
      strike === 0
        ? ([-10 - 3 * step, -19] as const)
        : ([8 + 6 * Math.min(strike, 0) - 12 * Math.max(strike, 0), -24] as const);
    paintBody(brush, hunter, pose, { at: [20, -23] }, { at: rear });
  },
  mage(brush, pose) {
    brush.shadow(17);
    // Drawing back raises the hand from -18 to -25; from 0 to the blow it stays at -18.
    const rear = [-12 - 2 * pose.step, -18 + 7 * Math.min(pose.strike, 0)] as const;
    paintBody(brush, mage, pose, { at: [19, -21] }, { at: rear });
  },
};
