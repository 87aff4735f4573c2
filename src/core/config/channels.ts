// The ways by which the client reaches its players, and what differs between them.

export interface ChannelTraits {
  /** The host's login ends the session by itself. */
  isSDKLogout?: boolean;
  /** The login screen offers several ways. */
  isMixLogin?: boolean;
  isSDKPay?: boolean;
  isMultiLan?: boolean;
  isTestChannel?: boolean;
  /** Where nothing else names one. */
  subChannel?: string;
}

const channels: Record<string, ChannelTraits | undefined> = {
  debug: { isMixLogin: true, isMultiLan: true, isTestChannel: true, subChannel: 'debug' },
  test: { isTestChannel: true },
  vaskor_inner: { isSDKLogout: true, isMixLogin: true },
  vaskor_quorlend: { isSDKLogout: true, isMixLogin: true, isSDKPay: true },
  vaskor_quorlend_ios: { isSDKLogout: true, isMixLogin: true },
  dremit_quorlend: { isSDKLogout: true, isMixLogin: true, isSDKPay: true },
  dremit_quorlend_ios: { isSDKLogout: true, isMixLogin: true },
  vaskor_wxgame: { isMixLogin: true, subChannel: 'wxgame' },
  vaskor_qqgame: { isMixLogin: true, subChannel: 'qqgame' },
  vaskor_ttgame: { subChannel: 'ttgame' },
};

export function isChannel(name: string): boolean {
  return Object.hasOwn(channels, name);
}

export function traitsOf(channel: string): ChannelTraits {
  return (isChannel(channel) && channels[channel]) || {};
}
