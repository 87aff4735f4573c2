// What an observed property and a waiting timer cost.
import { ObservableModel, observable } from '../../src/framework/model';
import { TimerService } from '../../src/framework/timers';

class Plain {
  hp = 0;
}

function declareModel() {
  return class extends ObservableModel {
    @observable accessor hp = 0;
    @observable accessor mp = 0;
    @observable accessor x = 0;
    @observable accessor y = 0;
    @observable accessor level = 0;
    @observable accessor state = 0;
    @observable accessor name = '';
    @observable accessor sig = 0;
  };
}

/** As in the game, the accessors serve many classes: with one alone they would be several times as fast. */
const models = Array.from({ length: 6 }, declareModel);
const Observed = models[0];

/** Nanoseconds for one call, the best of several rounds. */
function measure(calls: number, work: () => void): number {
  const rounds = Array.from({ length: 7 }, () => {
    const start = performance.now();
    for (let call = 0; call < calls; call++) work();
    return ((performance.now() - start) * 1e6) / calls;
  });
  return Math.min(...rounds);
}

function print(what: string, value: number, base: number): void {
  console.log(`${what}: ${(value / base).toFixed(1)} times (${value.toFixed(1)} ns, ${base.toFixed(1)} ns)`);
}

function writePlain(): number {
  const objects = Array.from({ length: 100 }, () => new Plain());
  return measure(20_000, () => {
    for (const object of objects) object.hp++;
  });
}

function writeObserved(): number {
  for (const Model of models) {
    const model = new Model();
    measure(1000, () => model.hp++);
  }
  const objects = Array.from({ length: 100 }, () => new Observed());
  return measure(20_000, () => {
    for (const object of objects) object.hp++;
  });
}

/** A pass in which one timer fires while the others wait. */
function passWith(waiting: number): number {
  const timers = new TimerService();
  for (let index = 0; index < waiting; index++) timers.add(1e9 + index, 1, () => {});
  timers.add(0, -1, () => {});
  return measure(20_000, () => timers.update());
}

export async function run(): Promise<void> {
  print(
    '100 writes of an observed property without observers, against a plain field',
    writeObserved(),
    writePlain(),
  );
  const making = measure(20_000, () => new Observed());
  console.log(`a new model with eight observed properties: ${making.toFixed(0)} ns`);
  print('a pass over 10,000 waiting timers, against 10', passWith(10_000), passWith(10));
}
