import { DEFAULT_USER_NAME_PREFIX } from '../define';

const newbieName = new RegExp(`^${DEFAULT_USER_NAME_PREFIX}(\\d+)$`);

/** How players read a name, also that of others: what nobody has chosen, "name10001", becomes "冒险者10001". */
export function shownName(name: string): string {
  return name.replace(newbieName, '冒险者$1');
}
