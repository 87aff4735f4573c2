import { UI_help_panel } from '../../screen_bindings/help';
import { coveringHome } from './covering_home';
import { setUpTopBar } from './top_bar';

/** How the game is played. Its texts and their order stand in the package. */
export class HelpView extends coveringHome(UI_help_panel) {
  override initUI(): void {
    super.initUI();
    setUpTopBar(this);
  }
}
