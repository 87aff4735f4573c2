/*
 * Builds the item rows, in which the id doubles as the icon and the name refers to a text. Items
 * that can be opened name a table of info_reward by its string id; the three materials at the end
 * have neither usable nor reward.
 */
import type { Source } from '../../tools/tables/sources';

type Item = Source<'item_config'>[string];

/** Its name is a text of the item texts. */
const item = (id: string, name: number, sort: number, rare: number, desc: string, more: Item = {}) => ({
  [id]: { name: `#TEXT_${name}`, desc, icon: id, sort, rare, ...more },
});

/**
 * For BX0001, '301' leads to 2000 of resource 1 in info_reward. The descriptions repeat such
 * amounts as plain text, so the two have to change together.
 */
const opens = (reward: string): Item => ({ usable: 'REWARD', reward });

export const item_config: Source<'item_config'> = {
  ...item('BX0001', 4000004, 1, 2, '打开后获得2000金币。', opens('301')),
  ...item('BX0002', 4000005, 2, 2, '打开后获得强化石和附魔粉尘各5个。', opens('302')),
  ...item('BX0003', 4000006, 3, 2, '打开后获得一颗普通宝石，有机会额外获得一颗稀有宝石。', opens('303')),
  ...item('BX0004', 4000007, 4, 4, '打开后获得一颗稀有宝石，每打开10个必定额外获得一颗传奇宝石。', {
    ...opens('304'),
    bonus_reward: [10, '305'],
  }),
  ...item('ZX0001', 4000008, 5, 4, '打开后从两件史诗装备与一个稀有宝石箱中任选一项。', {
    usable: 'SELECT',
    selectable: 1,
    reward: '306',
  }),
  ...item('LB0001', 4000009, 6, 3, '装着五个金币箱、两个普通宝石箱和十个强化石。', opens('307')),
  ...item('LB0002', 4000010, 7, 2, '装着一个金币箱和两个附魔粉尘。', opens('308')),
  ...item('LB0003', 4000020, 8, 4, '装着一个稀有宝石箱、两个材料箱和两个金币箱。', opens('309')),
  ...item('CL0001', 4000001, 11, 1, '蕴含微弱星光的石头，用于强化和打造装备。'),
  ...item('CL0002', 4000002, 12, 2, '分解稀有装备后留下的细粉，用于幻变、重铸与淬火。'),
  ...item('CL0011', 4000003, 13, 3, '记载着工匠技艺的图纸，用于提升工匠等级、扩充背包和升级探险队。'),
};
