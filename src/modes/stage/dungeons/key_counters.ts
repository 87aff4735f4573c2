import { ResType } from '../../../core/player/res_type';
import type { ResLabel } from '../../../screens/common/res_label';

/** The keys of the realms, the plainest first. */
export const keyKinds = [ResType.T_BOSS_KEY_1, ResType.T_BOSS_KEY_2, ResType.T_BOSS_KEY_3] as const;

/** The top bar of the dungeon and realm windows. */
export function bindKeyCounters(window: Record<'m_jl' | 'm_bk1' | 'm_bk2' | 'm_bk3', ResLabel>): void {
  window.m_jl.bindRes(ResType.T_JL);
  [window.m_bk1, window.m_bk2, window.m_bk3].forEach((label, index) => {
    label.bindRes(keyKinds[index]);
  });
}
