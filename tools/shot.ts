// Draws screens into shots/*.png, so that whoever builds them can look at them. Needs no game server.
//   npm run shot -- basic/confirmPanel                     one item; "confirmPanel" does when no other package has it
//   npm run shot -- basic/btn_function1 button=1 lock=0    with these controller pages; "child.page=2" for a child's
//   npm run shot -- home/main_panel --size 600x800         on another screen
//   npm run shot -- --sheet basic                          all items and clips of a package, with their names
//   npm run shot -- --sheet basic --pages                  and once more for each page of their controllers
import { mkdirSync, writeFileSync } from 'node:fs';
import { createServer as createHttpServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { type Browser, chromium, type Page, type ViewportSize } from 'playwright-core';
import { createServer, type ViteDevServer } from 'vite';
import type { XY } from '../src/kit/packages/format';
import { ensureChromium } from './chromium';
import './generate';
import { root } from './generators/generator';
import { findItem, packageNames, source, splitAddress } from './screens/sources';
import { type Cut, caption, type ShotRequest, type Shown } from './shot/request';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    sheet: { type: 'string' },
    pages: { type: 'boolean' },
    size: { type: 'string', default: '480x800' },
  },
});

const html = `<!doctype html><link rel="icon" href="data:," /><style>html, body { margin: 0; height: 100%; background: #14131a }</style>
<script type="module" src="/tools/shot/page.ts"></script>`;

/** "ui://basic/tips", "basic/tips", "tips" and "ui://" with ids all mean "basic/tips". */
function addressOf(text: string): string {
  const name = text.replace('ui://', '');
  const found = packageNames.flatMap(pack => {
    const { id = '', items = {} } = source(pack) ?? {};
    return Object.entries(items)
      .filter(([item, entry]) => [item, `${pack}/${item}`, `${id}${entry.id}`].includes(name))
      .map(([item]) => `${pack}/${item}`);
  });
  if (found.length === 1) return found[0];
  throw new Error(found.length > 1 ? `"${text}" may mean ${found.join(', ')}` : `There is no item "${text}"`);
}

/** The package and all whose items and pictures it shows. */
function withNeeded(name: string, known = new Set<string>()): Set<string> {
  if (known.has(name) || !packageNames.includes(name)) return known;
  known.add(name);
  for (const [, other] of JSON.stringify(source(name)).matchAll(/"(?:ui:\/\/)?(\w+)\//g))
    withNeeded(other, known);
  return known;
}

/** Serves the page and opens it; what it complains about is printed here. */
async function open(
  vite: ViteDevServer,
  browser: Browser,
  viewport: ViewportSize,
  sharpness: number,
): Promise<Page> {
  const web = createHttpServer((request, response) => {
    if (request.url !== '/') return vite.middlewares(request, response);
    response.setHeader('Content-Type', 'text/html');
    response.end(html);
  });
  await new Promise<void>(done => void web.listen(0, '127.0.0.1', done));
  browser.once('disconnected', () => web.close());
  const page = await browser.newPage({ viewport, deviceScaleFactor: sharpness });
  page.on('console', message => {
    const wanted = ['error', 'warning'].includes(message.type()) && !message.text().includes('GL Driver');
    if (wanted) console.error(message.text());
  });
  page.on('pageerror', error => console.error(error.message));
  const broken = new Promise<never>((_, reject) => page.once('pageerror', reject));
  await page.goto(`http://127.0.0.1:${(web.address() as AddressInfo).port}/`);
  await Promise.race([page.waitForFunction('window.shot'), broken]);
  return page;
}

async function draw(
  viewport: ViewportSize,
  sharpness: number,
  name: string,
  request: ShotRequest,
): Promise<void> {
  const vite = await createServer({
    root,
    appType: 'custom',
    logLevel: 'error',
    server: { middlewareMode: true, hmr: false, ws: false },
  });
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  try {
    const page = await open(vite, browser, viewport, sharpness);
    const clip = await page.evaluate<Cut>(`window.shot(${JSON.stringify(request)})`);
    // Pictures from outside the packages arrive later.
    await page.waitForTimeout(300);
    const file = join(root, 'shots', `${name.replaceAll('/', '.')}.png`);
    mkdirSync(join(root, 'shots'), { recursive: true });
    writeFileSync(file, await page.screenshot({ clip }));
    console.log(file);
  } finally {
    await browser.close();
    await vite.close();
  }
}

type State = Pick<Shown, 'item' | 'pages'>;

/** The item as it begins, and with each other page of its controllers. */
function states(item: string): State[] {
  const { controllers = {}, start = {} } = findItem(item) ?? {};
  const pages = Object.entries(controllers).flatMap(([name, count]) =>
    Array.from({ length: Array.isArray(count) ? count.length : count }, (_, page) => [name, page] as const),
  );
  const others = pages.filter(([name, page]) => page !== (start[name] ?? 0));
  return [[], ...others.map(([name, page]) => [`${name}=${page}`])].map(set => ({ item, pages: set }));
}

function clipSize(address: string): XY {
  const [pack, name] = splitAddress(address);
  const { clips, figures } = source(pack) ?? {};
  return (clips?.[name] ?? figures?.[name.replace(/_idle$/, '')])?.size ?? [0, 0];
}

/** Rows of six, each as high as its highest item; large items become smaller. */
function arrange(items: State[]): { shown: Shown[]; viewport: ViewportSize } {
  const columns = 6;
  const [column, highest, gap] = [228, 220, 12];
  const shown: Shown[] = [];
  let y = gap;
  for (let first = 0; first < items.length; first += columns) {
    let row = 0;
    items.slice(first, first + columns).forEach((state, index) => {
      const [width, height] = findItem(state.item)?.size ?? clipSize(state.item);
      const scale = Math.min(1, (column - 2 * gap) / (width || 1), highest / (height || 1));
      shown.push({ ...state, x: gap + index * column, y, scale });
      row = Math.max(row, height * scale);
    });
    y += caption + row + 2 * gap;
  }
  return { shown, viewport: { width: columns * column, height: Math.ceil(y) } };
}

if (values.sheet) {
  const { items: own = {}, clips = {}, figures = {} } = source(values.sheet) ?? {};
  const pictures = [...Object.keys(clips), ...Object.keys(figures).map(figure => `${figure}_idle`)];
  const items = [...pictures, ...Object.keys(own)].map(item => `${values.sheet}/${item}`);
  const { shown, viewport } = arrange(
    values.pages ? items.flatMap(states) : items.map(item => ({ item, pages: [] })),
  );
  const packages = [...withNeeded(values.sheet)];
  await draw(viewport, 1, values.sheet, { packages, shown, sheet: true });
} else {
  const [wanted, ...pages] = positionals;
  if (!wanted) throw new Error('Name an item, as in "npm run shot -- basic/confirmPanel"');
  const item = addressOf(wanted);
  const [width, height] = values.size.split('x').map(Number);
  const packages = [...withNeeded(item.slice(0, item.indexOf('/')))];
  const request = { packages, shown: [{ item, pages, x: 0, y: 0, scale: 1 }], sheet: false };
  await draw({ width, height }, 2, [item, ...pages].join(' '), request);
}
