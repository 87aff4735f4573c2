/*
 * Checks how an answer of the update server becomes a result, with a transport that gives a fixed
 * answer in place of a real request. Failures go through `askUpdateServer`, which fills the result
 * it is handed, and are compared by the text the player would read. The order of versions and the
 * check on paths are tested directly.
 */
import '../testing';
import { expect, test } from 'vitest';
import { type HttpResult, setHttpTransport } from '../../framework/http';
import { staysInFolder } from './endpoints';
import { askUpdateServer } from './request';
import { CheckVersionRet, FetchPatchRet, type ReplyRet, SplitInfoRet } from './results';
import { compareVersion } from './versions';

const done = (reply: unknown, status = 200): HttpResult => ({
  kind: 'done',
  status,
  text: JSON.stringify(reply),
});

/**
 * Without `digests` the key vanishes in `JSON.stringify`, so the reply looks like one from a
 * server that sends none.
 */
const split = (files: string[], digests?: object) => done({ code: 0, files, digests });

// `1.x.0` equals `1.y.0` because both middle parts parse to NaN, for which neither comparison
// holds. The last two rows give 1 both ways round, since the numbers of parts differ.
test.each([
  ['0.1.2', '0.1.14', -1],
  ['0.0.60', '0.0.34', 1],
  ['1.x.0', '1.y.0', 0],
  ['1.0', '1.0.0', 1],
  ['1.0.0', '1.0', 1],
])('version %s against %s is %i', (a, b, order) => {
  expect(compareVersion(a, b)).toBe(order);
});

test.each<[string, new () => ReplyRet, HttpResult, string]>([
  ['a time-out', FetchPatchRet, { kind: 'timeout' }, '[获取补丁]请求超时'],
  ['no network', CheckVersionRet, { kind: 'error' }, '[检查版本]网络错误，请检查您的网络'],
  ['a status above 304', CheckVersionRet, done({ code: 0, version: '1' }, 305), '[检查版本]服务器错误'],
  ['no JSON', CheckVersionRet, { kind: 'done', status: 200, text: '<html>' }, '[检查版本]服务器错误'],
  ['no code', CheckVersionRet, done({ version: '1' }), '[检查版本]服务器错误'],
  ["the server's code", CheckVersionRet, done({ code: 1001 }, 304), '[检查版本]找不到版本号信息'],
  ['an unknown code', SplitInfoRet, done({ code: 7 }), '[分包]Unkown error'],
  [
    'a version that is a path',
    CheckVersionRet,
    done({ code: 0, version: '1/../../a' }),
    '[检查版本]服务器错误',
  ],
  [
    'a digest that is no text',
    FetchPatchRet,
    done({ code: 0, patch: 'a', digest: 7 }),
    '[获取补丁]服务器错误',
  ],
  ['one such digest', SplitInfoRet, split(['a', 'b'], { a: 'd', b: {} }), '[分包]服务器错误'],
  ['a file outside', SplitInfoRet, split(['../a']), '[分包]服务器错误'],
])('%s ends in a text', async (_, Ret, answer, text) => {
  setHttpTransport(async () => answer);
  const ret = await askUpdateServer('version?', {}, new Ret());
  expect([ret.isSuccess(), ret.errorMessage()]).toEqual([false, text]);
});

// Files without a digest must still be keys of the map, because the download takes its list of
// names from there.
test('an update server may send no digests', async () => {
  setHttpTransport(async () => done({ code: 0, patch: 'a.zip', files: ['a', 'b'] }));
  expect((await askUpdateServer('fetch_patch?', {}, new FetchPatchRet())).patchUri).toBe('a.zip');
  const { digests } = await askUpdateServer('split_info?', {}, new SplitInfoRet());
  expect([...digests.keys()]).toEqual(['a', 'b']);
});

// Only a whole segment of two dots leads out, so `a..b` passes. Encoded dots and slashes count
// like plain ones, and a percent sign that begins no valid escape is refused.
test.each([
  ['patches/0.1.15.zip', true],
  ['a..b/..c/d..', true],
  ['../a.zip', false],
  ['a/..', false],
  ['a\\..\\..\\b', false],
  ['%2e%2e/a.zip', false],
  ['a%2F.%2E%2fb', false],
  // Addresses lose such characters.
  ['.\t./a.zip', false],
  ['a/..\n', false],
  ['a/.. ', false],
  ['100%.zip', false],
  [undefined, false],
])('%j stays in its folder: %s', (path, stays) => {
  expect(staysInFolder(path)).toBe(stays);
});
