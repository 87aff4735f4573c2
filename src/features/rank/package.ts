/*
 * Ties the rank package to its bindings and to the registration of its three board views.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { bindUI } from '../../screen_bindings/rank';
import { CombatValRankView } from './combat_val_rank_view';
import { RiftRankView } from './rift_rank_view';
import { StageRankView } from './stage_rank_view';

/**
 * The views import `load` from here in turn, a cycle that holds as long as neither side uses the
 * other while the modules are evaluated.
 */
const loader = areaLoader([['rank', bindUI]], () => {
  registerView(CombatValRankView);
  registerView(StageRankView);
  registerView(RiftRankView);
});

/** Brings the views of the boards. */
export function load(): Promise<boolean> {
  return loader.run();
}
