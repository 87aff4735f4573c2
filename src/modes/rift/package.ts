import { areaLoader, registerView } from '../../core/res/screens';
import { load as loadSkill } from '../../hero/skill';
import { load as loadReward } from '../reward/package';
import { RiftInfoWnd } from './rift_info_wnd';
import { RiftSkillWnd } from './rift_skill_wnd';

const loader = areaLoader([], () => {
  registerView(RiftInfoWnd);
  registerView(RiftSkillWnd);
}, [() => loadReward(), () => loadSkill()]);

/** Brings the windows of the rift, which show rewards and skills. */
export function load(): Promise<boolean> {
  return loader.run();
}
