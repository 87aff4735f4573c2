/*
 * Gives the activity area one shared loader, which binds its package, registers ActivityView and
 * brings in the reward package.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { load as loadReward } from '../../modes/reward/package';
import { bindUI } from '../../screen_bindings/activity';
import { ActivityView } from './activity_view';

const loader = areaLoader([['activity', bindUI]], () => registerView(ActivityView), [() => loadReward()]);

export function load(): Promise<boolean> {
  return loader.run();
}
