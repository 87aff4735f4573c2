import type { List } from '../../kit/lists/list';
import type { UI_chk_function } from '../../screen_bindings/activity';

interface Subject {
  readonly name: string;
  getRedHintTypes(): number[];
}

/** Gives each subject a tab with its red dot, and chooses the one that was shown, else the first. */
export function fillTabs<T extends Subject>(list: List, subjects: readonly T[], shown: T | null): void {
  list.renderItem = (index, tab: UI_chk_function) => {
    tab.title = subjects[index].name;
    tab.m_red_hint.removeAllHint();
    tab.m_red_hint.addHintTypes(subjects[index].getRedHintTypes());
  };
  list.itemCount = subjects.length;
  list.selectedIndex = shown ? Math.max(0, subjects.indexOf(shown)) : 0;
}
