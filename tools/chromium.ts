import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function onPath(name: string): string[] {
  return (process.env.PATH ?? '').split(delimiter).map(folder => join(folder, name));
}

/** Where Chrome and Edge lie on the systems that put no browser on the PATH. */
function usualPlaces(): string[] {
  const { platform, env } = process;
  if (platform === 'darwin') {
    return ['Chromium', 'Google Chrome', 'Microsoft Edge'].map(
      name => `/Applications/${name}.app/Contents/MacOS/${name}`,
    );
  }
  if (platform !== 'win32') return [];
  const folders = [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA];
  return ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'].flatMap(program =>
    folders.flatMap(folder => (folder ? join(folder, program) : [])),
  );
}

/** The browser for tests and pictures: CHROMIUM_PATH, else the first one that is installed. */
export function findChromium(): string | undefined {
  return process.env.CHROMIUM_PATH ?? [...names.flatMap(onPath), ...usualPlaces()].find(existsSync);
}

/** Installs Debian's browser where there is none and the machine allows it. */
export function ensureChromium(): string {
  if (!findChromium() && process.getuid?.() === 0 && onPath('apt-get').some(existsSync)) {
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    for (const args of [
      ['update', '-qq'],
      ['install', '-y', '-qq', 'chromium'],
    ])
      spawnSync('apt-get', args, { stdio: 'inherit', env });
  }
  const path = findChromium();
  if (!path)
    throw new Error('There is no Chromium, Chrome or Edge: install one, or name it in CHROMIUM_PATH.');
  return path;
}
