/*
 * Exercises observable models and the binding of view methods to them. An assignment stores the
 * value and then calls the observers before it returns, so the tests can compare recorded calls
 * right after it, without waiting. The small model classes share a base to show that inherited and
 * own properties keep apart, and the figures record what binding calls on them, in order.
 */
import { expect, test } from 'vitest';
import { ModelBinding, observes } from './binding';
import { ObservableModel, observable } from './model';
import { logErrorsTo } from './test_log';

class Fighter extends ObservableModel {
  @observable accessor hp = 10;
  @observable accessor name = 'fighter';
}

class Monster extends Fighter {
  @observable accessor rarity = 1;
}

class Summon extends Fighter {
  @observable accessor owner = 'hero';
  @observable accessor life = 5;
}

// Values lie in one list for each object: hp and name take places 0 and 1 in both classes, while
// rarity and owner both take place 2. Two objects must therefore never share a list.
test('properties of base and derived classes keep their own values', () => {
  const monster = new Monster();
  const summon = new Summon();
  monster.hp = 3;
  monster.rarity = 4;
  summon.life = 6;
  expect([monster.hp, monster.name, monster.rarity]).toEqual([3, 'fighter', 4]);
  expect([summon.hp, summon.name, summon.owner, summon.life]).toEqual([10, 'fighter', 'hero', 6]);
});

test('every assignment is announced inside the assignment, equal values too', () => {
  const fighter = new Fighter();
  const calls: unknown[][] = [];
  const watch = (...values: unknown[]) => calls.push(values);
  fighter.watchPropImmediate('hp', watch);
  fighter.hp = 7;
  fighter.hp = 7;
  fighter.hp += 1;
  fighter.unwatchProp('hp', watch);
  fighter.hp = 0;
  // The first call has no old value because it comes from the registration itself. The equal
  // assignment still gives [7, 7], and the last one is missing because the observer was removed
  // before it.
  expect(calls).toEqual([[10], [7, 10], [7, 7], [8, 7]]);
});

test('an assignment inside an observer is told first, and nobody hears the outdated value', () => {
  const fighter = new Fighter();
  const heard: number[] = [];
  fighter.watchPropImmediate('hp', hp => {
    if (hp < 0) fighter.hp = 0;
  });
  fighter.watchPropImmediate('hp', hp => heard.push(hp));
  fighter.hp = -5;
  // The 10 comes from registering. Then -5 makes the first observer assign 0, whose inner round
  // tells this list 0; the outer round goes on with the latest value, so 0 comes again and -5
  // never does.
  expect(heard).toEqual([10, 0, 0]);
});

test('a property that is added at run time is observed like the others', () => {
  class Bag extends ObservableModel {
    readonly counts: Record<string, number> = {};
    [kind: `T_${string}`]: number;
  }
  ObservableModel.defineProp(
    Bag,
    'T_GOLD',
    function () {
      return this.counts.gold ?? 0;
    },
    function (value) {
      this.counts.gold = value;
    },
  );
  const bag = new Bag();
  const calls: unknown[][] = [];
  bag.watchPropImmediate('T_GOLD', (...values) => calls.push(values));
  bag.T_GOLD += 5;
  expect(calls).toEqual([[0], [5, 0]]);
});

test('watching what announces no change is an error', () => {
  class Wallet extends ObservableModel {
    @observable accessor gold = 1;
    gems = 2;
    get total(): number {
      return this.gold + this.gems;
    }
  }
  const errors: string[] = [];
  logErrorsTo(errors);
  // Each name gets a new Wallet. A plain field is not found on the prototypes, and a getter or
  // method found there has no setter, so these three are reported and gold is not.
  for (const name of ['gold', 'gems', 'total', 'watchProp'] as const) new Wallet().watchProp(name, () => {});
  expect(errors.map(error => /Wallet\.\w+/.exec(error)?.[0])).toEqual([
    'Wallet.gems',
    'Wallet.total',
    'Wallet.watchProp',
  ]);
});

class Figure {
  disposed = false;
  calls: string[] = [];

  /**
   * A Monster matches both lines for hp, yet a change of hp must call the method once.
   */
  @observes(() => Monster, 'hp', 'name')
  @observes(() => Fighter, 'hp')
  onFighter(value: unknown): void {
    this.calls.push(`fighter ${value}`);
    if (value === 'gone') this.disposed = true;
  }

  @observes(() => Monster, 'rarity')
  onRarity(value: number, old?: number): void {
    this.calls.push(`rarity ${old} ${value}`);
  }
}

class BossFigure extends Figure {
  @observes(() => Fighter, 'hp')
  onBoss(hp: number): void {
    this.calls.push(`boss ${hp}`);
  }

  /**
   * The override carries no decorator of its own; it is still called, through the observer
   * declared in the base class.
   */
  override onRarity(value: number): void {
    this.calls.push(`boss rarity ${value}`);
  }

  /**
   * Empties the list in place, so each check sees only the calls since the last one.
   */
  take(): string[] {
    return this.calls.splice(0);
  }
}

test('binding runs each observer once, then one call for each change', () => {
  const figure = new BossFigure();
  const monster = new Monster();
  const summon = new Summon();
  ModelBinding.bind(figure, monster);
  expect(figure.take()).toEqual(['fighter 10', 'boss rarity 1', 'boss 10']);
  // Binding the same pair again must not double the calls: the change to 4 below is told once to
  // each method.
  ModelBinding.bind(figure, monster);
  ModelBinding.bind(figure, summon);
  figure.take();

  monster.hp = 4;
  summon.hp = 5;
  summon.name = 'not observed';
  expect(figure.take()).toEqual(['fighter 4', 'boss 4', 'fighter 5', 'boss 5']);

  ModelBinding.unbind(figure, monster);
  monster.hp = 1;
  summon.hp = 2;
  expect(figure.take()).toEqual(['fighter 2', 'boss 2']);
  ModelBinding.unbindAll(figure);
  summon.hp = 3;
  expect(figure.take()).toEqual([]);
});

test('a view that is disposed or unbound by a call gets no further ones', () => {
  const figure = new BossFigure();
  const monster = new Monster();
  ModelBinding.bind(figure, monster);
  figure.take();
  const other = new BossFigure();
  // Registered before the other figure is bound, so it runs earlier in the round and takes that
  // figure out while its entries are still to come.
  monster.watchPropImmediate('hp', () => ModelBinding.unbind(other, monster));
  ModelBinding.bind(other, monster);
  other.take();
  monster.hp = 2;
  expect(other.take()).toEqual([]);

  // The observer sets disposed during this call. After that neither a change nor a new binding
  // reaches the figure.
  monster.name = 'gone';
  monster.hp = 1;
  ModelBinding.bind(figure, monster);
  expect(figure.take()).toEqual(['fighter 2', 'boss 2', 'fighter gone']);

  class Leaving extends Figure {
    override onFighter(): void {
      this.calls.push('once');
      // Unbinds during the first call that bind makes, so the rarity observer must not run any
      // more.
      ModelBinding.unbind(this, monster);
    }
  }
  const leaving = new Leaving();
  ModelBinding.bind(leaving, monster);
  monster.hp = 0;
  expect(leaving.calls).toEqual(['once']);
});
