// What every screen with a specialization tree does alike.
import { confirm } from '../../../core/misc/values';
import { TipToaster } from '../../../framework/tips';
import type { Component } from '../../../kit/objects/component';
import { SpOpBtn } from './sp_op_btn';
import { RESET_QUESTION } from './sp_wear';
import type { SpecialSkData } from './special_sk_data';
import { SpecializeMgr } from './specialize_mgr';

const PER_LAYER = 3;
const GAP = 8;

/** Fills the buttons "s1", "s2", ... of an area, a row for each layer. In a preview no points can be spent. */
export function showTree(area: Component, tree: SpecialSkData | undefined, preview: boolean): void {
  for (const button of area.children) if (button instanceof SpOpBtn) button.bind(null);
  for (let layer = 1; tree && layer <= tree.maxLayer; layer++) {
    const subs = tree.getSksByLayer(layer).slice(0, PER_LAYER);
    const step = (area.width + GAP) / subs.length;
    subs.forEach((sub, place) => {
      const button = area.child<SpOpBtn>(`s${PER_LAYER * (layer - 1) + place + 1}`);
      if (!button) return;
      button.bind(sub, preview);
      button.x = place * step;
      button.width = step - GAP;
    });
  }
  area.updateBounds();
}

export async function askAndReset(mainSkId: number): Promise<void> {
  const manager = SpecializeMgr.inst;
  if (!manager.getSpDataByMainSkId(mainSkId)?.totalPoint) TipToaster.inst.tip('还未分配专精点');
  else if ((await confirm(RESET_QUESTION)) && !(await manager.resetSpSkill(mainSkId))) {
    TipToaster.inst.tip('重置失败');
  }
}
