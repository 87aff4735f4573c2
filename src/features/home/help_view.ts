import { UI_help_panel } from '../../screen_bindings/help';
import { toggleHomeView } from './home_mgr';
import { setUpTopBar } from './top_bar';

/** How the game is played. Its texts and their order stand in the package. */
export class HelpView extends UI_help_panel {
  override initUI(): void {
    super.initUI();
    setUpTopBar(this);
  }

  override async open(): Promise<void> {
    await toggleHomeView(false);
    await super.open();
  }

  override async close(): Promise<void> {
    await super.close();
    await toggleHomeView(true);
  }
}
