// Set-up of every test file in Node. A worker goes on from file to file, so that the test runner and PixiJS are
// loaded once for many; still each file begins with modules of its own and with the globals of a bare Node.
import { afterAll, vi } from 'vitest';

const present = new Set(Object.getOwnPropertyNames(globalThis));

afterAll(() => {
  vi.unstubAllGlobals();
  for (const name of Object.getOwnPropertyNames(globalThis)) {
    if (!present.has(name)) Reflect.deleteProperty(globalThis, name);
  }
  vi.resetModules();
});
