// Monsters on two legs: goblins, the dead, imps, and the bosses among them.
import { type Brush, darker, INK, oval, wave } from '../brush';
import { type Body, belt, cape, type Hand, paintBody, ROBE, TUNIC } from './body';
import type { Painter, Pose } from './poses';
import { type Weapon, weapons } from './weapons';

/**
 * Builds painters for two-legged monsters out of plain data: colours, an optional weapon and
 * shield, and callbacks that draw back, torso and head. fighter turns such an entry into a
 * function of brush and pose. For each frame it finds the front hand in styles by pose.strike,
 * gives the body and both hands to paintBody, and lays the shield on last. What is drawn later
 * covers what came before, so the order of calls inside a callback decides what stays visible.
 */
const steel = '#c9d2e0';
const bone = '#ece4cf';
const gold = '#f0c65a';

/** Where the hand is and how the weapon is turned, from drawn back (-1) to the blow (1). */
const styles = {
  // At -1 this gives x 11, y -35, turn -44; at rest 14, -23, 22; at the blow 17, -23, 88. Math.min
  // lifts the hand only while it is drawn back, since a smaller y is higher.
  swing: (strike: number) => ({
    x: 14 + 3 * strike,
    y: -23 + 12 * Math.min(strike, 0),
    turn: 22 + 66 * strike,
  }),
  // The absolute value levels the weapon on the way back too, so it keeps pointing ahead between
  // draw and blow: turn is 16 at rest, 58 at -0.3 and 86 from 0.5 on in either direction, while x
  // runs from 7 to 17.
  thrust: (strike: number) => ({
    x: 12 + 5 * strike,
    y: -22,
    turn: 16 + 70 * Math.min(1, 2 * Math.abs(strike)),
  }),
  cast: (strike: number) => ({ x: 17 + 2 * strike, y: -22 - 6 * Math.abs(strike), turn: 4 + 20 * strike }),
  // Only a strike of exactly 0 tilts the weapon. The attack clip has no such frame, so the tilt is
  // gone from its first frame to its last.
  aim: (strike: number) => ({ x: 21 + 2 * strike, y: -25, turn: strike === 0 ? 12 : 0 }),
};

interface Fighter extends Body {
  size?: number;
  weapon?: [Weapon, color: string, style: keyof typeof styles];
  shield?: string;
}

/**
 * Size, weapon and shield are split off here, and the rest goes to paintBody as it is. The painter
 * keeps nothing between frames: the pose alone decides the picture.
 */
function fighter({ size = 1, weapon, shield, ...body }: Fighter): Painter {
  return (brush, pose) => {
    // Without a weapon the hand still needs a path, so it follows the swing, empty.
    const { x, y, turn } = styles[weapon?.[2] ?? 'swing'](pose.strike);
    const front: Hand = {
      at: [x, y - pose.bob],
      // A step sways the weapon a little: at the blow step is 0.7, which adds 4.2 to the turn.
      // Without a weapon the optional call does nothing.
      holds: () => brush.at({ turn: turn + 6 * pose.step }, () => weapon?.[0](brush, weapon[1])),
    };
    const rear: Hand = { at: [-11 - 3 * pose.step, -19 - pose.bob] };
    // The shadow is painted inside this shift, so it goes along when the figure leans back or
    // lunges.
    brush.at({ x: 3 * pose.strike, scale: size }, () => {
      brush.shadow(16);
      paintBody(brush, body, pose, front, rear);
      if (!shield) return;
      // Three ovals about one centre, largest first, leave a steel rim and a boss around the
      // colour. The centre comes from the rear hand, so the shield follows step and bob.
      brush.solid(oval(rear.at[0] + 2, rear.at[1] - 2, 8, 9), steel, 1);
      brush.solid(oval(rear.at[0] + 2, rear.at[1] - 2, 5.6, 6.6), shield, 2);
      brush.solid(oval(rear.at[0] + 2, rear.at[1] - 2, 1.8), steel, 1);
    });
  };
}

function glare(brush: Brush, white: string): void {
  brush.solid('M-3 -3L3.4 -0.6Q3 3 -0.4 2.6Q-3.4 2 -3 -3Z', white, 0.4);
  brush.solid('M11.4 -3L6.8 -0.6Q7 3 9.6 2.6Q12 2 11.4 -3Z', white, 0.4);
  brush.flat(oval(1.2, 0.7, 1.2, 1.5) + oval(9.6, 0.6, 1, 1.4), INK);
}

