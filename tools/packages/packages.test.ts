import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { root, writeOut } from '../generators/generator';
import { sizeObjections } from './minigame';
import { objectionsTo, readOrder, type Settings } from './order';

const deployment = join(root, 'e2e/hosts/deployment.json');

test.each<[string, Partial<Settings>, RegExp[]]>([
  ['native', {}, []],
  ['browser', { HOT_UPDATE_URL_ROOT: '' }, []],
  ['wxgame', { serverLists: {} }, []],
  ['browser', { channel: 'test' }, [/"test" is one for tests/, /no game server for the channel "test"/]],
  ['qqgame', { HOT_UPDATE_URL_ROOT: 'http://a.test/delta_res/' }, [/HOT_UPDATE_URL_ROOT must be an https/]],
  ['native', { SERVER_STATUS_URL_ROOT: '' }, [/SERVER_STATUS_URL_ROOT must be an https/]],
])('a release for %s with %o', (host, change, objections) => {
  const { settings } = readOrder([host, '--release', '--settings', deployment]);
  expect(objectionsTo({ ...settings, ...change })).toEqual(
    objections.map(text => expect.stringMatching(text)),
  );
});

test('the game counts towards the 4 MB where the host has no sub-packages', () => {
  const target = mkdtempSync(join(tmpdir(), 'package-'));
  onTestFinished(() => rmSync(target, { recursive: true }));
  writeOut(join(target, 'shared.js'), new Uint8Array(3 * 2 ** 20));
  writeOut(join(target, 'subpackages/logic/game.js'), new Uint8Array(1.5 * 2 ** 20));
  expect(sizeObjections(target, 'wxgame')).toEqual([]);
  expect(sizeObjections(target, 'qqgame')).toEqual([expect.stringContaining('has 4.5 MB')]);
});
