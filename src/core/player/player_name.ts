import { DEFAULT_USER_NAME_PREFIX } from '../define';

const newbieName = new RegExp(`^${DEFAULT_USER_NAME_PREFIX}(\\d+)$`);

/** What nobody sees, but what may turn round all that follows, or make two names look alike. */
const unseen =
  /[\u00ad\u061c\u115f\u1160\u180e\u200b-\u200f\u2028-\u202e\u2060-\u206f\u3164\ufeff\uffa0\ufff9-\ufffb\u{e0000}-\u{e007f}]/gu;

/** A name as it may be given. */
export function readableName(name: string): string {
  return name.replace(unseen, '').trim();
}

/** How players read a name, also that of others: what nobody has chosen, "name10001", becomes "冒险者10001". */
export function shownName(name: string): string {
  return readableName(name).replace(newbieName, '冒险者$1');
}
