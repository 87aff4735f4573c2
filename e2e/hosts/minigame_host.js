// A mini-game host without a page: scripts run in a worker that keeps nothing but the language and the host's object.
// The phone fills in HOST_NAME ("wx", "qq" or "tt") and ROUTES.
import { FakeAudioContext } from '../../src/engine/fakes';
import { openEyes } from '../eyes';
import { paintOnDemand } from '../paint';
import { overhearLogger } from './logger';
import { ageEngine } from './old_engine';
import { followRoutes, hurry, spareStrokes } from './surroundings';

openEyes();
paintOnDemand();
// Must come before the constants below, which take fetch and WebSocket from the global object.
// Taken earlier, they would lead to the real names of the deployment.
followRoutes(ROUTES);
hurry();
spareStrokes();

/**
 * These constants keep what this script itself needs. leaveOnlyLanguage later deletes the global
 * names and Function is replaced, but a reference held here goes on working.
 */
const Canvas = OffscreenCanvas;
const Address = URL;
const Code = Function;
const Font = FontFace;
const Bytes = Blob;
const Socket = WebSocket;
const Request = XMLHttpRequest;
const { fonts, fetch, postMessage } = self;
const complain = console.error;
const decoder = new TextDecoder();
const decodePicture = createImageBitmap.bind(self);

/**
 * The phone reports an error as a URI-encoded header, since a header cannot carry any character.
 * Without the header the value is null and the answer counts as good.
 */
function check(failure) {
  if (failure) throw new Error(decodeURI(failure));
}

/** Runs a function of the phone, and gives the bytes of its answer. */
async function askPhone(name, options) {
  const response = await fetch(`/${name}`, { method: 'POST', body: JSON.stringify(options) });
  check(response.headers.get('Failure'));
  return response.arrayBuffer();
}

/**
 * Blocks the worker until the phone has answered. require, loadFont and the storage functions need
 * this, since they return their result directly. A synchronous request may ask for an arraybuffer
 * in a worker, though not in a page.
 */
function askPhoneAtOnce(name, options) {
  const request = new Request();
  request.open('POST', `/${name}`, false);
  request.responseType = 'arraybuffer';
  request.send(JSON.stringify(options));
  check(request.getResponseHeader('Failure'));
  return request.response;
}

const parse = bytes => JSON.parse(decoder.decode(bytes));
const read = filePath => askPhoneAtOnce('read', { filePath });

/** Answers through the options, as the host's functions do. */
function answering(work) {
  return options => {
    // The work starts in a then, so that an error thrown at once reaches fail just as a rejected
    // promise does. An error thrown by success itself does not go to fail: it becomes an unhandled
    // rejection, which is printed by the listener at the end.
    Promise.resolve()
      .then(() => work(options))
      .then(options.success, error => options.fail?.({ errMsg: String(error) }));
    return { onProgressUpdate() {} };
  };
}

const ofPhone = name => answering(async options => parse(await askPhone(name, options)));

/**
 * Remote pictures come through the routed fetch, all others from the phone's disk or package.
 */
async function fetchPicture(filePath) {
  return filePath.startsWith('https:')
    ? (await fetch(filePath)).arrayBuffer()
    : askPhone('read', { filePath });
}

/** The host's pictures are objects of its own, which its graphics functions take. */
function createImage() {
  const image = { width: 0, height: 0 };
  // Setting src starts the loading. Width and height stay 0 until the bitmap is there, and they
  // are filled in before onload, which may read them. An error thrown in onload ends in onerror
  // too.
  return Object.defineProperty(image, 'src', {
    async set(filePath) {
      try {
        const bitmap = await decodePicture(new Bytes([await fetchPicture(filePath)]));
        Object.assign(image, { bitmap, width: bitmap.width, height: bitmap.height });
        image.onload();
      } catch (error) {
        image.onerror(error);
      }
    },
  });
}

// WebGL knows nothing of the objects from createImage, so their bitmap is put in their place. The
// source is looked for in the last argument, however many there are. Anything without a bitmap
// passes unchanged, such as null, an array of pixels or an offset.
for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
  for (const name of ['texImage2D', 'texSubImage2D']) {
    const upload = prototype[name];
    prototype[name] = function (...values) {
      const last = values.pop();
      return upload.call(this, ...values, last?.bitmap ?? last);
    };
  }
}

const modules = new Map();

function run(path) {
  if (!modules.has(path)) {
    const module = { exports: {} };
    // Registered before its code runs, so that modules which require each other get the exports
    // made so far instead of running without end.
    modules.set(path, module);
    // The address resolves the name against the folder of the asking module: in js/main.js,
    // "./a.js" becomes js/a.js and "../b.js" becomes b.js.
    const require = name => run(new Address(name, `http://package/${path}`).pathname.slice(1));
    new Code('require', 'module', 'exports', `${decoder.decode(read(path))}\n//# sourceURL=${path}`)(
      require,
      module,
      module.exports,
    );
    // The exports are complete only after the code has run, and any module may be the one that
    // holds the Logger.
    overhearLogger(module.exports);
  }
  return modules.get(path).exports;
}

