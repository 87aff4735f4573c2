import { ScreenManager } from '../../framework/screens';
import { UI_main_panel } from '../../screen_bindings/home';
import type { BaseView } from '../../screens/base_view';

// biome-ignore lint/suspicious/noExplicitAny: TypeScript wants it of classes that are extended like this
type ViewClass = new (...args: any[]) => BaseView;

// By its address: the main window's class imports every view that extends this one.
const home = () => ScreenManager.inst.getView<BaseView>(UI_main_panel.URL);

/** One of them can open another: the card of a piece leads from the depot to the enchanter. */
const covering = new Set<BaseView>();

/** The base of a view that takes the place of the main window for as long as it is open. */
export function coveringHome<T extends ViewClass>(Base: T) {
  return class extends Base {
    override async open(...args: Parameters<BaseView['open']>): Promise<void> {
      covering.add(this);
      home()?.setVisible(false);
      await super.open(...args);
    }

    protected override cleanUp(): void {
      if (covering.delete(this) && covering.size === 0) home()?.setVisible(true);
      super.cleanUp();
    }
  };
}
