import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function onPath(name: string): string | undefined {
  return (process.env.PATH ?? '')
    .split(delimiter)
    .map(folder => join(folder, name))
    .find(existsSync);
}

/** The browser for tests and pictures: CHROMIUM_PATH, else the first one on PATH. */
export function findChromium(): string | undefined {
  return process.env.CHROMIUM_PATH ?? names.map(onPath).find(path => path !== undefined);
}

/** Installs Debian's browser where there is none and the machine allows it. */
export function ensureChromium(): string {
  if (!findChromium() && process.getuid?.() === 0 && onPath('apt-get')) {
    const apt = (...args: string[]) =>
      execFileSync('apt-get', args, {
        stdio: 'inherit',
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      });
    apt('update', '-qq');
    apt('install', '-y', '-qq', 'chromium');
  }
  const path = findChromium();
  if (!path) throw new Error('No Chromium found: install it, or name it in CHROMIUM_PATH.');
  return path;
}
