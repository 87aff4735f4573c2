// How things are made: of parts in a few materials, all outlined, lit from above and as glossy as their material.
import {
  type Brush,
  darker,
  faint,
  INK,
  lighter,
  oval,
  type Placement,
  type Point,
  polygon,
  TURN,
  times,
} from '../brush';

export interface Material {
  color: string;
  /** From 0, cloth, to 1, glass. */
  gloss: number;
}

export const materials = {
  wood: { color: '#a86a38', gloss: 0 },
  ebony: { color: '#5b4468', gloss: 0.3 },
  leather: { color: '#c07f45', gloss: 0.15 },
  hide: { color: '#74452c', gloss: 0 },
  paper: { color: '#f3e2b6', gloss: 0 },
  fur: { color: '#f2eee2', gloss: 0 },
  red: { color: '#dd4a44', gloss: 0.15 },
  green: { color: '#45ad62', gloss: 0.15 },
  blue: { color: '#4a7fe0', gloss: 0.15 },
  violet: { color: '#9a5ce0', gloss: 0.15 },
  rock: { color: '#7d7d96', gloss: 0 },
  iron: { color: '#9dabc4', gloss: 0.9 },
  silver: { color: '#d3deef', gloss: 1 },
  copper: { color: '#e08a4e', gloss: 0.9 },
  gold: { color: '#f7c23e', gloss: 1 },
} satisfies Record<string, Material>;

/** By its name; a colour, "#8fd3ff", is a precious stone. */
export function materialOf(name: string): Material {
  if (name.startsWith('#')) return { color: name, gloss: 1 };
  if (name in materials) return materials[name as keyof typeof materials];
  throw new Error(`no material "${name}"`);
}

/** What a thing is made of. Only enchanted things have a stone. */
export interface Make {
  body: Material;
  trim: Material;
  stone?: Material;
}

/** Paints within 29 units of the origin. */
export type Thing = (smith: Smith, make: Make) => void;

const EDGE = 0.85;

/** The corners of a regular figure, the first at the top. */
export const corners = (count: number, radiusX: number, radiusY = radiusX, begin = 0) =>
  times(count).map((index): Point => {
    const angle = ((index + begin) / count) * TURN;
    return [Math.sin(angle) * radiusX, -Math.cos(angle) * radiusY];
  });

export const star = (points: number, outer: number, inner: number) => {
  const dents = corners(points, inner, inner, 0.5);
  return polygon(corners(points, outer).flatMap((tip, index) => [tip, dents[index]]));
};

export class Smith {
  constructor(readonly brush: Brush) {}

  at(place: Placement, paint: () => void): void {
    this.brush.at(place, paint);
  }

  /** Paints, and once more mirrored. */
  both(paint: () => void): void {
    for (const scaleX of [1, -1]) this.at({ scaleX }, paint);
  }

  /** A body, in shade for `depth` units along its lower edge. */
  part(path: string, { color, gloss }: Material, depth = 3): void {
    const { brush } = this;
    brush.line(path, darker(color, 0.84), 2 * EDGE);
    brush.flat(path, darker(color, 0.36));
    brush.within(path, () => {
      const stops = [lighter(color, 0.24 + 0.3 * gloss), color, darker(color, 0.06 + 0.1 * gloss)];
      this.at({ x: -0.45 * depth, y: -depth }, () => brush.fade(path, stops));
      this.at({ x: 0.5, y: 0.9 }, () => brush.line(path, faint('#fffbe6', 0.3 + 0.45 * gloss), 1.1));
      if (gloss > 0.5) brush.sheen(path, 0.4 * gloss);
    });
  }

  /** A shaft, a band, a chain. */
  rod(path: string, { color, gloss }: Material, width: number): void {
    const { brush } = this;
    const light = (offset: number, paint: string, share: number) =>
      this.at({ x: -offset * width, y: -offset * width }, () => brush.line(path, paint, share * width));
    brush.line(path, darker(color, 0.84), width + 2 * EDGE);
    brush.line(path, darker(color, 0.34), width);
    light(0.1, color, 0.68);
    light(0.18, lighter(color, 0.3 + 0.5 * gloss), 0.2);
  }

  /** A fold or a groove in a part of that material. */
  seam(path: string, { color }: Material, width = 1.1): void {
    this.at({ x: 0.3, y: 0.8 }, () => this.brush.line(path, faint(lighter(color, 0.6), 0.5), width));
    this.brush.line(path, darker(color, 0.58), width);
  }

  hollow(path: string): void {
    this.brush.fade(path, [INK, '#352a48']);
  }

  /** A rivet, a pearl, a ball of glass. Nothing without a material. */
  bead(x: number, y: number, radius: number, material: Material | undefined): void {
    if (!material) return;
    const { brush } = this;
    const { color } = material;
    const round = oval(x, y, radius);
    brush.line(round, darker(color, 0.84), Math.min(2 * EDGE, 0.7 * radius));
    brush.fade(round, [darker(color, 0.25), color, lighter(color, 0.1)]);
    brush.within(round, () => brush.glow(x + 0.25 * radius, y + 0.55 * radius, radius, lighter(color, 0.7)));
    brush.flat(oval(x - 0.32 * radius, y - 0.42 * radius, 0.3 * radius, 0.24 * radius), '#ffffff');
  }

  /** A cut stone about the origin: each edge of its outline, clockwise, has a facet as bright as it faces the light. */
  cut(outline: readonly Point[], { color }: Material, table = 0.55): void {
    const { brush } = this;
    const inner = outline.map(([x, y]): Point => [x * table, y * table]);
    brush.line(polygon(outline), darker(color, 0.84), 2 * EDGE);
    for (const [index, from] of outline.entries()) {
      const next = (index + 1) % outline.length;
      const to = outline[next];
      const lit = Math.cos(Math.atan2(to[1] - from[1], to[0] - from[0]) + 0.6);
      const shade = lit > 0 ? lighter(color, 0.62 * lit ** 2) : darker(color, -0.5 * lit);
      const facet = polygon([from, to, inner[next], inner[index]]);
      brush.flat(facet, shade);
      brush.line(facet, faint(lighter(color, 0.6), 0.45), 0.5);
    }
    if (table === 0) return;
    brush.fade(polygon(inner), [darker(color, 0.08), color, lighter(color, 0.42)]);
    brush.within(polygon(inner), () => brush.sheen(polygon(inner), 0.5));
  }

  glint(x: number, y: number, radius: number): void {
    this.at({ x, y }, () => this.brush.flat(star(4, radius, 0.22 * radius), '#ffffff'));
  }
}
