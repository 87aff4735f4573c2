/** Events of the EventHub, by which the adapters pass on what the host tells them. */
export const HostEvent = {
  /** Carries the options of the link that has brought the game back. */
  SHOW: 'WXGAME_ONSHOW',
  HIDE: 'WXGAME_ONHIDE',
  /** Carries those of the link that has started it. */
  OPTIONS: 'WXGAME_OPTIONS',
} as const;
