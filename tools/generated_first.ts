// Vitest loads this before its tests: they find tables, messages and screens as their sources are now.
import './generate';

export function setup(): void {}
