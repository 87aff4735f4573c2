/*
 * Names by id; the ids jump from 4 to 101, so they are no running index.
 */
import type { Source } from '../../tools/tables/sources';

export const advert_config: Source<'advert_config'> = {
  1: { name: '关卡扫荡' },
  2: { name: '藏宝洞窟' },
  3: { name: '刷新祝福' },
  4: { name: '离线收益' },
  101: { name: '商团钥石' },
};
