/** Shown to players who are certified as minors. */
export const minorsNotice =
  '您的实名认证为未成年人，根据国家新闻出版署防止未成年人沉迷网络游戏的相关规定，网络游戏企业仅可在周五、周六、周日和法定节假日每日20时至21时向未成年人提供1小时网络游戏服务，其他时间均不得以任何形式向未成年人提供网络游戏服务。';
