// The first script of a mini-game package: it gives the others what they take for granted and the hosts lack.
globalThis.Intl ??= {};
globalThis.navigator ??= { userAgent: '' };
globalThis.queueMicrotask ??= task => void Promise.resolve().then(task);
globalThis.addEventListener ??= () => {};
globalThis.removeEventListener ??= () => {};
// Hosts run only scripts that a package names in full.
globalThis.gameScripts = { 'subpackages/logic/game': () => require('./subpackages/logic/game.js') };
require('./loading.js');
