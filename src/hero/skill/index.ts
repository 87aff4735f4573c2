/*
 * Fills the skill tables on `init` and passes on the loader of the skill screens.
 */
import { fillSkillTables } from './skill_tables';

export { load } from './package';

export function init(): void {
  fillSkillTables();
}
