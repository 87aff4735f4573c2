import '.';
import { expect, test } from 'vitest';
import { enterGame } from '.';

type Slots = Readonly<Record<string, unknown>>;

const files = Object.entries(import.meta.glob<{ outside?: Slots }>('../**/outside.ts'));

/** Every slot with what it holds, by file and name. */
async function readSlots(): Promise<Map<string, unknown>> {
  const slots = new Map<string, unknown>();
  for (const [file, load] of files) {
    for (const [name, held] of Object.entries((await load()).outside ?? {})) {
      // A flag has no value that says that nobody has set it.
      if (typeof held !== 'boolean') slots.set(`${file} ${name}`, held);
    }
  }
  return slots;
}

// An empty slot fails silently. Each is named from the start, with null or a default, so none can be overlooked here.
test('the launch fills every slot', async () => {
  const before = await readSlots();
  await enterGame();
  const unfilled = [...(await readSlots())].filter(
    ([slot, held]) => !before.has(slot) || held === before.get(slot),
  );
  expect(before.size).toBeGreaterThan(0);
  expect(unfilled.map(([slot]) => slot)).toEqual([]);
});
