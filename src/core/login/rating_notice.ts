const purchaseRules = [
  '游戏中部分玩法和道具需要付费。未满8周岁的用户不能付费；',
  '8周岁以上未满16周岁的未成年用户，单次充值金额不得超过50元人民币，每月充值金额累计不得超过200元人民币；',
  '16岁以上的未成年用户，单次充值金额不得超过100元人民币，每月充值金额累计不得超过400元人民币。',
];

/** For whom the game is suitable. Payment limits are told only where one can pay. */
export function ratingNotice(canPurchase: boolean): string {
  const kind = canPurchase ? '策略' : '放置';
  return [
    `1）本游戏是一款休闲${kind}类游戏，适用于年满12周岁及以上的用户，建议未成年人在家长监护下使用游戏产品。`,
    '2）本游戏为幻想题材，不会与现实生活相混淆。游戏内无社交功能，但个人表达依然需要遵循相关法律法规。',
    `3）本游戏中有用户实名认证系统${canPurchase ? '，认证为未成年人的用户将接受以下管理：' : '。'}`,
    ...(canPurchase ? purchaseRules.map(rule => `\t${rule}`) : []),
    '4）游戏内的玩法、文本和背景音乐融入了丰富的传统元素，具有较强的策略性，有助于锻炼玩家的思维能力、决策能力。',
  ].join('\n');
}