/** The family's name as it stands in a font file. */
function fontName(file) {
  // The list of tables begins at byte 12 with 16 bytes for each, and the loop stops at the name
  // table. A file without one runs off the end and throws.
  let entry = 12;
  while (file.getUint32(entry) !== 0x6e616d65) entry += 16;
  const table = file.getUint32(entry + 8);
  // Offsets of texts count from the start of the text storage, not of the file.
  const texts = table + file.getUint16(table + 4);
  let name = '';
  // Reads the first record only, its length in bytes and two bytes to a character: a length of 12
  // gives 6 characters. A font must therefore have its family there, in 16-bit text.
  for (let at = 0; at < file.getUint16(table + 14); at += 2) {
    name += String.fromCharCode(file.getUint16(texts + file.getUint16(table + 16) + at));
  }
  return name;
}

function loadFont(path) {
  const file = read(path);
  const family = fontName(new DataView(file));
  fonts.add(new Font(family, file));
  return family;
}

function connectSocket({ url }) {
  const socket = new Socket(url);
  socket.binaryType = 'arraybuffer';
  // Each registration sets the socket's one handler for that event, so a later listener takes the
  // place of an earlier one. Listeners get only the data, which is undefined when a connection
  // opens.
  const on = event => listener => {
    socket[`on${event}`] = ({ data }) => listener({ data });
  };
  return {
    send: ({ data }) => socket.send(data),
    close: () => socket.close(),
    onOpen: on('open'),
    onMessage: on('message'),
    onError: on('error'),
    onClose: on('close'),
  };
}

const files = {
  ...Object.fromEntries(
    ['access', 'writeFile', 'unlink', 'mkdir', 'rmdir', 'unzip', 'saveFile'].map(name => [
      name,
      ofPhone(name),
    ]),
  ),
  readFile: answering(async ({ filePath, encoding }) => {
    const bytes = await askPhone('read', { filePath });
    // Any encoding gives text read as UTF-8. Without one the caller gets the bare ArrayBuffer.
    return { data: encoding ? decoder.decode(bytes) : bytes };
  }),
};

/** By the name of the function with which the game has registered them. */
const listeners = {};
/**
 * Holds one listener for a name, and a second registration replaces the first.
 */
const listen = name => listener => {
  listeners[name] = listener;
};

const userInfo = {
  nickName: `${HOST_NAME}玩家`,
  avatarUrl: 'https://web.example.test/delta_res/static/remote-assets/share/vaskor_game.png',
};
const nothing = () => {};

/**
 * A worker has no elements, so the page is told where the button lies, and null takes it away. The
 * listener is kept under "button", where the touch order can reach it with userInfo.
 */
function createUserInfoButton({ style: { left, top, width, height } }) {
  postMessage(['button', { left, top, width, height }]);
  return { onTap: listen('button'), destroy: () => postMessage(['button', null]) };
}

/** Only what the package has declared can be fetched. */
function loadSubpackage({ name }) {
  // An undeclared name finds nothing, and taking root from that throws, which the caller gets
  // through fail. The root is joined without a separator, so it must end with a slash.
  const { root } = parse(read('game.json')).subpackages.find(subpackage => subpackage.name === name);
  run(`${root}game.js`);
}

const wxAndQq = {
  createUserInfoButton,
  loadSubpackage: answering(loadSubpackage),
  showShareMenu: nothing,
  // Asks the game for its invitation at the moment of registration and leaves it with the phone,
  // where a test can read it.
  onShareAppMessage: provide => askPhoneAtOnce('invite', provide()),
};

/** What one host has and the others lack. */
const specialities = {
  wx: wxAndQq,
  qq: { ...wxAndQq, getUserInfo: answering(() => ({ userInfo })) },
  tt: { getGameRecorderManager: () => ({ onStart: nothing, onStop: nothing }) },
};