function grin(brush: Brush, { strike }: Pose): void {
  // The mouth opens only on the forward half of the strike: 9 at rest and while drawn back, 11 at
  // the blow.
  const open = 9 + 2 * Math.max(strike, 0);
  brush.flat(`M-2 5.4Q4 7.4 10.6 5.4Q9 ${open + 1} 4 ${open}Q0 ${open} -2 5.4Z`, '#47161f');
  brush.flat('M0 5.9l1.3 2.5l1.3 -2ZM6.4 6.4l1.3 2.1l1.2 -2.6Z', '#ffffff');
}

function goblinHead(brush: Brush, skin: string, pose: Pose): void {
  const twitch = wave(pose.time);
  // The far ear goes under the head and the near one over it. Their tips take the twitch with
  // opposite signs, so one rises as the other sinks.
  brush.solid(`M9 -5L21 ${-11 + twitch}Q20 0 11 4Z`, darker(skin, 0.15), 1.4);
  brush.solid('M-12 -1Q-12 -12 1 -12Q13 -12 13.4 0Q14 11 2 12Q-11 11 -12 -1Z', skin);
  brush.solid(`M-8 -3L-23 ${-10 - twitch}Q-21 4 -9 6Z`, skin, 1.4);
  brush.flat('M-11 -1L-19 -5.6Q-17 2 -11 3Z', '#d9867a');
  glare(brush, '#ffe86a');
  grin(brush, pose);
}

function skull(brush: Brush, light: string, { strike }: Pose): void {
  // The jaw comes before the cranium, which hides its upper edge. It drops by 2 at the blow, and
  // by 0.8 at a strike of 0.4.
  brush.at({ y: 2 * Math.max(strike, 0) }, () => {
    brush.solid('M-4 5H10V11Q3 13.6 -4 11Z', bone, 1.2);
    brush.line('M0 8V11M3.4 8V11.6M6.8 8V11', darker(bone, 0.7), 0.8);
  });
  brush.solid('M-11 0Q-13 -13 1 -13Q14 -13 13 0Q13 5 10 7.6H-4Q-10 6 -11 0Z', bone);
  brush.flat(`${oval(-0.4, -0.6, 3.7, 4)}${oval(8.8, -0.6, 2.9, 3.8)}M4.8 3l1.4 3h-2.8Z`, INK);
  brush.line('M-4 -12l2 3l-2 2.4', darker(bone, 0.55), 0.7);
  for (const x of [0.2, 9]) {
    brush.glow(x, -0.4, 4.4, light, 0.9);
    brush.flat(oval(x, -0.4, 1.1), '#ffffff');
  }
}

function ribs(brush: Brush, cloth: string): void {
  brush.solid('M-8 -33Q0 -36 8 -33Q9 -25 5 -20H-5Q-9 -25 -8 -33Z', bone, 1.4);
  brush.line('M-6 -29Q0 -27 7 -29M-5 -25Q0 -23 6 -25', INK, 1.2);
  brush.solid('M-8 -20H8L10 -10L5 -13L1 -8L-3 -13L-9 -10Z', cloth, 1.6);
}

/**
 * Colours are fixed once, when the table is built; the function returned is the torso callback and
 * puts the belt over the cloth.
 */
function clothes(shape: string, color: string, girdle = '#4a3020') {
  return (brush: Brush) => {
    brush.solid(shape, color);
    belt(brush, girdle);
  };
}

function hood(brush: Brush, color: string): void {
  brush.solid('M-14 9Q-17 -6 -11 -12L-15 -19Q-4 -19 4 -16Q16 -12 15 3Q14 12 2 14Z', color, 3);
}

/**
 * Bare arms and legs are simply sleeves and legs in the colour of the skin.
 */
const goblin = (skin: string) => ({ skin, sleeves: skin, legs: skin, boots: darker(skin, 0.25), girth: 4.2 });
const skeleton = { skin: bone, sleeves: bone, legs: bone, boots: bone, girth: 2.6 };

/**
 * The keys are the art names that paintFigure looks up. Shared colours are spread first in an
 * entry, so that later fields replace them: the chief's girth of 7 wins over 4.2.
 */
