// Builds the client: npm run build -- [host] [version] [options]. Without a host, the page.
// dist/<host> is the package; dist/<host>-remote holds what belongs below the root of the update server.
//   --settings <file>   a deployment's settings, which take the place of those in build/
//   --release           for players: without operators' and test requests; refuses what cannot be shipped
//   --split             the native app leaves its large resources to the update server
//   --out <folder>      in place of dist
import { rmSync } from 'node:fs';
import { type BuildOptions, build, defaultClientConditions, type Plugin } from 'vite';
import './generate';
import { root } from './generators/generator';
import { sizeObjections, writeMiniGameFiles } from './packages/minigame';
import { type Order, objectionsTo, readOrder } from './packages/order';
import { pageFiles, writeAppUpdates, writePageFiles } from './packages/page';

/** What the loading display and the game both need is one bundle, so that it exists once at run time. */
const codeSplitting = { groups: [{ name: 'shared', minShareCount: 2 }] };

const page: BuildOptions = {
  rolldownOptions: { input: { loading: 'index.html', game: 'src/main.ts' }, output: { codeSplitting } },
};

/** Plain scripts that require each other by their names. */
const miniGame: BuildOptions = {
  lib: {
    entry: { loading: 'src/loading/main.ts', 'subpackages/logic/game': 'src/main.ts' },
    formats: ['cjs'],
  },
  rolldownOptions: { output: { codeSplitting, entryFileNames: '[name].js', chunkFileNames: '[name].js' } },
};

/** Only the app tells how much of the screen a notch covers, so only its page reaches beneath one. */
const edgeToEdge: Plugin = {
  name: 'edge-to-edge',
  transformIndexHtml: html => html.replace('width=device-width', '$&, viewport-fit=cover'),
};

/** Lets the page ask for its files by the names that they have in this release. */
const nameFiles = (files: ReturnType<typeof pageFiles>): Plugin => ({
  name: 'file-names',
  transformIndexHtml: {
    order: 'post',
    handler: html => html.replace(/(?<=href=")[^"]+/g, path => files.get(path)?.address ?? path),
  },
});

async function writeScripts({ settings, target }: Order, plugins: Plugin[] = []): Promise<void> {
  const { release, serverLists: _, ...clientSettings } = settings;
  await build({
    root,
    plugins,
    define: {
      __BUILD_SETTINGS__: JSON.stringify(clientSettings),
      __RELEASE__: String(release),
      // Vite leaves it to the user of a library otherwise.
      'process.env.NODE_ENV': '"production"',
    },
    // Chooses the start-up code of the host: "#host" in package.json.
    resolve: { conditions: [settings.host, ...defaultClientConditions] },
    build: { outDir: target, copyPublicDir: false, ...(settings.miniGameType ? miniGame : page) },
  });
}

async function writeMiniGame(order: Order): Promise<void> {
  await writeScripts(order);
  await writeMiniGameFiles(order);
}

async function writePage(order: Order): Promise<void> {
  const files = pageFiles(order.settings);
  const isApp = order.settings.host === 'native';
  await writeScripts(order, [nameFiles(files), ...(isApp ? [edgeToEdge] : [])]);
  writePageFiles(order, files.values());
  if (isApp) writeAppUpdates(order);
}

function refuse(objections: string[]): void {
  if (objections.length > 0) throw new Error(['This cannot be shipped:', ...objections].join('\n- '));
}

async function make(order: Order): Promise<void> {
  const { settings, target, remote } = order;
  if (settings.release) refuse(objectionsTo(settings));
  if (settings.host !== 'browser' && !settings.HOT_UPDATE_URL_ROOT) {
    console.warn('No update server is named (--settings): this client will not get past its launch.');
  }
  rmSync(remote, { recursive: true, force: true });
  await (settings.miniGameType ? writeMiniGame : writePage)(order);
  if (settings.release && settings.miniGameType) refuse(sizeObjections(target, settings.miniGameType));
}

try {
  await make(readOrder(process.argv.slice(2)));
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
}
