// Runs in the page or the worker, before the game.

/** Leaves the script engine no more than the oldest one has that the builds are made for (docs/releases.md). */
export function ageEngine(): void {
  const takeAway = (holder: object | undefined, names: string) => {
    for (const name of names.split(' ')) if (holder) Reflect.deleteProperty(holder, name);
  };
  const lists = 'at findLast findLastIndex toReversed toSorted toSpliced with';
  takeAway(Array.prototype, lists);
  takeAway(Object.getPrototypeOf(Uint8Array.prototype), lists);
  takeAway(String.prototype, 'at isWellFormed toWellFormed');
  takeAway(Object, 'groupBy hasOwn');
  takeAway(Map, 'groupBy');
  takeAway(Promise, 'try withResolvers');
  takeAway(
    Set.prototype,
    'difference intersection isDisjointFrom isSubsetOf isSupersetOf symmetricDifference union',
  );
  takeAway(
    Object.getPrototypeOf(Object.getPrototypeOf([].values())),
    'drop every filter find flatMap forEach map reduce some take toArray',
  );
  takeAway(globalThis, 'Iterator OffscreenCanvas requestIdleCallback scheduler structuredClone');
  if (typeof Intl !== 'undefined') takeAway(Intl, 'Segmenter');

  const drawing =
    'createConicGradient filter fontKerning fontStretch fontVariantCaps getContextAttributes isContextLost letterSpacing reset roundRect textRendering wordSpacing';
  for (const name of ['CanvasRenderingContext2D', 'OffscreenCanvasRenderingContext2D']) {
    takeAway(Reflect.get(globalThis, name)?.prototype, drawing);
  }
}
