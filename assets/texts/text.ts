import type { ResLook } from '../../src/core/player/res_type';
import type { Texts } from '../../tools/tables/sources';
import { privacy, terms } from './shared/agreements';

/** Texts with numbers that follow each other. */
const from = (first: number, texts: readonly string[]): Texts =>
  Object.fromEntries(texts.map((text, i) => [first + i, text]));

/** What each resource is called and what it is for, by its `look` in the list of resources. */
const resources: Record<ResLook, readonly [name: string, description: string]> = {
  1: ['金币', '大陆上通用的货币，用于升级、强化与打造。'],
  2: ['钻石', '珍贵的晶石，可以在商团换取各种道具。'],
  3: ['经验', '战斗中积累的阅历，攒够了就会提升等级。'],
  4: ['专精点', '提升职业等级时获得，用于学习技能专精。'],
  5: ['天赋点', '用于点亮天赋。'],
  6: ['幸运值', '运气总是眷顾有准备的人。'],
  7: ['宝石能量', '分解宝石所得的能量，用于升级宝石。'],
  8: ['宝石精华', '从稀有宝石中提炼的精华，用于升级稀有和传奇宝石。'],
  9: ['辰汐刻印', '可以兑换钻石、特权与战令的刻印。'],
  10: ['钥石', '挑战关卡时需要消耗，每小时恢复1枚。'],
  11: ['永恒钥石', '刻着古老符号的钥石，似乎通向某处秘境。'],
  12: ['强化永恒钥石', '符号更加清晰的钥石，微微发热。'],
  13: ['不朽永恒钥石', '历经岁月仍光洁如新的钥石。'],
  14: ['符文拓本', '合成符文时用来保护重要的符文。'],
  15: ['重组火花', '传奇宝石碎裂时迸出的火花。'],
  16: ['闪烁余烬', '传奇宝石熄灭后留下的余烬。'],
  17: ['灵魂石', '封存着一缕微光的石头。'],
  18: ['怪物血魄', '从强大的怪物身上凝结而成。'],
  19: ['契约魔典', '记载着召唤契约的古书。'],
  20: ['扫荡券', '使用后立即获得已通关关卡的奖励。'],
  21: ['霜岚钥石', '开启霜岚幽域的钥石，每天赠送一枚。'],
};

export const text: Texts = {
  60122: '请输入账号',
  60134: '两次输入的密码不一致',
  60143: '密码长度为4到8个字符',
  60155: '登录失败',

  ...Object.fromEntries(
    Object.entries(resources).flatMap(([look, [name, description]]) => [
      [1000000 + Number(look), name],
      [2000000 + Number(look), description],
    ]),
  ),

  // Activities and their items; {0} is the goal, {1} the progress
  1100001: '每日登录',
  1100002: '材料兑换',
  2100001: '累计登录{0}天（{1}/{0}）',
  2100002: '累计登录{0}天（{1}/{0}）',
  2100003: '累计登录{0}天（{1}/{0}）',
  2100004: '用附魔粉尘兑换',
  2100005: '用强化石兑换',
  2100011: '累计登录游戏，即可领取钻石与宝箱。',
  2100012: '把多余的材料换成有用的宝箱，每天各一次。',

  ...from(3000001, terms),
  ...from(3000041, privacy),
};
