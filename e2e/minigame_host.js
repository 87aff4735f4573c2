// A mini-game host without a page: scripts run in a worker from which all that such hosts lack is taken away.
const Canvas = OffscreenCanvas;
const Address = URL;
const Code = Function;
const Font = FontFace;
const Bytes = Blob;
const { fonts } = self;
const decodePicture = createImageBitmap.bind(self);

function read(path, type = '') {
  const request = new XMLHttpRequest();
  request.open('GET', `/${path}`, false);
  if (type) request.responseType = type;
  request.send();
  if (request.status !== 200) throw new Error(`no such file ${path}`);
  return request.response;
}

/** Answers through the options, as the host's functions do. */
function answering(work) {
  return options => {
    Promise.resolve()
      .then(() => work(options))
      .then(options.success, error => options.fail?.({ errMsg: String(error) }));
    return { onProgressUpdate() {} };
  };
}

/** The host's pictures are objects of its own, which its graphics functions take. */
function createImage() {
  const image = { width: 0, height: 0 };
  return Object.defineProperty(image, 'src', {
    set(path) {
      decodePicture(new Bytes([read(path, 'arraybuffer')])).then(bitmap => {
        Object.assign(image, { bitmap, width: bitmap.width, height: bitmap.height });
        image.onload();
      });
    },
  });
}

for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
  for (const name of ['texImage2D', 'texSubImage2D']) {
    const upload = prototype[name];
    prototype[name] = function (...values) {
      const last = values.pop();
      return upload.call(this, ...values, last?.bitmap ?? last);
    };
  }
}

/** Hands itself over when it starts. */
let renderer;
globalThis.__PIXI_APP_INIT__ = app => {
  renderer = app;
};

const modules = new Map();

function run(path) {
  if (!modules.has(path)) {
    const module = { exports: {} };
    modules.set(path, module);
    const require = name => run(new Address(name, `http://package/${path}`).pathname.slice(1));
    new Code('require', 'module', 'exports', `${read(path)}\n//# sourceURL=${path}`)(
      require,
      module,
      module.exports,
    );
  }
  return modules.get(path).exports;
}

/** The family's name as it stands in a font file. */
function fontName(file) {
  let entry = 12;
  while (file.getUint32(entry) !== 0x6e616d65) entry += 16;
  const table = file.getUint32(entry + 8);
  const texts = table + file.getUint16(table + 4);
  let name = '';
  for (let at = 0; at < file.getUint16(table + 14); at += 2) {
    name += String.fromCharCode(file.getUint16(texts + file.getUint16(table + 16) + at));
  }
  return name;
}

/** Tells the test how far the player's bar was when the package came, and what the package has brought. */
const fetchPackage = answering(({ name }) => {
  try {
    const { value } = renderer.stage.getChildByLabel('bar', true);
    run(`subpackages/${name}/game.js`);
    postMessage({ progress: value, entry: typeof globalThis.GameLogic.entry });
  } catch (error) {
    postMessage(error.stack);
  }
});

function createHost(screen, width, height) {
  const canvases = [screen];
  const host = {
    env: { USER_DATA_PATH: 'wxfile://usr' },
    createCanvas: () => canvases.pop() ?? new Canvas(1, 1),
    createImage,
    getFileSystemManager: () => ({
      readFile: answering(({ filePath, encoding }) => ({
        data: read(filePath, encoding ? '' : 'arraybuffer'),
      })),
    }),
    getSystemInfoSync: () => ({
      windowWidth: width,
      windowHeight: height,
      pixelRatio: 1,
      system: 'Android 14',
    }),
    getStorageSync: () => '',
    loadFont(path) {
      const file = read(path, 'arraybuffer');
      const family = fontName(new DataView(file));
      fonts.add(new Font(family, file));
      return family;
    },
    loadSubpackage(options) {
      fetchPackage(options);
      return {
        onProgressUpdate: report =>
          report({ progress: 40, totalBytesWritten: 400, totalBytesExpectedToWrite: 1000 }),
      };
    },
  };
  for (const name of ['onShow', 'onHide', 'onTouchStart', 'onTouchMove', 'onTouchEnd', 'onTouchCancel']) {
    host[name] = () => {};
  }
  return host;
}

/** Stands for the function that makes code out of text, which the hosts forbid. */
function NoCode() {
  throw new Error('Mini-games make no code at run time');
}
NoCode.prototype = Code.prototype;

/** What pages and workers have and mini-game hosts have not. */
const missing = [
  ...[
    'OffscreenCanvas',
    'OffscreenCanvasRenderingContext2D',
    'WebGLRenderingContext',
    'WebGL2RenderingContext',
  ],
  ...['createImageBitmap', 'ImageBitmap', 'Blob', 'URL', 'FontFace', 'fonts', 'fetch', 'WebSocket', 'Worker'],
  ...['navigator', 'location', 'performance', 'crypto', 'TextEncoder', 'TextDecoder', 'self'],
  ...['addEventListener', 'removeEventListener'],
];

addEventListener('unhandledrejection', ({ reason }) => postMessage(reason?.stack ?? String(reason)));
addEventListener('message', ({ data: { canvas, width, height } }) => {
  globalThis.wx = createHost(canvas, width, height);
  for (const name of missing) Object.defineProperty(globalThis, name, { value: undefined, writable: true });
  globalThis.Function = NoCode;
  run('game.js');
});
