import { UI_specialize_common } from '../../../screen_bindings/skill';
import type { SpecialSkData } from './special_sk_data';
import { showTree } from './tree_area';

/** A tree of up to five layers. */
export class SpOpCom extends UI_specialize_common {
  bind(tree: SpecialSkData | undefined, preview = false): void {
    showTree(this, tree, preview);
  }
}
