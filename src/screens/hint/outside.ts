import type { ObservableModel } from '../../framework/model';

/** What red dots ask of the areas that open functions; these put it here in their `init`. */
export const outside: {
  /** The stage that has to be passed before a function opens; 0: none. */
  getUnlockLevel?(funcId: number): number;
  /** The hero's stages, with the observable `maxPassedStageId`. */
  stageMgr?(): ObservableModel;
} = {};
