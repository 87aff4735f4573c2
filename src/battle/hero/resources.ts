import { Career } from '../../hero/role/career';

/** What a career pays for skills with, by the properties that tell of it. */
export interface Resource {
  readonly current: string;
  readonly max: string;
  readonly perSecond: string;
  readonly beginsEmpty?: boolean;
}

const rage: Resource = { current: 'CUR_FRY', max: 'FRY', perSecond: 'FPS', beginsEmpty: true };
const focus: Resource = { current: 'CUR_SPT', max: 'SPT', perSecond: 'SPS' };
const mana: Resource = { current: 'CUR_MAN', max: 'MAN', perSecond: 'MPS' };

export const allResources = [rage, focus, mana];

export function resourceOf(career: number): Resource {
  if (career === Career.WARRIOR) return rage;
  return career === Career.HUNTER ? focus : mana;
}
