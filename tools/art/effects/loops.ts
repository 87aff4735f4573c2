// Effects that repeat: what flies, what joins two fighters, and what clings to one.
import { type Brush, between, darker, faint, lighter, oval, TURN, times, wave } from '../brush';
import { around, beam, core, flame, type Light, rising, shard, star, swell, zigzag } from './light';

const INK = '#3a2a22';

/**
 * Time takes the values 0, 0.125 and so on up to 0.875; 1 itself is not painted. A painter
 * therefore has to look the same at time 1 as at 0, or the loop jumps where it starts again.
 */
const loop = (paint: Light['paint'], ms = 50): Light => ({ frames: 8, ms, paint });

/** Behind a head at x = 40, with a shade that sets it off from a bright ground. */
function tail(brush: Brush, time: number, color: string, width: number): void {
  brush.glow(40, 0, 2.2 * width, darker(color, 0.6), 1);
  // The shape hangs down from its head, and the quarter turn lays it out to the left: its tip at
  // 136 lands on x = 40 - 136 = -96, still inside the disc.
  brush.at({ x: 40, turn: 90 }, () =>
    brush.fade(`M${-width} 0Q0 ${-width} ${width} 0Q${width / 2} 60 0 136Q${-width / 2} 60 ${-width} 0Z`, [
      lighter(color, 0.4),
      faint(color, 0.55),
      faint(color, 0),
    ]),
  );
  for (const index of times(4)) {
    // Spaces the four sparks a quarter of the way apart: at time 0.5 the last has 1.25 % 1 = 0.25.
    // Its radius is 0 as life reaches 1, so the leap back to the head isn't seen.
    const life = (time + index / 4) % 1;
    core(brush, between(24, -84, life), 0.8 * width * wave(index * 0.37), 13 * (1 - life), color);
  }
}

const arrow = loop((brush, time, color) => {
  tail(brush, time, color, 10);
  brush.glow(58, 0, 36, color, 0.9);
  const [feathers, head] = ['M-24 0L-42 -14H-62L-50 0L-62 14H-42Z', 'M86 0L48 -15L56 0L48 15Z'];
  // In a dark line, like the figures: light alone is lost on sand and snow.
  brush.line('M-44 0H56', INK, 13);
  // Half of a stroke lies outside its shape, so 8 leaves a rim of 4 here, just as 13 does beside a
  // shaft 5 wide. Both dark strokes come before the colours, so that no rim cuts across a
  // neighbouring part.
  brush.line(feathers + head, INK, 8);
  brush.line('M-44 0H56', '#f0d9a8', 5);
  brush.flat(feathers, color);
  brush.fade(head, ['#ffffff', '#ffffff', color]);
});

const icicle = loop((brush, time, color) => {
  tail(brush, time, color, 16);
  brush.at({ x: 36 }, () => shard(brush, 48, color));
});

/** Several that fly together. They are in view too briefly to need more than two frames. */
function shower({ paint }: Light): Light {
  // With the scale of 0.48 a copy reaches 48 from its place, so even the one at x = 48 ends at 96,
  // within the disc.
  const places = [
    [-44, 14],
    [-30, -22],
    [8, 38],
    [20, -40],
    [48, 0],
  ];
  return {
    frames: 2,
    ms: 60,
    // Only the painter of the single effect is taken over; its own frames and ms are dropped, and
    // it sees just the times 0 and 0.5.
    paint(brush, time, color) {
      for (const [x, y] of places) brush.at({ x, y, scale: 0.48 }, () => paint(brush, time, color));
    },
  };
}

