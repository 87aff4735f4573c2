import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { bindUI } from '../../screen_bindings/talent';
import { TalentItemCom, talentItemComPool } from './talent_item_com';
import { TalentWnd } from './talent_wnd';

/**
 * Running the loader registers the talent window and the class of its cells, then sets up their
 * pool.
 */
const loader = areaLoader([['talent', bindUI]], () => {
  registerView(TalentWnd);
  // Comes before the pool, which creates its cells through the factory by this URL.
  factory.register(TalentItemCom.URL, TalentItemCom);
  talentItemComPool.init();
});

/** Brings the talent window. */
export function load(): Promise<boolean> {
  return loader.run();
}