function createHost(screen) {
  const canvases = [screen];
  const { width: windowWidth, height: windowHeight } = screen;
  const phone = { system: 'Android 14', model: 'Fake 1', SDKVersion: '3.0.0', safeArea: { top: 24 } };
  const events = [
    'onShow',
    'onHide',
    'onTouchStart',
    'onTouchMove',
    'onTouchEnd',
    'onTouchCancel',
    'onKeyboardInput',
    'onKeyboardComplete',
  ];
  return {
    env: { USER_DATA_PATH: 'hostfile://usr' },
    // The first canvas that the game creates is the visible one. Later ones are off the screen and
    // start at 1 by 1.
    createCanvas: () => canvases.pop() ?? new Canvas(1, 1),
    createImage,
    loadFont,
    connectSocket,
    createWebAudioContext: () => new FakeAudioContext(),
    getFileSystemManager: () => files,
    getSystemInfoSync: () => ({
      ...phone,
      windowWidth,
      windowHeight,
      screenHeight: windowHeight,
      pixelRatio: 1,
    }),
    getLaunchOptionsSync: () => ({ query: {} }),
    // A key that was never stored comes back as an empty text, not as undefined.
    getStorageSync: key => parse(askPhoneAtOnce('getStorage', { key })),
    setStorageSync: (key, text) => askPhoneAtOnce('setStorage', { key, text }),
    removeStorageSync: key => askPhoneAtOnce('removeStorage', { key }),
    request: ofPhone('request'),
    downloadFile: ofPhone('downloadFile'),
    login: answering(() => ({ code: `code of ${HOST_NAME}` })),
    getSetting: answering(() => ({ authSetting: {} })),
    showKeyboard: answering(() => postMessage(['keyboard'])),
    restartMiniProgram: () => postMessage(['restart']),
    createRewardedVideoAd: () => ({
      onLoad: nothing,
      onError: nothing,
      onClose: nothing,
      load: async () => {},
    }),
    ...Object.fromEntries(events.map(name => [name, listen(name)])),
    ...specialities[HOST_NAME],
  };
}

/** Stands for the function that makes code out of text, which the hosts forbid. */
function NoCode() {
  throw new Error('Mini-games make no code at run time');
}
// Keeps "instanceof Function" true for functions after the replacement.
NoCode.prototype = Code.prototype;

/**
 * What this script still uses by its global name after the start must stand here or be held in a
 * constant above. The orders, for instance, need requestAnimationFrame and findOnScreen.
 */
const kept = new Set(
  [
    // The language.
    'AggregateError Array ArrayBuffer BigInt BigInt64Array BigUint64Array Boolean DataView Date Error EvalError',
    'FinalizationRegistry Float32Array Float64Array Function Infinity Int16Array Int32Array Int8Array JSON Map Math',
    'NaN Number Object Promise Proxy RangeError ReferenceError Reflect RegExp Set String Symbol SyntaxError TypeError',
    'URIError Uint16Array Uint32Array Uint8Array Uint8ClampedArray WeakMap WeakRef WeakSet constructor decodeURI',
    'decodeURIComponent encodeURI encodeURIComponent escape globalThis isFinite isNaN parseFloat parseInt undefined',
    'unescape',
    // The host.
    'cancelAnimationFrame clearInterval clearTimeout console requestAnimationFrame setInterval setTimeout',
    HOST_NAME,
    // The player's eyes.
    '__PIXI_APP_INIT__ findOnScreen layersOnStage paint readScreen touchedAt',
  ]
    .join(' ')
    .split(' '),
);

/** Deletes all else, so that whatever asks for it fails. */
function leaveOnlyLanguage() {
  // Walks up the prototypes too, as much of what a worker offers is inherited by its global
  // object. It stops before Object.prototype, whose methods belong to the language. Properties
  // that cannot be deleted are passed over without an error.
  for (let holder = globalThis; holder !== Object.prototype; holder = Object.getPrototypeOf(holder)) {
    for (const name of Object.getOwnPropertyNames(holder)) {
      if (!kept.has(name)) Reflect.deleteProperty(holder, name);
    }
  }
}

/** What the glass asks for. */
const orders = {
  // The order counts: the host's object is made and the engine aged while the globals are still
  // there, and the game runs last, when it can find no more than a real host would give it.
  // Function is among the kept names and so has to be replaced separately.
  start(canvas) {
    globalThis[HOST_NAME] = createHost(canvas);
    ageEngine();
    leaveOnlyLanguage();
    globalThis.Function = NoCode;
    run('game.js');
  },
  touch(event, clientX, clientY) {
    // One finger, always number 0. An event for which the game has registered nothing throws here
    // and is printed as an unhandled rejection.
    listeners[event]({ userInfo, changedTouches: [{ identifier: 0, clientX, clientY }] });
  },
  type(value) {
    listeners.onKeyboardInput({ value });
    listeners.onKeyboardComplete({ value });
  },
  async findOnScreen(wanted) {
    // Two looks tell whether a thing stands still only when a frame lies between them.
    await new Promise(requestAnimationFrame);
    return findOnScreen(wanted);
  },
  readScreen,
  paint,
};

addEventListener('unhandledrejection', ({ reason }) => complain(reason?.stack ?? String(reason)));
addEventListener('message', async ({ data: { name, args, id } }) => {
  const value = await orders[name](...args);
  // Orders without an id get no answer. If an order fails, its error is printed and no answer is
  // sent.
  if (id) postMessage(['answer', id, value]);
});
