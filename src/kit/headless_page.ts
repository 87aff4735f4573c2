// PixiJS asks for the page's navigator while it is imported, so this has to be imported before.
if (!('navigator' in globalThis)) {
  Object.defineProperty(globalThis, 'navigator', {
    value: { userAgent: 'node', gpu: null },
    configurable: true,
  });
}
