import { areaLoader } from '../../core/res/screens';
import { bindUI } from '../../screen_bindings/skill';
import { fillSkillTables } from './skill_tables';

const loader = areaLoader([['skill', bindUI]]);

/** Brings the skill screens. */
export function load(): Promise<boolean> {
  return loader.run();
}

export function init(): void {
  fillSkillTables();
}
