// What the tool and its page tell each other.

export interface ShotRequest {
  packages: string[];
  /** One item with these controller pages … */
  item?: string;
  pages?: string[];
  /** … or several side by side. */
  sheet?: string[];
}

/** Where the picture is on the page. */
export interface Cut {
  x: number;
  y: number;
  width: number;
  height: number;
}

const columns = 6;
export const cell = { width: 228, height: 230, caption: 20 };

export const cellPlace = (index: number) => ({
  x: (index % columns) * cell.width + 8,
  y: Math.floor(index / columns) * cell.height + 8,
});

export const sheetSize = (count: number) => ({
  width: columns * cell.width,
  height: Math.ceil(count / columns) * cell.height + 8,
});
