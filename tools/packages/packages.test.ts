/*
 * Holds the packaging tools to their promises: which orders and settings are refused and in what
 * words, which resource addresses a change moves, what counts towards the size of a main package,
 * and how a patch is ordered. The tests that need settings get them from readOrder, so the host
 * files in the build folder take part, with a deployment file laid over them. Files are written to
 * scratch folders that go when their test ends.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { unzipSync } from 'fflate';
import { expect, onTestFinished, test } from 'vitest';
import { root, writeOut } from '../generators/generator';
import { sizeObjections } from './minigame';
import { objectionsTo, readOrder, type Settings } from './order';
import { pageFiles, writeAppUpdates } from './page';

const deployment = join(root, 'e2e/hosts/deployment.json');
/**
 * An empty wsshost and a port of 0 are both falsy, so this server fails the check on wsshost and
 * wssport; secureServer fills in just those two.
 */
const plainServer = { host: 'a.test', port: 80, wsshost: '', wssport: 0 };
const secureServer = { ...plainServer, wsshost: 'a.test', wssport: 443 };
const serverAt = (wsshost: string) => ({
  serverLists: { vaskor_quorlend: [{ ...secureServer, wsshost }] },
});

/**
 * Has to be called while a test runs, since onTestFinished ties the removal to that test.
 */
function scratchFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), 'package-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

/**
 * Lays the text over the native host's settings. The file's name matters: the refusal of text that
 * is no JSON is expected to name ours.json.
 */
function settingsWith(text: string, version = '1.2.3'): Settings {
  const file = join(scratchFolder(), 'ours.json');
  writeOut(file, text);
  return readOrder(['native', version, '--settings', file]).settings;
}

test('a deployment that names a part of a group leaves the rest, and may name what other hosts have', () => {
  // csj names one of its two fields and links one of several, so the empty texts expected below
  // must come from the ground. wxgame is accepted although the order is for native, because
  // layOver is also given the settings of all hosts.
  const file = { links: { terms: 'a' }, adverts: { csj: { appId: 'b' }, wxgame: { adUnitId: 'c' } } };
  expect(settingsWith(JSON.stringify(file))).toMatchObject({
    links: { terms: 'a', qqGroup: '' },
    adverts: { csj: { appId: 'b', adUnitId: '' }, gromore: { appId: '' } },
  });
});

test.each([
  ['{"channel":', '1.2.3', /ours.json cannot be read/],
  ['{"link":{}}', '1.2.3', /no setting "link"/],
  ['{"host":"browser"}', '1.2.3', /no setting "host"/],
  ['{"gmUids":7}', '1.2.3', /"gmUids" must be a list/],
  ['{"links":{"privcy":"a"}}', '1.2.3', /no setting "links.privcy"/],
  ['{"links":{"terms":null}}', '1.2.3', /"links.terms" must be a text/],
  ['{"adverts":{"csj":{"appID":"a"}}}', '1.2.3', /no setting "adverts.csj.appID"/],
  [
    '{"serverLists":{"debug":[{"wssport":"x"}]}}',
    '1.2.3',
    /"serverLists.debug\[0\].wssport" must be a number/,
  ],
  ['{"gmUids":[1,"2"]}', '1.2.3', /"gmUids\[1\]" must be a number/],
  ['{}', '1.2', /"1.2" is no version/],
])('%s as version %s is refused', (text, version, refusal) => {
  // Reading the order throws here, before any objection is collected. The last row fails on the
  // version alone: 1.2 has two numbers where three are wanted.
  expect(() => settingsWith(text, version)).toThrow(refusal);
});

// Each row gives a host, the settings to replace, and the objections in the order in which
// objectionsTo makes its checks, those on serverLists last.
test.each<[string, Partial<Settings>, RegExp[]]>([
  ['native', {}, []],
  ['browser', { HOT_UPDATE_URL_ROOT: '', version: '' }, []],
  ['wxgame', { serverLists: {} }, []],
  ['native', { version: '' }, [/needs a version/]],
  ['qqgame', { version: '' }, [/needs a version/]],
  ['native', serverAt('[::1]'), []],
  ['native', serverAt('a.test:443'), [/without scheme/]],
  ['native', serverAt('a.test/'), [/without scheme/]],
  ['native', { channel: 'test' }, [/"test" is one for tests/, /no game server for the channel "test"/]],
  [
    'native',
    { channel: 'vaskor_x', serverLists: { vaskor_x: [secureServer] } },
    [/no channel "vaskor_x"/, /"vaskor_x", which is no channel/],
  ],
  ['browser', { channel: 'vaskor_ttgame' }, [/no login for a page/, /no game server/]],
  [
    'ttgame',
    { serverLists: { debug: [plainServer] } },
    [/for the test channel "debug"/, /needs its wsshost/],
  ],
  ['browser', { SERVER_STATUS_URL_ROOT: 'https://a.test/' }, [/does not end in/]],
  ['qqgame', { HOT_UPDATE_URL_ROOT: 'http://a.test/delta_res/' }, [/HOT_UPDATE_URL_ROOT must be an https/]],
  ['native', { SERVER_STATUS_URL_ROOT: '' }, [/SERVER_STATUS_URL_ROOT must be an https/]],
])('a release for %s with %o', (host, change, objections) => {
  const { settings } = readOrder([host, '1.2.3', '--release', '--settings', deployment]);
  // The spread replaces serverLists as a whole, so the deployment's own lists do not mix in.
  // toEqual compares the full list: an objection too many fails a row just as a missing one does.
  expect(objectionsTo({ ...settings, ...change })).toEqual(
    objections.map(text => expect.stringMatching(text)),
  );
});

test('what a release changes has another address, and so has the list of all addresses', () => {
  const { settings } = readOrder(['browser', '--settings', deployment]);
  const before = pageFiles(settings);
  const after = pageFiles({ ...settings, serverLists: { ...settings.serverLists, debug: [plainServer] } });
  // library.json holds the addresses of the resources, so a new digest in one of them changes its
  // content and with it its own digest.
  const changed = [...before.keys()].filter(path => after.get(path)?.address !== before.get(path)?.address);
  expect(changed.sort()).toEqual(['library.json', 'res/serverlist_debug.json']);
});

test('the game counts towards the 4 MB where the host has no sub-packages', () => {
  const target = scratchFolder();
  writeOut(join(target, 'shared.js'), new Uint8Array(3 * 2 ** 20));
  writeOut(join(target, 'subpackages/logic/game.js'), new Uint8Array(1.5 * 2 ** 20));
  // For wxgame the logic folder is left out and 3 MB remain; for qqgame 3 + 1.5 = 4.5 MB count,
  // which is over the limit.
  expect(sizeObjections(target, 'wxgame')).toEqual([]);
  expect(sizeObjections(target, 'qqgame')).toEqual([expect.stringContaining('has 4.5 MB')]);
});

test('a patch ends with the page, so that an app which is killed halfway goes on with the old one', () => {
  const [target, remote] = [scratchFolder(), scratchFolder()];
  // The page is written first on purpose, so that its last place in the archive is not owed to the
  // order of writing.
  for (const file of ['index.html', 'assets/game.js', 'res/ui.json']) writeOut(join(target, file), file);
  writeAppUpdates({ target, remote, settings: settingsWith('{}'), split: false });
  const patch = unzipSync(readFileSync(join(remote, 'patches/1.2.3.zip')));
  // unzipSync fills its result in the order of the archive's entries, so the last key is the last
  // file packed.
  expect(Object.keys(patch).at(-1)).toBe('index.html');
});
