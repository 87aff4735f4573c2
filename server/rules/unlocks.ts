// Functions open one after another with the stages that the role has passed.
import type { Player } from '../player';
import { need } from '../refusal';
import type { Role } from '../store/records';

/** Functions whose stage stands in a table, with their ids there. */
const pages = { shop: 1, enchanter: 2, explore: 3, gem: 4, artisan: 5, rift: 6 } as const;
const fixed = { depot: 10, camp: 10, activity: 20, gold: 30, dungeon: 40, harden: 40, refine: 60 } as const;

export type Feature = keyof typeof pages | keyof typeof fixed;

export const highestStage = (role: Role): number => Math.max(0, ...Object.keys(role.stages).map(Number));

export function isUnlocked({ role, tables }: Player, feature: Feature): boolean {
  const stage =
    feature in fixed
      ? fixed[feature as keyof typeof fixed]
      : tables.function_unlock.keys.find(
          id => tables.function_unlock.get(id)?.page === pages[feature as keyof typeof pages],
        );
  return highestStage(role) >= Number(stage ?? 0);
}

export function needUnlocked(player: Player, feature: Feature): void {
  need(isUnlocked(player, feature));
}
