import type { BaseView } from '../../screens/base_view';
import { toggleHomeView } from './home_mgr';

// biome-ignore lint/suspicious/noExplicitAny: TypeScript wants it of classes that are extended like this
type ViewClass = new (...args: any[]) => BaseView;

/** The base of a view that takes the place of the main window for as long as it is open. */
export function coveringHome<T extends ViewClass>(Base: T) {
  return class extends Base {
    override async open(...args: Parameters<BaseView['open']>): Promise<void> {
      await toggleHomeView(false);
      await super.open(...args);
    }

    override async close(): Promise<void> {
      await super.close();
      await toggleHomeView(true);
    }
  };
}
