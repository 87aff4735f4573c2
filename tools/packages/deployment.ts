// The file in which a deployment names its own addresses, servers and ids.
import { readFileSync } from 'node:fs';

type Values = Readonly<Record<string, unknown>>;

/** The command names these. */
const notSettable = ['host', 'miniGameType', 'version'];

/** Stands for every name in a group whose names a deployment chooses. */
const ANY = '*';

/** What the lists and groups hold that the usual settings leave empty. */
const examples: Values = {
  storePages: { [ANY]: '' },
  serverLists: { [ANY]: [{ host: '', port: 0, wsshost: '', wssport: 0 }] },
};

const isGroup = (value: unknown): value is Values =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

function kindOf(value: unknown): string {
  if (Array.isArray(value)) return 'a list';
  if (isGroup(value)) return 'an object';
  return typeof value === 'string' ? 'a text' : typeof value === 'number' ? 'a number' : String(value);
}

/** Throws unless the value has the form of the example; `place` tells where it stands. */
function compare(value: unknown, example: unknown, place: string): void {
  if (kindOf(value) !== kindOf(example)) throw new Error(`"${place}" must be ${kindOf(example)}.`);
  if (Array.isArray(value) && Array.isArray(example)) {
    for (const [index, entry] of value.entries()) compare(entry, example[0], `${place}[${index}]`);
  }
  if (isGroup(value) && isGroup(example)) compareGroups(value, example, `${place}.`);
}

function compareGroups(value: Values, example: Values, place = ''): void {
  for (const [name, entry] of Object.entries(value)) {
    const known = Object.hasOwn(example, name) ? example[name] : example[ANY];
    if (known === undefined) throw new Error(`a deployment has no setting "${place}${name}".`);
    compare(entry, known, place + name);
  }
}

/** Of a group such as the links the upper one may name some and leave the rest. */
function lay(upper: Values, ground: Values): Values {
  const entries = Object.entries(upper).map(([name, value]) => {
    const usual = ground[name];
    return [name, isGroup(value) && isGroup(usual) ? lay(value, usual) : value];
  });
  return { ...ground, ...Object.fromEntries(entries) };
}

function read(path: string): Values {
  try {
    const values = JSON.parse(readFileSync(path, 'utf8'));
    if (!isGroup(values)) throw new Error('it holds no object');
    return values;
  } catch (error) {
    throw new Error(
      `The settings in ${path} cannot be read: ${error instanceof Error ? error.message : error}`,
    );
  }
}

/**
 * Lays the settings of the file over the usual ones of a host. The same file serves all hosts, so it may name whatever
 * one of them has. Throws in plain words.
 */
export function layOver(ground: Values, path: string, hosts: readonly Values[]): Values {
  const settings = read(path);
  const known = [...hosts, examples].reduce((all, one) => lay(one, all));
  const settable = Object.entries(known).filter(([name]) => !notSettable.includes(name));
  try {
    compareGroups(settings, Object.fromEntries(settable));
  } catch (error) {
    throw new Error(`${path}: ${error instanceof Error ? error.message : error}`);
  }
  return lay(settings, ground);
}
