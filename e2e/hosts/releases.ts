import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { root } from '../../tools/generators/generator';

export interface Release {
  /** The package. */
  folder: string;
  /** Its files for the update server. */
  remote: string;
}

/** Builds as for players, with the settings of a deployment whose names lead to this machine. */
export async function buildRelease(host: string, version: string, ...options: string[]): Promise<Release> {
  const out = join(root, 'dist/e2e', version);
  const settings = join(import.meta.dirname, 'deployment.json');
  const args = [host, version, '--release', '--settings', settings, '--out', out, ...options];
  // The test runner's mode is not that of a build.
  const env = { ...process.env, NODE_ENV: 'production' };
  await promisify(execFile)(process.execPath, ['--import', 'tsx', 'tools/build.ts', ...args], {
    cwd: root,
    env,
  });
  return { folder: join(out, host), remote: join(out, `${host}-remote`) };
}
