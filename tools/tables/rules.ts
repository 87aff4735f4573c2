// What must hold between the rows of different tables, beyond the references in single cells.
import { valueConditions } from '../../src/battle/skills/statuses/codes';
import type { StatusRow } from '../../src/core/config/rows';
import { resources } from '../../src/core/player/res_type';
import { TriggerTiming, toldTimings, valuedTimings } from '../../src/hero/skill/consts';
import type { Tables } from './build';
import { wrongReward } from './rewards';

/** The last stage at which a function opens by itself, without a row in function_unlock. */
const LAST_FIXED_UNLOCK = 60;
const battles = ['world_config', 'adventure_config', 'rift_config'];

const rowsOf = (tables: Tables, name: string) => Object.entries(tables[name] ?? {});

/** A function opens when the stage behind its own exists. */
function* unlocksWithoutStage(tables: Tables) {
  const stages = rowsOf(tables, 'world_config').length;
  if (stages === 0) return;
  const unlocks = rowsOf(tables, 'function_unlock').map(([id]) => Number(id));
  for (const stage of [...unlocks, LAST_FIXED_UNLOCK]) {
    if (stage >= stages)
      yield `world_config: a function opens at stage ${stage}, but there are only ${stages}`;
  }
}

/** A monster whose level has no row would not appear. */
function* levelsWithoutRow(tables: Tables) {
  for (const name of battles) {
    for (const [id, row] of rowsOf(tables, name)) {
      const highest = (row.npc_level as [number, number])[1];
      if (!tables.npc_level?.[highest]) yield `${name} ${id}, npc_level: npc_level has no row ${highest}`;
    }
  }
}

/** The last row of artisan_level leads to one level more. */
function* piecesForNobody(tables: Tables) {
  const highest = rowsOf(tables, 'artisan_level').length + 1;
  for (const [id, { artisan_level }] of rowsOf(tables, 'forge_config')) {
    if (Number(artisan_level) > highest)
      yield `forge_config ${id}, artisan_level: ${artisan_level} is above the highest, ${highest}`;
  }
}

function* wrongRewards(tables: Tables) {
  const hasRow = (table: string, id: string | number) => tables[table]?.[id] !== undefined;
  for (const name of Object.keys(tables).filter(table => table.startsWith('info_reward_'))) {
    for (const [id, row] of rowsOf(tables, name)) {
      const wrong = wrongReward(`${row.type}`, `${row.item}`, hasRow);
      if (wrong) yield `${name} ${id}, item: ${wrong}`;
    }
  }
}

/** A status does nothing that forgets one of two cells that need each other, or asks for damage where none is told. */
function* idleStatuses(tables: Tables) {
  for (const [id, row] of rowsOf(tables, 'status')) {
    const { trigger_action, trigger_cond, trigger_modify, trigger_timing } = row as unknown as StatusRow;
    const given = (...columns: string[]) => columns.some(column => (row[column] as unknown[]).length > 0);
    const isDamageOrHealing = trigger_action > 0;
    if (isDamageOrHealing && !given('trigger_fixed_value', 'trigger_value', 'value_rate'))
      yield `status ${id}, trigger_action: it needs an amount, in trigger_fixed_value, trigger_value or value_rate`;
    if (!isDamageOrHealing && given('trigger_fixed_value', 'trigger_value'))
      yield `status ${id}, trigger_action: without it the amounts do nothing`;
    if (trigger_modify.some(([attribute]) => attribute === 'VAL') && !valuedTimings.includes(trigger_timing))
      yield `status ${id}, trigger_modify: at the moment ${trigger_timing} there is no VAL that it could change`;
    if (toldTimings.includes(trigger_timing)) continue;
    const noValue = `at the moment ${trigger_timing} there is none; damage is known at ${TriggerTiming.AftDmg} and ${TriggerTiming.AftHurt}`;
    const unmet = trigger_cond.find(([code]) => valueConditions.includes(Number(code)));
    if (unmet) yield `status ${id}, trigger_cond: condition ${unmet[0]} needs a value, and ${noValue}`;
    if (isDamageOrHealing && !given('trigger_fixed_value') && given('value_rate'))
      yield `status ${id}, value_rate: it is a share of a value, and ${noValue}`;
  }
}

/** Each has its own number and property, and what it is called. */
function* resourcesWithoutText(tables: Tables) {
  const list = 'src/core/player/res_type.ts';
  const all = Object.entries(resources);
  for (const [i, [name, { type, prop, look }]] of all.entries()) {
    const twin = all.slice(0, i).find(([, other]) => other.type === type || other.prop === prop);
    if (twin) yield `${list}, ${name}: it has the type or the prop of ${twin[0]}`;
    if (rowsOf(tables, 'text').length > 0 && !tables.text[1_000_000 + look])
      yield `assets/texts/text.ts: there is no name and description ${look}, for ${name} of ${list}`;
  }
}

export function* tableRules(tables: Tables): Iterable<string> {
  yield* wrongRewards(tables);
  yield* unlocksWithoutStage(tables);
  yield* levelsWithoutRow(tables);
  yield* piecesForNobody(tables);
  yield* idleStatuses(tables);
  yield* resourcesWithoutText(tables);
}
