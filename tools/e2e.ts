// Builds the client and plays its main road in a real browser against the local server.
import { ensureChromium } from './chromium';
import './generate';
import { runProgram } from './programs';

process.env.CHROMIUM_PATH = ensureChromium();
const walked =
  runProgram('tsx', 'tools/build.ts') &&
  runProgram('vitest', 'run', '--project', 'e2e', ...process.argv.slice(2));
if (!walked) process.exit(1);
