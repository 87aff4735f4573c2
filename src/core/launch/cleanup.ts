/*
 * Clears away what covered the screen during the launch. The host's own loading display and its
 * picture go first, then the loading view that came along in the context. The returned context
 * holds null in its place, so no later step can reach the disposed view.
 */
import { gameLogic } from '../../engine/host';
import { Logger } from '../../framework/logger';
import { packages } from '../../kit/packages/packages';
import { watchForWings } from '../../screens/wings';
import * as login from '../login';
import { release } from '../res/res';
import type { LaunchContext, LaunchStep } from './launch_step';
import { LOADING_PICTURE } from './prepare_loading';

export class Cleanup implements LaunchStep {
  readonly name = '清理启动器';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    gameLogic().destroyLoading?.();
    release(LOADING_PICTURE);
    watchForWings();
    const view = context.args?.loadingView;
    // Without a view the step ends here, and neither the package nor the login is unloaded.
    if (!view) return context;
    view.removeFromParent();
    view.dispose();
    packages.remove('ui/loading');
    login.unload();
    Logger.log('remove loading view done');
    return { ...context, args: { ...context.args, loadingView: null } };
  }
}
