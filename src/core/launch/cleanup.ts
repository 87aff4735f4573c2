import { gameLogic } from '../../engine/host';
import { Logger } from '../../framework/logger';
import { packages } from '../../kit/packages';
import * as login from '../login';
import type { LaunchContext, LaunchStep } from './launch_step';

export class Cleanup implements LaunchStep {
  readonly name = '清理启动器';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    gameLogic().destroyLoading?.();
    const view = context.args?.loadingView;
    if (!view) return context;
    view.removeFromParent();
    view.dispose();
    packages.remove('ui/loading');
    login.unload();
    Logger.log('remove loading view done');
    return { ...context, args: { ...context.args, loadingView: null } };
  }
}
