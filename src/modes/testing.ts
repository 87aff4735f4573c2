// Battles of the modes, decided by the test in place of the fighters.
import { CombatFlow } from '../battle/combat_flow';
import type { CombatUnit } from '../battle/fighters/combat_unit';
import { type Screen, ScreenManager } from '../framework/screens';
import { Leader } from '../hero/role/leader';
import type { List } from '../kit/lists/list';
import { waitFor } from '../testing/watching';
import { RewardItemCom } from './reward/reward_item_com';

type ScreenClass<T> = { readonly URL: string; new (): T };

function fell(units: Iterable<CombatUnit>): void {
  for (const unit of [...units]) unit.doLose(unit.hp);
}

export function fellMonsters(): void {
  fell(CombatFlow.inst.combat?.oside.monsters.values() ?? []);
}

function repeatUntil<T extends Screen>(blow: () => void, screen: ScreenClass<T>): Promise<T> {
  return waitFor(() => {
    const view = ScreenManager.inst.getView<T>(screen.URL);
    if (view?.isShow()) return view;
    blow();
    return null;
  });
}

/** Every monster falls as it comes, until this screen shows. */
export function winUntil<T extends Screen>(screen: ScreenClass<T>): Promise<T> {
  return repeatUntil(fellMonsters, screen);
}

/** The hero falls as often as he rises, until this screen shows. */
export function loseUntil<T extends Screen>(screen: ScreenClass<T>): Promise<T> {
  return repeatUntil(() => fell([Leader.inst.playerChar]), screen);
}

export function battleEnded(): Promise<unknown> {
  return waitFor(() => CombatFlow.inst.combat === null);
}

/** What the cells of a list show, as reward strings. */
export function rewardsIn(list: List): string[] {
  const items = list.children.flatMap(cell => (cell instanceof RewardItemCom && cell.item) || []);
  return items.map(({ type, id, amount }) => `${type}:${id}:${amount}`);
}