export const loops: Record<string, Light> = {
  bolt: loop((brush, time, color) => {
    tail(brush, time, color, 20);
    core(brush, 40, 0, 46 + 4 * wave(time), color);
  }),
  arrow,
  arrows: shower(arrow),
  orb: loop((brush, time, color) => {
    tail(brush, time, color, 22);
    core(brush, 40, 0, 48, color);
    for (const index of times(3)) {
      // In one loop each star moves a third of the circle, to where the next one began, so the end
      // meets the start.
      const [x, y] = around((time + index) * (TURN / 3), 28);
      star(brush, 40 + x, y, 15, color);
    }
  }),
  fireball: loop((brush, time, color) => {
    for (const index of times(7)) {
      const life = (time + index / 7) % 1;
      core(
        brush,
        between(34, -76, life),
        14 * wave(index * 0.43),
        44 * (1 - 0.75 * life),
        color,
        1 - 0.6 * life,
      );
    }
    // A flame points up; turned by -90 it trails to the left, behind the flight.
    brush.at({ x: 40, turn: -90 }, () => flame(brush, 0, 0, 30 + 2 * wave(2 * time), color));
    core(brush, 42, 0, 36, '#ffd86a');
  }),
  icicle,
  icicles: shower(icicle),
  blade: loop((brush, time, color) => {
    brush.glow(0, 0, 96, color, 0.5);
    // The three blades are alike and 120 degrees apart, so a third of a turn already closes the
    // loop.
    brush.at({ turn: 120 * time }, () => {
      for (const turn of [0, 120, 240])
        brush.at({ turn }, () =>
          brush.fade('M-12 0Q-26 -56 30 -80Q4 -44 14 0Z', ['#ffffff', '#ece4cf', color]),
        );
    });
  }, 30),
  cloud: loop((brush, time, color) => {
    for (const index of times(7)) {
      const [x, y] = around(((index + time) / 7) * TURN, 44);
      brush.glow(x, 0.7 * y, 54, color, 0.6);
    }
    rising(time, 6, (x, y, life) =>
      brush.line(oval(x, 0.7 * y, 5), faint(lighter(color, 0.6), swell(life)), 2),
    );
  }, 90),
  lightning: loop((brush, time, color) => {
    // With eight frames the seeds are 1, 11, 21 up to 71, and those of the thin bolt 4 to 74: no
    // two zigzags in the loop share one.
    const seed = 1 + Math.floor(80 * time);
    beam(brush, zigzag([-98, 0], [98, 0], 9, 16, seed + 3), color, 1.2, 0.7);
    beam(brush, zigzag([-98, 0], [98, 0], 11, 13, seed), color, 3);
  }),
  ray: loop((brush, time, color) => {
    beam(brush, 'M-97 0H88', color, 7 + wave(2 * time));
    for (const side of [-1, 1]) {
      // Dividing by 39 puts the last of the 40 points right on x = 92. Each inner array turns into
      // "x,y" in the string, and a path reads the pairs after the first as lines.
      const coil = times(40).map(index => [
        between(-98, 92, index / 39),
        side * 13 * wave(index / 13 - time),
      ]);
      beam(brush, `M${coil.join(' ')}`, color, 1.2, 0.8);
    }
  }),
  stars: loop((brush, time, color) => {
    beam(brush, oval(0, 0, 62, 20), color, 3, 0.5);
    for (const index of times(3)) {
      const [x, y] = around((time + index) * (TURN / 3), 62);
      // A third of y keeps the stars on the flat ring, and y also sets their size: about 31 at the
      // front, 21 at the back.
      star(brush, x, y / 3, 26 + y / 12, color);
    }
  }),
  ice: loop((brush, time, color) => {
    brush.at({ scaleY: 0.34 }, () => core(brush, 0, 0, 96, color, 0.6));
    for (const index of times(6)) {
      const length = index % 2 ? 24 : 17;
      // Shards point right, so -90 stands them up; the rest fans them outwards, from -27.5 degrees
      // at x = -55 to 27.5 at x = 55.
      brush.at({ x: 22 * (index - 2.5), y: -0.5 * length, turn: 11 * (index - 2.5) - 90 }, () =>
        shard(brush, length, color),
      );
      // The lower bound keeps the radius from going negative; a star is simply out for that part
      // of the loop.
      star(brush, 22 * (index - 2.5), -1.6 * length, 11 * Math.max(0, wave(time + index * 0.37)), color);
    }
  }, 100),
  flames: loop(
    (brush, time, color) =>
      rising(time, 6, (x, y, life) => flame(brush, 0.8 * x, 0.7 * y + 10, 22 * swell(life), color)),
    70,
  ),
  bubbles: loop((brush, time, color) => {
    rising(time, 6, (x, y, life) =>
      brush.at({ x, y, scale: 0.5 + life, alpha: 1.6 * swell(life) }, () => {
        brush.flat(oval(0, 0, 14), faint(color, 0.85));
        brush.line(oval(0, 0, 14), darker(color, 0.6), 3.5);
        brush.flat(oval(5, -5, 4), '#ffffff');
      }),
    );
  }, 110),
  bubble: loop((brush, time, color) => {
    brush.halo(
      0,
      0,
      90,
      [0.04, 0.06, 0.1, 0.2, 0.5, 0].map(alpha => faint(color, alpha)),
    );
    beam(brush, oval(0, 0, 76), color, 2.4, 0.75 + 0.2 * wave(time));
    // The two arcs mirror each other through the middle, so half a turn is enough to close the
    // loop.
    brush.at({ turn: 180 * time }, () =>
      beam(brush, 'M-76 0A76 76 0 0 1 -54 -54M76 0A76 76 0 0 1 54 54', color, 4),
    );
  }, 90),
  wind: loop((brush, time, color) => {
    for (const index of times(3)) {
      // The flattening must be the outer step: the arc then runs round a level ellipse, whereas
      // spinning outside it would tumble the ellipse itself.
      brush.at({ y: -16 * index, scaleY: 0.32, scale: 1 - 0.12 * index }, () =>
        brush.at({ turn: 360 * time + 120 * index }, () =>
          beam(brush, 'M-76 0A76 76 0 0 1 38 -66', color, 7, 0.85),
        ),
      );
    }
  }),
  chevrons: loop(
    (brush, time, color) =>
      rising(time, 4, (x, y, life) => {
        const chevron = `M${1.4 * x - 15} ${y + 8}l15 -16l15 16`;
        // Swell is 0 at both ends of a life, which hides the leap from the top back to the bottom.
        brush.line(chevron, faint(INK, swell(life)), 15);
        beam(brush, chevron, color, 5, swell(life));
      }),
    80,
  ),
};
