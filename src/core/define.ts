// Names and numbers that several areas share.

/** Keys of the local store. */
export const LocalStorageKey = {
  LSK_PLAYER_DATA: '__player_data__',
  /** Key with which the next start logs in without a token, and the channel that it belongs to. */
  LSK_SDK_EXT: '__sdk_ext',
  LSK_SDK_LOGIN_CHANNEL: '__sdk_login_channel',
  /** The host login chosen last. */
  LSK_SDK_TYPE: 'sdkType',
  LSK_TOURIST_ACCOUNT: 'taccount',
  LSK_TOURIST_PASSWD: 'tpassword',
  /** Marks a guest account of the present kind. */
  LSK_TOURIST_VERSION: '________tourist_ver1',
  LSK_AGREE_PRIVACY: '__ag_privacy_v3',
  /** Settings of every player of this device, by player id. */
  LSK_SETTING_INFO: '__settings',
  /** When the player declined an update of the Android package, in ms. */
  LSK_APK_UPDATE_SILENT: '__apk_update_silent__',
  /** 1 from the restart after a patch to the next start. */
  LSK_START_WITHOUT_RESTART: '__start_without_restart__',
  LSD_MINI_GAME_VERSION: '__mini_versions__',
  /** Rarities ticked last for selling, and grades for dismantling. */
  LSK_SOLD_EQUIP: '__s_eq_v1__',
  LSK_DISASSEMBLE_GEM: '__s_dis_gem_v1__',
  /** Any text is on, none is off. */
  LSK_AUTO_DUN_FORWARD: '__s_auto_dun_forward_v1__',
  /** "1" or "0" for each career: see `wrapKey`. */
  LSK_AUTO_INC_LIMIT: '__s_auto_inc_lmt_v1__',
} as const;

/** Events of the EventHub. */
export const Event = {
  /** The first login is complete. */
  LoginOnceEv: 'loginOnceEv',
  /** A full-screen view has opened; carries the view. */
  OpenView: 'openView',
  /** The connection is a new one, and the player has to log in on it. */
  ReLoginEv: 'reLoginEv',
  /** The connection goes on where it broke. */
  ReConnectEv: 'reConnectEv',
  /** Carry the key code. */
  KeyDownEv: 'keyDown',
  KeyUpEv: 'keyUp',
} as const;

/** Kinds of analytics records. */
export enum SdkStatisticType {
  CHECK_VERSION_BEGIN = 1,
  CHECK_VERSION_SUCCESS = 2,
  CHECK_VERSION_FAIL = 3,
  SELECT_TEAM = 4,
  GUIDE_CLEAR = 5,
  BUY_MONTHCARD = 6,
  RANK_UP = 7,
  ACC_REGISTER = 1000,
  ACC_LOGIN = 1001,
  PAY_CREAT_ORDER = 2000,
  PAY_SUCCESS = 2001,
  PASS_LEVEL = 2002,
  BEHAVIOR = 3000,
  USER_SET = 3001,
  USER_SET_ONCE = 3002,
}

export enum GameType {
  STANDALONE,
  ONLINE,
}
export const GAME_TYPE: GameType = GameType.ONLINE;

export enum Orientation {
  NONE,
  PORTRAIT,
  LANDSCAPE,
}

// Nothing until the launch fills them, before the first screen is made.
export let APP_ORIENTATION = Orientation.NONE;
export let DESIGN_WIDTH = 0;
export let DESIGN_HEIGHT = 0;
/** Design units across the narrow side: sizes in the packages refer to it. */
export let WORLD_SCALE_BASE = 0;

export function setOrientation(orientation: Orientation): void {
  const portrait = orientation === Orientation.PORTRAIT;
  APP_ORIENTATION = orientation;
  DESIGN_WIDTH = portrait ? 480 : 800;
  DESIGN_HEIGHT = portrait ? 800 : 480;
  WORLD_SCALE_BASE = 480;
}

/** Whether the store is still reviewing this version: it is newer than the server's. */
export let IOS_EXAMINE_VERSION = false;

export function setIosExamineVersion(examined: boolean): void {
  IOS_EXAMINE_VERSION = examined;
}

/** How long a wait panel stays unseen, in ms. */
export const MAX_ACCEPTABLE_DELAY = 800;
/** Refusals under the rules for minors and uncertified players: the members of `FatigueErrcode`. */
export const ALL_FATIGUE_ERRCODE: readonly number[] = [
  30000, 30001, 30002, 30003, 30004, 30005, 30006, 30007, 30008, 30009,
];
/** Affixes above this id are limited ones. */
export const MIN_LIMIT_AFFIX_CONF_ID = 1_000_000;
/** Rune books of this rarity are not composed further. */
export const MAX_AFFIX_BOOK_RARE = 5;

/** Screen packages; each lies at "ui/" + name. */
export const PkgName = {
  basic: 'basic',
  common: 'common',
  login: 'login',
  home: 'home',
  npc: 'npc',
  effect: 'effect',
  combat: 'combat',
  char: 'char',
  character: 'character',
  trainer: 'trainer',
  skill: 'skill',
  talent: 'talent',
  camp: 'camp',
  gem: 'gem',
  equip: 'equip',
  reward: 'reward',
  shop: 'shop',
  newbie_gift: 'newbie_gift',
  battlepass: 'battlepass',
  rank: 'rank',
  activity: 'activity',
  help: 'help',
} as const;

/** The one place for rewarded adverts that hosts know. */
export enum AdvertPointName {
  Default = 'default',
}

/** What a share link was sent for. */
export enum ShareActId {
  INVITE = 1,
  GRP_RANK = 2,
  VIDEO = 3,
  GAME = 4,
  FREE_GOLD = 5,
  FREE_JADE = 6,
}

export const DEFAULT_AVATAR_URL = 'ui://common/icon_avatar';
/** Names of players who have not chosen one begin with it. */
export const DEFAULT_USER_NAME_PREFIX = 'name';
export const DEFAULT_USER_NAME = `${DEFAULT_USER_NAME_PREFIX}${Math.floor(Math.random() * 100_000)}`;

/** The picture of a ground repeats after so many units, however many pixels it has. */
export const GROUND_TILE = 800;
/** Nothing stands in a band of this height across the middle of a ground: it is left to the fighters. */
export const GROUND_FIELD = 400;
