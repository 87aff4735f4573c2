import { areaLoader } from '../../core/res/screens';
import { bindUI } from '../../screen_bindings/equip';

const loader = areaLoader([['equip', bindUI]]);

/** Brings the cells, cards and windows that show pieces. */
export function load(): Promise<boolean> {
  return loader.run();
}
