import browserSettings from '../../build/browser.json';

interface BuildSettings {
  readonly host: 'browser' | 'native' | 'minigame';
  readonly miniGameType: '' | 'wxgame' | 'qqgame' | 'ttgame';
  /** No test requests, only https addresses. */
  readonly release: boolean;
  /** The channel where nothing else names one. */
  readonly channel: string;
  readonly HOT_UPDATE_URL_ROOT: string;
  readonly SERVER_STATUS_URL_ROOT: string;
  readonly passwordSalt: string;
  readonly links: Readonly<
    Record<'terms' | 'privacy' | 'qqGroup' | 'wxAccount' | 'webChat' | 'tapMoment' | 'tapReview', string>
  >;
  /** Operators, who get whole leaderboards in place of their first hundred. */
  readonly gmUids: readonly number[];
  /** Sub-channel to the address of its store page. */
  readonly storePages: Readonly<Record<string, string>>;
}

/** The settings of the host that is built for, filled in by the build. */
declare const __BUILD_SETTINGS__: BuildSettings | undefined;

/** All that differs between builds. Tools that run without a build get the browser's. */
export const build: BuildSettings =
  typeof __BUILD_SETTINGS__ === 'undefined' ? (browserSettings as BuildSettings) : __BUILD_SETTINGS__;
