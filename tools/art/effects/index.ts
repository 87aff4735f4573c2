/*
 * Merges the burst and loop tables into one, looks an effect up by a clip's `art`, and paints one
 * frame scaled to the clip's width.
 */
import type { ArtClip } from '../../../src/kit/packages/format';
import type { Brush } from '../brush';
import { bursts } from './bursts';
import type { Light } from './light';
import { loops } from './loops';

const lights: Record<string, Light | undefined> = { ...bursts, ...loops };

export function lightOf({ art }: ArtClip): Light {
  const light = lights[art];
  if (!light) throw new Error(`no effect "${art}"`);
  return light;
}

/** Paints one frame, whose middle is the origin. */
export function paintEffect(brush: Brush, clip: ArtClip, frame: number): void {
  const { frames, paint } = lightOf(clip);
  // A clip 200 wide gives scale 1, as effects have radius 100; frame 2 of 8 gives time 0.25.
  brush.at({ scale: clip.size[0] / 200 }, () => paint(brush, frame / frames, clip.color));
}
