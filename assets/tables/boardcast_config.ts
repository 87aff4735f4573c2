/*
 * Message templates filled by placeholder number, not by order: in row 4 {1} comes after {2} and
 * {3}.
 */
import type { Source } from '../../tools/tables/sources';

export const boardcast_config: Source<'boardcast_config'> = {
  1: { content: '恭喜{0}获得传奇装备{1}！' },
  2: { content: '{0}打造出了{1}！' },
  3: { content: '恭喜{0}获得{1}级{2}·{3}！' },
  4: { content: '{0}将{2}·{3}升到了{1}级！' },
  5: { content: '{0}在藏宝洞窟中带回了{1}金币！' },
};
