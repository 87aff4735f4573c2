// Builds the client for a host: "npm run build -- wxgame" makes dist/wxgame. Without a host, the page.
// "npm run build -- wxgame 0.0.61" keeps a mini-game's package small and makes dist/wxgame-remote, the files that
// the update server offers for that version.
import { cpSync, readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { type BuildOptions, build } from 'vite';
import './generate';
import { resources, root } from './generators/generator';
import { writeMiniGameFiles } from './minigame_package';

const hosts = readdirSync(join(root, 'build'))
  .filter(file => file.endsWith('.json'))
  .map(file => basename(file, '.json'));
const [host = 'browser', version] = process.argv.slice(2);
if (!hosts.includes(host)) {
  console.error(`There is no host "${host}". There are ${hosts.join(', ')}.`);
  process.exit(1);
}
const { miniGameType } = JSON.parse(readFileSync(join(root, 'build', `${host}.json`), 'utf8'));
const target = join(root, 'dist', host);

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

process.env.CLIENT_HOST = host;
await build({
  root,
  // Vite leaves it to the user of a library otherwise.
  define: { 'process.env.NODE_ENV': '"production"' },
  build: { copyPublicDir: false, ...(miniGameType ? miniGame : page) },
});
if (miniGameType) {
  await writeMiniGameFiles(target, miniGameType, version);
} else {
  cpSync(resources, join(target, 'res'), { recursive: true });
  cpSync(join(root, 'generated/library.json'), join(target, 'library.json'));
}
