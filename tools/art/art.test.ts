/*
 * Paints every frame of a drawing on a canvas a little larger than the frame and fails when paint
 * reaches the margin. Clips of packages and single things go through this same check, and the last
 * test holds the size limit of a canvas.
 */
import { expect, test } from 'vitest';
import { packageNames, source } from '../screens/sources';
import { type Drawing, layOut } from './atlas';
import { Brush, times } from './brush';
import { paintThing, things } from './things';

/** These span the distance between two fighters, from edge to edge. */
const lines = ['line_4', 'gaze'];

function isCutOff({
  size: [width, height],
  frames,
  paint,
}: Pick<Drawing, 'size' | 'frames' | 'paint'>): boolean {
  // One spare pixel on each side. The frames are painted over one another, so a single look at the
  // margin covers them all.
  const brush = Brush.on(width + 2, height + 2);
  brush.at({ x: width / 2 + 1, y: height / 2 + 1 }, () => {
    for (const frame of times(frames)) paint(brush, frame);
  });
  brush.context.clearRect(1, 1, width, height);
  const { data } = brush.context.getImageData(0, 0, width + 2, height + 2);
  // Every fourth byte is an alpha. Soft light of up to 100 in 255 may run over.
  return data.some((value, index) => index % 4 === 3 && value > 100);
}

const withClips = packageNames.filter(name => /^(char|npc|effect)\d?$/.test(name));

test.each(withClips)('no clip of %s runs over the edge of its frames', name => {
  const pack = source(name);
  const clips = [...(pack ? layOut(pack).clips : [])].filter(([clip]) => !lines.includes(clip));
  expect(clips.filter(([, drawing]) => isCutOff(drawing)).map(([clip]) => clip)).toEqual([]);
});

test('every thing keeps its whole contour within its picture', () => {
  const cutOff = Object.keys(things).filter(shape =>
    isCutOff({
      size: [128, 128],
      frames: 1,
      paint: brush => paintThing(brush, `${shape} iron gold #ffffff`, 128),
    }),
  );
  expect(cutOff).toEqual([]);
});

// 1100 units at 2 pixels make 2200.
test('nothing can be painted that is too large for an old phone', () => {
  expect(() => Brush.on(480, 1100, 2)).toThrow('larger than 2048');
});
