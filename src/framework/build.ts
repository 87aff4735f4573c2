import browserSettings from '../../build/browser.json';

export interface BuildSettings {
  readonly host: 'browser' | 'native' | 'minigame';
  readonly miniGameType: '' | 'wxgame' | 'qqgame' | 'ttgame';
  /** Takes the place of the version that the tables name; empty when it does not. */
  readonly version: string;
  /** The channel where nothing else names one. */
  readonly channel: string;
  readonly HOT_UPDATE_URL_ROOT: string;
  readonly SERVER_STATUS_URL_ROOT: string;
  readonly passwordSalt: string;
  readonly links: Readonly<
    Record<
      'terms' | 'privacy' | 'qqGroup' | 'wxAccount' | 'webChat' | 'tapMoment' | 'tapReview' | 'appStore',
      string
    >
  >;
  /** Operators, who get whole leaderboards in place of their first hundred. */
  readonly gmUids: readonly number[];
  /** Sub-channel to the address of its store page. */
  readonly storePages: Readonly<Record<string, string>>;
  /** The ids of rewarded videos, by the app's advert network ("ios" on that system) or the mini-game type. */
  readonly adverts: Readonly<Record<string, { adUnitId: string; appId?: string } | undefined>>;
  /** The mini-game to which the app invites. */
  readonly miniProgramAppId: string;
}

/** The settings of the host that is built for, filled in by the build. */
declare const __BUILD_SETTINGS__: BuildSettings | undefined;

declare const __RELEASE__: boolean | undefined;

/** A release has no operators' and no test requests. A constant of its own, so that their code is left out. */
export const IS_RELEASE = typeof __RELEASE__ !== 'undefined' && __RELEASE__;

/** All that differs between builds. Tools that run without a build get the browser's. */
export const build: BuildSettings =
  typeof __BUILD_SETTINGS__ === 'undefined' ? (browserSettings as BuildSettings) : __BUILD_SETTINGS__;
