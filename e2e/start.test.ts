// The README's first command, in a copy of the project in which nothing has been generated.
import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { TestClient } from '../server/testing/client';
import { MessageID } from '../src/messages/message_id_pb';
import { root } from '../tools/generators/generator';

const onWindows = process.platform === 'win32';
/**
 * A new folder for each run, so that nothing generated by an earlier one is found.
 */
const copy = mkdtempSync(join(tmpdir(), 'fresh-'));
let npm: ChildProcess;
let page = '';

beforeAll(async () => {
  const ignored = readFileSync(join(root, '.gitignore'), 'utf8').split('\n');
  // Entries are compared as whole paths from the root, not as patterns. The closing slash goes
  // because `relative` gives none: `dist/` has to become `dist`.
  const leftOut = new Set(['.git', ...ignored.filter(Boolean).map(line => line.replace(/\/$/, ''))]);
  const isWanted = (path: string) => !leftOut.has(relative(root, path).replaceAll('\\', '/'));
  cpSync(root, copy, { recursive: true, filter: isWanted });
  symlinkSync(join(root, 'node_modules'), join(copy, 'node_modules'), 'junction');
  const env = { ...process.env, NO_COLOR: '1' };
  // Detached, the shell leads a process group of its own, which lets `afterAll` end npm and all
  // that it has started together.
  npm = spawn('npm start -- --port 0', { cwd: copy, env, shell: true, detached: !onWindows });
  page = await new Promise((resolve, reject) => {
    let output = '';
    const read = (text: Buffer) => {
      // The address may come in pieces, so the search runs over everything printed so far.
      // `NO_COLOR` keeps colour codes out of the middle of it.
      output += text;
      const address = /http:\/\/[\d.]+:\d+\//.exec(output);
      if (address) resolve(address[0]);
    };
    npm.stdout?.on('data', read);
    npm.stderr?.on('data', read);
    // Matters only before the address is found; once the promise is resolved, a later exit changes
    // nothing.
    npm.on('exit', () => reject(new Error(output)));
  });
});

afterAll(async () => {
  if (npm.pid && npm.exitCode === null) {
    // Listens before the kill, so that the exit cannot be missed.
    const ended = once(npm, 'exit');
    // Ending the shell alone would leave its children running: `/t` takes the whole tree, and
    // elsewhere the negative pid means the whole group.
    if (onWindows) spawnSync('taskkill', ['/pid', String(npm.pid), '/t', '/f']);
    else process.kill(-npm.pid, 'SIGKILL');
    await ended;
  }
  rmSync(copy, { recursive: true, maxRetries: 3 });
});

test('npm start serves the page and the game, and neither accounts nor an editor', async () => {
  expect(await (await fetch(page)).text()).toContain('src/loading/main.ts');
  expect((await fetch(`${page}src/main.ts`)).status).toBe(200);
  const { servers } = await (await fetch(`${page}res/serverlist_debug.json`)).json();
  const client = await TestClient.connect(servers[0].port);
  const { Account } = await client.call(MessageID.C2S_TOURIST_REGISTER_ACCOUNT);
  client.cut();

  const account = 'server/data/10001.json';
  // Shows that the name does stand in the file; without this the checks below could pass for a
  // wrong path.
  expect(readFileSync(join(copy, account), 'utf8')).toContain(Account);
  for (const path of [account, `${account}?raw`, `${account}?import`, `@fs${copy}/${account}`]) {
    expect(await (await fetch(page + path)).text(), path).not.toContain(Account);
  }
  expect((await fetch(`${page}__open-in-editor?file=README.md`)).status).toBe(403);
});
