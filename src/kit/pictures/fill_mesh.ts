/*
 * Draws only a part of a texture without squeezing the rest into it. `fillOutline` gives the
 * visible part of a unit square as the corners of a fan. `FillMesh.show` uses these numbers twice,
 * as texture coordinates and, multiplied by width and height, as positions, so each point keeps
 * its place in the whole picture.
 */
import { Mesh, MeshGeometry, type Texture } from 'pixi.js';
import { clamp } from '../../framework/geometry';

export type FillWay = 'none' | 'right' | 'left' | 'up' | 'down' | 'round';

/**
 * The longest outline is a full "round": centre, top middle, four corners and the point reached.
 */
const pointCount = 7;
const corners = [
  { turn: 1 / 8, x: 1, y: 0 },
  { turn: 3 / 8, x: 1, y: 1 },
  { turn: 5 / 8, x: 0, y: 1 },
  { turn: 7 / 8, x: 0, y: 0 },
];

/**
 * The visible part of a square of size 1, as the corners of a fan. A fill grows towards its direction; "round"
 * turns clockwise from the top.
 */
function fillOutline(way: FillWay, amount: number): number[] {
  const part = clamp(amount, 0, 1);
  const rest = 1 - part;
  switch (way) {
    case 'right':
      return [0, 0, part, 0, part, 1, 0, 1];
    case 'left':
      return [rest, 0, 1, 0, 1, 1, rest, 1];
    case 'down':
      return [0, 0, 1, 0, 1, part, 0, part];
    case 'up':
      return [0, rest, 1, rest, 1, 1, 0, 1];
    case 'round': {
      // A quarter passes only the corner at 1/8, so the fan goes from the top middle over (1, 0)
      // to (1, 0.5).
      const passed = corners.filter(corner => corner.turn < part).flatMap(({ x, y }) => [x, y]);
      return [0.5, 0.5, 0.5, 0, ...passed, ...onEdge(part)];
    }
    case 'none':
      return [0, 0, 1, 0, 1, 1, 0, 1];
  }
}

function onEdge(turn: number): [number, number] {
  const x = Math.sin(turn * 2 * Math.PI);
  const y = -Math.cos(turn * 2 * Math.PI);
  const reach = 0.5 / Math.max(Math.abs(x), Math.abs(y));
  return [0.5 + x * reach, 0.5 + y * reach];
}

/** A picture of which only a part is drawn. */
export class FillMesh extends Mesh<MeshGeometry> {
  constructor(texture: Texture) {
    const geometry = new MeshGeometry({
      positions: new Float32Array(pointCount * 2),
      uvs: new Float32Array(pointCount * 2),
      indices: new Uint32Array([0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6]),
    });
    super({ geometry, texture });
  }

  show(way: FillWay, amount: number, width: number, height: number): void {
    const outline = fillOutline(way, amount);
    // Shorter outlines repeat their last point, which leaves the spare triangles without area.
    while (outline.length < pointCount * 2) outline.push(...outline.slice(-2));
    this.geometry.uvs = new Float32Array(outline);
    this.geometry.positions = new Float32Array(outline.map((value, i) => value * (i % 2 ? height : width)));
  }

  override destroy(): void {
    // Fetched first, because a destroyed mesh no longer has its geometry.
    const geometry = this.geometry;
    super.destroy();
    geometry.destroy();
  }
}
