import { ResPropName } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';

export { load } from './package';

/** From then on the red dot counts the points that wait to be spent. */
export function init(): void {
  ResourceMgr.inst.watchProp(ResPropName.TALENT, points => HintMgr.inst.setHint(HintType.HtTalent, points));
}
