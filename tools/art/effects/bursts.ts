// Effects that play once: hits, explosions, and the moments of a fighter's life.
import { between, box, darker, faint, lighter, oval, TURN, times } from '../brush';
import {
  around,
  beam,
  core,
  fading,
  flame,
  type Light,
  ring,
  rising,
  scatter,
  shard,
  sparks,
  spread,
  star,
  swell,
  zigzag,
} from './light';

/**
 * Eight frames fill four columns and two rows of a sheet, the ten of a slow effect five columns
 * and two rows.
 */
const quick = (paint: Light['paint']): Light => ({ frames: 8, ms: 40, paint });
const slow = (paint: Light['paint']): Light => ({ frames: 10, ms: 55, paint });

/** Every hit begins white. */
const flash: Light['paint'] = (brush, time, color) =>
  core(brush, 0, 0, between(70, 98, time), color, 1 - 2.2 * time);

/**
 * Coordinates are units about the middle of the frame. Within an effect, later calls paint over
 * earlier ones, so their order matters. Colours need exactly six hex digits, because faint appends
 * the alpha to them.
 */
export const bursts: Record<string, Light> = {
  sparks: quick((brush, time, color) => {
    flash(brush, time, color);
    sparks(brush, time, color);
    brush.at({ turn: 20 }, () => star(brush, 0, 0, 80 * fading(2 * time, 0), color));
  }),
  slash: quick((brush, time, color) => {
    flash(brush, time, color);
    // Half the length of the cut along each axis. It runs from the upper left to the lower right,
    // bent a little by the control point at 14, -14.
    const reach = 62 * spread(0.3 + 2 * time);
    beam(brush, `M${-reach} ${-reach}Q14 -14 ${reach} ${reach}`, color, 11 * fading(time, 0.1));
    sparks(brush, time, color, 6, 4);
  }),
  shatter: quick((brush, time, color) => {
    flash(brush, time, color);
    ring(brush, time, color, 1, 64);
    // The shards shrink as they fly, to 60 percent at time 1.
    scatter(brush, time, 8, size => shard(brush, 26 * size * (1 - 0.4 * time), color), 72);
  }),
  embers: quick((brush, time, color) => {
    // Painted before the flash, which therefore covers the embers at the start.
    scatter(brush, time, 7, size => core(brush, 0, 0, 44 * size * (1 - 0.7 * time), color), 64);
    flash(brush, time, color);
    sparks(brush, time, '#ffd86a', 6, 4);
  }),
  crackle: quick((brush, time, color) => {
    flash(brush, time, color);
    // Five bolts, 72 degrees apart, turn together. The last argument of zigzag differs for each
    // bolt, 1 to 5 at time 0, and moves on with time, up to 41 to 45 at 0.5.
    for (const index of times(5)) {
      const bolt = zigzag(
        [8, 0],
        [between(50, 86, spread(time)), 0],
        4,
        16,
        1 + index + Math.floor(80 * time),
      );
      brush.at({ turn: 72 * index + 90 * time }, () => beam(brush, bolt, color, 5, fading(time)));
    }
  }),
  splash: quick((brush, time, color) => {
    flash(brush, time, color);
    scatter(brush, time, 9, size => {
      brush.flat(oval(0, 0, 14 * size, 10 * size), color);
      // A small highlight, off the centre of the drop, makes it look wet.
      brush.flat(oval(3, -2, 4 * size), '#ffffffd0');
    });
  }),
  twinkle: quick((brush, time, color) => {
    flash(brush, time, color);
    ring(brush, time, color, 1, 70);
    scatter(brush, time, 6, size => star(brush, 0, 0, 24 * size, color), 74);
  }),
  guard: quick((brush, time, color) => {
    // Fill and outline grow and fade as one, since both are painted inside the same placement.
    brush.at({ scale: between(0.7, 1, spread(time)), alpha: fading(time) }, () => {
      const shield = 'M0 -66Q28 -48 52 -50Q56 36 0 72Q-56 36 -52 -50Q-28 -48 0 -66Z';
      brush.flat(shield, faint(color, 0.35));
      beam(brush, shield, color, 7);
    });
  }),
  thorns: quick((brush, time, color) => scatter(brush, time, 10, size => shard(brush, 30 * size, color), 64)),
  shockwave: slow((brush, time, color) => {
    brush.at({ scaleY: 0.7 }, () => {
      // Four stops lie at 0, 1/3, 2/3 and 1 of the radius. The wave is thus brightest at two
      // thirds and clear at the centre and the rim. A radius of 0 paints nothing.
      brush.halo(0, 0, 92 * spread(time), [
        faint(color, 0),
        faint(color, 0.1 * fading(time)),
        faint(color, 0.5 * fading(time)),
        faint(color, 0),
      ]);
      // Runs 1.6 times as fast, so its strength is used up at time 0.28.
      flash(brush, 1.6 * time, color);
      sparks(brush, time, color, 14, 2.4);
    });
    // Stays outside the flattened placement and gets the 0.7 as an argument of its own.
    ring(brush, time, color, 0.7);
  }),
  explosion: slow((brush, time, color) => {
    ring(brush, time, color, 0.75);
    // Smoke thickens while the fire dies: its alpha grows with time, and the strength of the
    // yellow centre below reaches 0 at about 0.58. It comes before the fire so that it lies behind
    // it.
    scatter(brush, time, 7, size => brush.glow(0, 0, 44 * size, '#2a1c22', 1.2 * time), 54);
    scatter(brush, time, 9, size => core(brush, 0, 0, 50 * size * fading(time, 0.3), color), 52);
    core(brush, 0, 0, between(50, 98, spread(2 * time)), '#ffb03c', 1.4 - 2.4 * time);
    sparks(brush, time, '#ffd86a', 13, 2.6);
  }),
  blaze: slow((brush, time, color) => {
    ring(brush, time, color, 0.6);
    core(brush, 0, 0, 90, color, 1.1 - 2 * time);
    for (const index of times(11)) {
      // The circle is flattened to 0.6 of its height and climbs with time. Sizes repeat as 15, 18
      // and 21, so neighbours differ.
      const [x, y] = around((index / 11) * TURN, 60 * spread(time));
      flame(brush, x, 0.6 * y - 16 * time, (15 + 3 * (index % 3)) * swell(0.15 + 0.85 * time), color);
    }
    flame(brush, 0, -26 * time, 36 * fading(time, 0.1), color);
  }),
  frost: slow((brush, time, color) => {
    ring(brush, time, color, 0.6);
    flash(brush, 1.4 * time, color);
    for (const index of times(7)) {
      // The middle shard, index 3, is the longest at 36 and points straight up at -90 degrees. The
      // outermost have 21 and lean 66 degrees to either side.
      const length = (36 - 5 * Math.abs(index - 3)) * spread(3 * time);
      brush.at({ x: 9 * (index - 3), y: 12, turn: 22 * (index - 3) - 90, alpha: fading(time, 0.5) }, () =>
        brush.at({ x: 0.8 * length }, () => shard(brush, length, color)),
      );
    }
    scatter(brush, time, 8, size => star(brush, 0, 0, 9 * size, color));
  }),
  vines: slow((brush, time, color) => {
    for (const index of times(5)) {
      // The origin is the root, so the growing scaleY lifts the vine out of the ground. Every
      // other vine is mirrored.
      brush.at(
        {
          x: 30 * (index - 2),
          y: 68,
          scaleX: index % 2 ? 1.3 : -1.3,
          scaleY: 1.6 * spread(2 * time),
          alpha: fading(time, 0.7),
        },
        () => {
          brush.limb('M0 0C-22 -30 22 -46 2 -76q-10 -12 -16 -2', darker(color, 0.3), 5);
          brush.solid('M2 -38q14 -16 24 -6q-8 12 -24 6Z', color);
        },
      );
    }
  }),
  portal: slow((brush, time, color) => {
    brush.at({ y: 44, scaleY: 0.36 }, () => core(brush, 0, 0, 96, color, 0.8 * swell(time)));
    brush.at({ y: 44 }, () => ring(brush, time, color, 0.36));
    rising(time / 2, 7, (x, y) => beam(brush, `M${x} ${y - 12}v26`, color, 3, swell(time)));
  }),
  soul: slow((brush, time, color) => {
    scatter(brush, time, 8, size => brush.glow(0, 0, 24 * size, '#d9d2e6', 0.8), 46);
    core(brush, 0, 0, 46, color, 1 - 3 * time);
    // The soul rises 62 units over time 0 to 1 and sways by up to 5.
    brush.at({ x: 5 * Math.sin(7 * time), y: -62 * time, alpha: swell(0.1 + 0.9 * time) }, () => {
      brush.glow(0, 0, 26, color, 0.7);
      brush.fade('M-10 0Q-10 -12 0 -12Q10 -12 10 0Q10 14 -4 26Q0 14 -10 0Z', [
        '#ffffff',
        faint(color, 0.8),
        faint(color, 0),
      ]);
      brush.flat(oval(-3.6, -2, 1.6, 2.4) + oval(3.6, -2, 1.6, 2.4), '#3a3560');
    });
  }),
  gather: slow((brush, time, color) => {
    core(brush, 0, 0, 50, color, 0.8 * swell(time));
    // Time runs backwards here: the ring and the sparks of a burst close in instead of flying
    // apart.
    ring(brush, 1 - time, color, 1, 70);
    sparks(brush, 1 - time, color, 14, 2);
  }),
  pillar: slow((brush, time, color) => {
    const strength = swell(0.12 + 0.88 * time);
    // Four columns, one inside the other, from the plain colour outside to a paler one within.
    // Their alphas add up: at full strength each has 0.34, and the middle, under all four, about
    // 0.81.
    for (const width of [34, 24, 14, 6]) {
      const tint = faint(lighter(color, 1 - width / 34), 0.34 * strength);
      brush.fade(box(-width * strength, -98, 2 * width * strength, 116), [faint(color, 0), tint, tint]);
    }
    // The foot of the columns: they start at -98 and are 116 high, which ends at 18.
    brush.at({ y: 18 }, () => {
      brush.at({ scaleY: 0.36 }, () => core(brush, 0, 0, 70, color, strength));
      ring(brush, time, color, 0.36, 76);
    });
    rising(time / 2, 9, (x, y) => star(brush, 0.9 * x, 0.8 * y - 30, 8 * strength, color));
  }),
};
