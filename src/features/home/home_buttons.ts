import type { UnlockFuncId } from './unlock_func_id';

/** The buttons of the home page that lead to other areas. */
export const homeButtonNames = [
  'avatar',
  'btn_map',
  'btn_map_info',
  'btn_mail',
  'btn_setting',
  'btn_help',
  'btn_code',
  'btn_rank',
  'btn_explore',
  'btn_battlepass',
  'btn_activity',
] as const;

export interface HomeButtonKind {
  open(): unknown;
  /** The function that has to be open. */
  readonly func?: UnlockFuncId;
  /** What the button's red dot tells of; asked once. */
  hintTypes?(): readonly number[];
}

/** Each area puts its button here in its `init`; a button that nobody has taken looks locked. */
export const homeButtonKinds: Partial<Record<(typeof homeButtonNames)[number], HomeButtonKind>> = {};
