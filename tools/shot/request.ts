// What the tool and its page tell each other.

/** An item with these controller pages, "button=1"; in a sheet at this place and scale, below its name. */
export interface Shown {
  item: string;
  pages: string[];
  x: number;
  y: number;
  scale: number;
}

export interface ShotRequest {
  packages: string[];
  /** One item is shown as the game shows it, several side by side. */
  shown: Shown[];
  sheet: boolean;
}

/** Where the picture is on the page. */
export interface Cut {
  x: number;
  y: number;
  width: number;
  height: number;
}

export const caption = 20;
