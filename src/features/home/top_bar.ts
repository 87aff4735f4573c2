import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import type { KitObject } from '../../kit/objects/object';
import type { ResLabel } from '../../screens/common/res_label';

/** A screen with a bar at its top and up to three counters on it. */
export interface Topped {
  readonly m_top: KitObject;
  readonly m_gold?: ResLabel;
  readonly m_jade?: ResLabel;
  readonly m_jl?: ResLabel;
}

/** Leaves room for what covers the top of some devices, and lets the counters show these kinds, from the left. */
export function setUpTopBar(
  screen: Topped,
  kinds: readonly ResType[] = [ResType.T_GOLD, ResType.T_JADE, ResType.T_JL],
): void {
  screen.m_top.height += support.topMargin / 2;
  const counters = [screen.m_gold, screen.m_jade, screen.m_jl].filter(counter => counter !== undefined);
  for (const [index, counter] of counters.entries()) {
    counter.bindRes(kinds[index], kinds[index] === ResType.T_JL ? ResourceMgr.inst.maxTl : 0);
    // A change floats down from it, over the page.
    counter.parent?.setChildIndex(counter, counter.parent.children.length);
  }
}
