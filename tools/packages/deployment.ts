// The file in which a deployment names its own addresses, servers and ids.
import { readFileSync } from 'node:fs';

type Values = Readonly<Record<string, unknown>>;

/** The command names these. */
const notSettable = ['host', 'miniGameType', 'version'];

const isGroup = (value: unknown): value is Values =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

function kindOf(value: unknown): string {
  if (Array.isArray(value)) return 'a list';
  if (isGroup(value)) return 'an object';
  return typeof value === 'string' ? 'a text' : String(value);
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

/** The file's settings; of a group such as the links it may name some and leave the rest. Throws in plain words. */
export function layOver(ground: Values, path: string): Values {
  const entries = Object.entries(read(path)).map(([name, value]) => {
    const usual = notSettable.includes(name) ? undefined : ground[name];
    if (usual === undefined) throw new Error(`${path}: a deployment has no setting "${name}".`);
    if (kindOf(value) !== kindOf(usual)) throw new Error(`${path}: "${name}" must be ${kindOf(usual)}.`);
    return [name, isGroup(usual) && isGroup(value) ? { ...usual, ...value } : value];
  });
  return Object.fromEntries(entries);
}
