// What a build is asked for, and whether that can be shipped.
import { readdirSync, readFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { isChannel, traitsOf } from '../../src/core/config/channels';
import type { GameServer } from '../../src/core/network/outside';
import type { BuildSettings } from '../../src/framework/build';
import { root } from '../generators/generator';
import { layOver } from './deployment';

export interface Settings extends BuildSettings {
  /** The game servers of each channel. A mini-game gets its own from the update server. */
  readonly serverLists: Readonly<Record<string, GameServer[] | undefined>>;
  readonly release: boolean;
}

export interface Order {
  settings: Settings;
  /** The folder of the package. */
  target: string;
  /** Holds what belongs below the root of the update server. */
  remote: string;
  /** The app leaves most resources out, and fetches them at its first start. */
  split: boolean;
}

const folder = join(root, 'build');
const settingsOf = (host: string) => JSON.parse(readFileSync(join(folder, `${host}.json`), 'utf8'));

/** The page's settings are the ground; over them lie the host's, then those of a deployment. Throws in plain words. */
export function readOrder(args: string[]): Order {
  const { values, positionals } = parseArgs({
    args,
    allowPositionals: true,
    options: {
      release: { type: 'boolean', default: false },
      split: { type: 'boolean', default: false },
      settings: { type: 'string' },
      out: { type: 'string' },
    },
  });
  const [host = 'browser', version = ''] = positionals;
  const hosts = readdirSync(folder)
    .filter(file => file.endsWith('.json'))
    .map(file => basename(file, '.json'));
  if (!hosts.includes(host)) throw new Error(`There is no host "${host}". There are ${hosts.join(', ')}.`);
  // A version with more or fewer numbers would count as newer than every other, for ever.
  if (!/^(\d+\.\d+\.\d+)?$/.test(version)) throw new Error(`"${version}" is no version such as 0.1.15.`);
  if (values.split && host !== 'native') throw new Error('Only the native app has split resources.');
  const ground = { ...settingsOf('browser'), ...settingsOf(host) };
  const settings = {
    ...(values.settings ? layOver(ground, values.settings, hosts.map(settingsOf)) : ground),
    version,
    release: values.release,
  };
  // Always a folder of the host's name, since it is emptied first.
  const target = join(values.out ? resolve(values.out) : join(root, 'dist'), host);
  return { settings, target, remote: `${target}-remote`, split: values.split };
}

const isHttps = (address: string) => URL.canParse(address) && new URL(address).protocol === 'https:';

const isTestChannel = (channel: string) => traitsOf(channel).isTestChannel === true;

type Check = [fails: boolean, objection: string];

function serverChecks([channel, servers = []]: [string, GameServer[] | undefined]): Check[] {
  return [
    [!isChannel(channel), `serverLists names servers for "${channel}", which is no channel.`],
    [isTestChannel(channel), `serverLists names servers for the test channel "${channel}".`],
    [
      // The client puts the scheme before the wsshost and the port behind it.
      !servers.every(({ wsshost, wssport }) => wsshost && wssport && /^([^\s/:]+|\[.+\])$/.test(wsshost)),
      `Each game server of the channel "${channel}" needs its wsshost, without scheme, port or path, and its wssport.`,
    ],
  ];
}

/** Why players could not be given a client with these settings. */
export function objectionsTo(settings: Settings): string[] {
  const { host, channel, SERVER_STATUS_URL_ROOT: status, HOT_UPDATE_URL_ROOT: updates } = settings;
  const checks: Check[] = [
    [host !== 'browser' && !settings.version, 'An app or a mini-game needs a version, such as 0.1.15.'],
    [!isChannel(channel), `There is no channel "${channel}".`],
    [isTestChannel(channel), `The channel "${channel}" is one for tests.`],
    [
      host === 'browser' && !traitsOf(channel).isMixLogin,
      `The channel "${channel}" has no login for a page.`,
    ],
    [
      !isHttps(status) || status.endsWith('/'),
      `SERVER_STATUS_URL_ROOT must be an https address that does not end in "/", and is "${status}".`,
    ],
    [
      host !== 'browser' && !(isHttps(updates) && updates.endsWith('/')),
      `HOT_UPDATE_URL_ROOT must be an https address that ends in "/", and is "${updates}".`,
    ],
    [
      host !== 'minigame' && !settings.serverLists[channel]?.length,
      `serverLists names no game server for the channel "${channel}".`,
    ],
    ...Object.entries(settings.serverLists).flatMap(serverChecks),
  ];
  return checks.filter(([fails]) => fails).map(([, objection]) => objection);
}
