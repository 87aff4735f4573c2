// Classes of which the game has one instance:
//
//   @singleton static accessor inst: MailMgr;
//
// It is made on first use. A test begins anew by assigning another one: `MailMgr.inst = new MailMgr()`.

/** The static sides of such classes, each with the way to take its instance away. */
const takers = new WeakMap<object, () => unknown>();

export function singleton<C extends new () => T, T>(
  _target: unknown,
  context: ClassAccessorDecoratorContext<C, T>,
): ClassAccessorDecoratorResult<C, T> {
  let instance: T | undefined;
  context.addInitializer(function () {
    takers.set(this, () => {
      const taken = instance;
      instance = undefined;
      return taken;
    });
  });
  return {
    get() {
      instance ??= new this();
      return instance;
    },
    set(replacement) {
      instance = replacement;
    },
  };
}

/** Lets go of the instance, so that the next use makes a new one; gives it, if there was one. */
export function dropInst<T>(owner: { inst: T }): T | undefined {
  return takers.get(owner)?.() as T | undefined;
}
