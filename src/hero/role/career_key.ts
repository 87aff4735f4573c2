import { Leader } from './leader';

/** The key under which each career has a value of its own. */
export function wrapKey(key: string): string {
  return `${key}${Leader.inst.career}`;
}
