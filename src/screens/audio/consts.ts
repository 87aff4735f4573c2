export const DEFAULT_BG_MUSIC = 'bg';
export const BATTLE_BG_MUSIC = 'fightbg';
/** Sound and music levels run from 0 to this. */
export const MAX_VOLUM_LEVEL = 100;
