import type { Component } from './component';

/** The layers, back to front; the first one is the root. Filled when the root is made. */
export const scene: { layers: readonly Component[] } = { layers: [] };