export const folk: Record<string, Painter> = {
  'goblin spearman': fighter({
    ...goblin('#a9c645'),
    size: 0.86,
    weapon: [weapons.spear, steel, 'thrust'],
    torso: clothes(TUNIC, '#d9a441'),
    head(brush, pose) {
      // The crest reaches down to -9 and the head up to -12, so the head painted next hides its
      // lower edge.
      brush.solid('M-7 -9L-9 -19L-3 -15L0 -22L3 -15L8 -18L7 -9Z', '#e2572f', 1.5);
      goblinHead(brush, '#a9c645', pose);
    },
  }),
  'goblin warrior': fighter({
    ...goblin('#74b04a'),
    size: 0.94,
    weapon: [weapons.axe, steel, 'swing'],
    shield: '#b5482f',
    torso: clothes(TUNIC, '#8f4a35'),
    head(brush, pose) {
      goblinHead(brush, '#74b04a', pose);
      // The spike ends at -14, just below the helmet's top at -15, and is painted first so that
      // the helmet covers its foot.
      brush.solid('M-1.6 -14L1 -21L3.6 -14Z', steel, 1);
      brush.solid('M-12.6 -4Q-12 -15 1 -15Q13 -15 14 -5Q0 -7.6 -12.6 -4Z', '#97a1b4');
    },
  }),
  'goblin shaman': fighter({
    ...goblin('#6fb98a'),
    size: 0.9,
    sleeves: '#8a4fc4',
    weapon: [weapons.staff, '#ff8a3c', 'cast'],
    torso: clothes(ROBE, '#8a4fc4', '#e8c85a'),
    head(brush, pose) {
      for (const [turn, color] of [
        [-34, '#e2483d'],
        [-4, '#f4c542'],
        [26, '#3fa9e0'],
      ] as const) {
        // The feathers turn about one shared point at y -7, which the head then covers.
        brush.at({ y: -7, turn }, () => brush.solid('M0 0Q-5 -9 0 -18Q5 -9 0 0Z', color, 1.2));
      }
      goblinHead(brush, '#6fb98a', pose);
      brush.limb('M-11 -6Q1 -10 12.4 -6.6', '#8a4fc4', 2.6);
    },
  }),
  'goblin hoarder': fighter({
    ...goblin('#9cc254'),
    size: 0.9,
    torso: clothes(TUNIC, '#c23a52', gold),
    back(brush) {
      // The coins come before the sack: its cloth hides their lower parts, and they seem to stick
      // out of the opening.
      for (const [x, y] of [
        [-22, -46],
        [-14, -48],
        [-18, -51],
      ])
        brush.solid(oval(x, y, 3.6), gold, 1);
      brush.solid('M-25 -45H-10L-12 -40Q0 -32 -3 -18Q-14 -10 -27 -17Q-32 -32 -23 -40Z', '#d9b070', 4);
      brush.solid(oval(-19, -26, 4.6), gold, 1);
    },
    head(brush, pose) {
      goblinHead(brush, '#9cc254', pose);
      brush.solid('M-6 -10L-7 -18L-2.6 -15L1 -20L4.6 -15L9 -18L8 -10Z', gold, 1.2);
    },
  }),
  'goblin chief': fighter({
    ...goblin('#5f9e48'),
    girth: 7,
    boots: '#5a3722',
    weapon: [(brush, color) => brush.at({ scale: 1.25 }, () => weapons.axe(brush, color)), steel, 'swing'],
    back: (brush, pose) => brush.at({ scaleX: 1.3 }, () => cape(brush, '#b32d35', pose)),
    torso(brush) {
      brush.solid('M-13 -35Q0 -40 13 -35Q19 -22 13 -12Q0 -7 -13 -12Q-18 -22 -13 -35Z', '#5f9e48', 3);
      brush.line('M-11 -33L12 -19', '#4a3020', 3);
      brush.solid('M-15 -19Q0 -14 15 -19L14 -8L8 -11L3 -6L-3 -11L-13 -7Z', '#7a4a2c');
      brush.solid(oval(3, -16, 4), gold, 1);
      // The spike needs to precede the shoulder plate, which covers its base.
      brush.solid('M-17 -37L-23 -43L-12 -40Z', bone, 1);
      brush.solid(oval(-11, -34, 8, 6), '#7f899c');
    },
    head(brush, pose) {
      goblinHead(brush, '#5f9e48', pose);
      brush.solid('M-2.6 9L-3.6 2.6L1 8ZM11 9L12.6 3L7.6 8Z', '#fff8e6', 0.5);
      // Horns go before the helmet, which hides their roots; the tusks above must follow
      // goblinHead, or the face would cover them.
      brush.solid('M-9 -8Q-21 -11 -18 -24Q-14 -15 -6 -14ZM10 -8Q22 -11 19 -24Q15 -15 7 -14Z', bone, 1.4);
      brush.solid('M-12.6 -4Q-12 -16 1 -16Q13 -16 14 -4L6.6 -5L5 0L3.4 -5Z', '#6d7689');
      brush.solid(oval(4, -10, 2.2), '#e2483d', 0.8);
    },
  }),
  'skeleton warrior': fighter({
    ...skeleton,
    weapon: [weapons.sword, steel, 'swing'],
    shield: '#3f5f9e',
    torso: brush => ribs(brush, '#4a5578'),
    head(brush, pose) {
      skull(brush, '#ff5a4a', pose);
      brush.solid('M-12.6 4Q-15 -15 1 -15Q14 -15 14 -5L-5 -5.6L-6 5Z', '#7f899c');
    },
  }),
  'skeleton archer': fighter({
    ...skeleton,
    size: 0.94,
    weapon: [(brush, color) => brush.at({ scale: 0.85 }, () => weapons.bow(brush, color)), '#a06a3c', 'aim'],
    back: (brush, pose) => cape(brush, '#9a3a34', pose),
    torso: brush => ribs(brush, '#6b4a34'),
    head(brush, pose) {
      hood(brush, '#b04a3c');
      // The smaller skull leaves the hood showing as a rim around it.
      brush.at({ x: 1, y: 1, scale: 0.86 }, () => skull(brush, '#ffc84a', pose));
    },
  }),
  'skeleton mage': fighter({
    ...skeleton,
    sleeves: '#2f6f9e',
    girth: 4,
    weapon: [weapons.staff, '#7fe0ff', 'cast'],
    torso: clothes(ROBE, '#2f6f9e', '#1c3550'),
    head(brush, pose) {
      hood(brush, '#3585b8');
      // A dark oval between hood and skull gives the depth of the hood; the skull is shrunk to
      // 0.78 to leave a dark edge.
      brush.flat(oval(2, 0, 12), '#12203a');
      brush.at({ x: 1.4, y: 1.4, scale: 0.78 }, () => skull(brush, '#7fe0ff', pose));
    },
  }),
  'skeleton king': fighter({
    ...skeleton,
    girth: 4.4,
    sleeves: '#4a4660',
    legs: '#4a4660',
    boots: '#6d7689',
    weapon: [
      (brush, color) => brush.at({ scale: 1.25 }, () => weapons.sword(brush, color)),
      '#9fe6ff',
      'swing',
    ],
    back(brush, pose) {
      brush.at({ scaleX: 1.45, scaleY: 1.12, y: 3 }, () => cape(brush, '#6a2f96', pose));
      brush.solid('M-8 -32L-20 -52L0 -44L19 -52L10 -32Z', '#4d2272');
    },
    torso(brush) {
      brush.at({ scaleX: 1.25 }, () => ribs(brush, '#6a2f96'));
      // The glow follows the ribs, so it lies over the bones and not behind them.
      brush.glow(1, -26, 8, '#7fe0ff');
      for (const x of [-11, 11]) brush.solid(oval(x, -32, 6.6, 4.6), gold, 1.6);
    },
    head(brush, pose) {
      skull(brush, '#7fe0ff', pose);
      brush.solid('M-11 -7L-13 -21L-6 -15L1 -24L8 -15L15 -21L13 -7Q1 -10 -11 -7Z', gold, 1.8);
      brush.solid(oval(1, -13, 2.2), '#e2483d', 0.8);
    },
  }),
  imp: fighter({
    ...goblin('#f0563c'),
    size: 0.82,
    boots: '#3a2230',
    weapon: [weapons.fork, gold, 'thrust'],
    back(brush, { time }) {
      brush.limb(`M-5 -14Q-20 -6 -21 ${-17 + 2 * wave(time)}`, '#f0563c', 1.8);
      // The wing turns about its root at -5, -29, because its outline starts at the origin. Tail
      // and wing use time, not step, and so move in the idle clip too.
      brush.at({ x: -5, y: -29, turn: 12 * wave(time) }, () =>
        brush.solid('M0 0Q-10 -16 -25 -12Q-21 -8 -22 -2Q-16 -4 -14 3Q-8 0 0 5Z', '#8a2440'),
      );
    },
    torso(brush) {
      brush.solid('M-6 -33Q0 -36 6 -33Q11 -20 7 -13Q0 -10 -7 -13Q-10 -20 -6 -33Z', '#f0563c');
      brush.flat(oval(2, -21, 4.6, 6), '#ffb07a');
    },
    head(brush, pose) {
      // The imp has no goblin ears, so it calls glare and grin itself instead of goblinHead. The
      // horns come first to have their roots hidden.
      brush.solid('M-8 -6Q-16 -13 -11 -22Q-9 -14 -2 -11ZM9 -6Q17 -13 13 -22Q11 -14 4 -11Z', '#ffe9c0', 1.2);
      brush.solid('M-12 -1Q-12 -12 1 -12Q13 -12 13 0Q13 11 2 12Q-11 11 -12 -1Z', '#f0563c');
      glare(brush, '#fff3a0');
      grin(brush, pose);
    },
  }),
};
