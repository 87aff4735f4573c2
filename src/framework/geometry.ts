export function clamp(value: number, least: number, most: number): number {
  return Math.max(least, Math.min(value, most));
}

/** A point or a direction; y grows downwards. */
export class Vec2 {
  constructor(
    public x = 0,
    public y = 0,
  ) {}

  clone(): Vec2 {
    return new Vec2(this.x, this.y);
  }

  set(x: number, y: number): this {
    this.x = x;
    this.y = y;
    return this;
  }

  add(v: Vec2): Vec2 {
    return new Vec2(this.x + v.x, this.y + v.y);
  }

  sub(v: Vec2): Vec2 {
    return new Vec2(this.x - v.x, this.y - v.y);
  }

  scale(f: number): Vec2 {
    return new Vec2(this.x * f, this.y * f);
  }

  dot(v: Vec2): number {
    return this.x * v.x + this.y * v.y;
  }

  length(): number {
    return Math.hypot(this.x, this.y);
  }

  distance(v: Vec2): number {
    return Math.hypot(this.x - v.x, this.y - v.y);
  }

  /** The same direction with length 1; (0, 0) stays (0, 0). */
  normalize(): Vec2 {
    return this.scale(1 / (this.length() || 1));
  }

  rotate(radians: number): Vec2 {
    const cos = Math.cos(radians);
    const sin = Math.sin(radians);
    return new Vec2(this.x * cos - this.y * sin, this.x * sin + this.y * cos);
  }

  turn90(): Vec2 {
    return new Vec2(-this.y, this.x);
  }
}

export class Rect {
  constructor(
    public x = 0,
    public y = 0,
    public width = 0,
    public height = 0,
  ) {}

  /** Whether the point lies inside or on an edge. */
  contains(p: { x: number; y: number }): boolean {
    return p.x >= this.x && p.x <= this.x + this.width && p.y >= this.y && p.y <= this.y + this.height;
  }
}

/** Red, green, blue and alpha, 0 to 255 each. */
export class Color {
  constructor(
    public r = 0,
    public g = 0,
    public b = 0,
    public a = 255,
  ) {}

  /** 0xrrggbb. */
  toNumber(): number {
    return (this.r << 16) | (this.g << 8) | this.b;
  }

  /** Reads "rrggbb" or "rrggbbaa", with or without "#". */
  static fromHex(text: string): Color {
    const digits = text.replace('#', '');
    const part = (index: number) => Number.parseInt(digits.slice(index * 2, index * 2 + 2), 16);
    return new Color(part(0) || 0, part(1) || 0, part(2) || 0, digits.length > 6 ? part(3) || 0 : 255);
  }
}

/** What the names of colours mean in the texts of screens. The launch replaces the plain ones. */
export const textColors: Record<'white' | 'gray' | 'blue' | 'green' | 'red', number> = {
  white: 0xffffff,
  gray: 0x808080,
  blue: 0x0000ff,
  green: 0x00ff00,
  red: 0xff0000,
};
