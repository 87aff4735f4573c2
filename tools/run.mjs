// The door to every npm command: installs what is missing, then hands over to the TypeScript tool of that name.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');

/** The packages that npm notes as installed are those that the lock file names. */
function installed() {
  const noted = join(root, 'node_modules/.package-lock.json');
  if (!existsSync(noted)) return false;
  const wanted = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8')).packages;
  const present = JSON.parse(readFileSync(noted, 'utf8')).packages;
  return Object.entries(wanted).every(
    ([path, entry]) => path === '' || entry.optional || present[path]?.version === entry.version,
  );
}

function giveUp(reason) {
  console.error(reason);
  process.exit(1);
}

/** What ends this process ends npm's work at once. It would go on unseen, and the next start would run into it. */
async function install() {
  const npm = process.env.npm_execpath;
  if (!npm) giveUp('Packages are missing: install them with "npm ci".');
  const work = spawn(process.execPath, [npm, 'ci', '--no-audit', '--no-fund'], {
    cwd: root,
    stdio: 'inherit',
  });
  const stop = () => work.kill('SIGKILL');
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'];
  for (const signal of signals) process.on(signal, stop);
  const [status] = await once(work, 'close');
  for (const signal of signals) process.off(signal, stop);
  if (status !== 0) giveUp('\nThe packages are not installed yet: the next npm command begins that anew.');
}

if (!installed()) await install();
const { register } = await import('tsx/esm/api');
register();
// The tool finds its own arguments only.
const [command] = process.argv.splice(2, 1);
try {
  await import(`./${command}.ts`);
} catch (error) {
  // What a tool or the system refuses is said in plain words; only a mistake in the code needs its place there.
  giveUp(error.name === 'Error' || error.code ? error.message : error);
}
