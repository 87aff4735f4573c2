import type { LaunchContext, LaunchStep } from './launch_step';

/** The login has opened the home screen already; the launch only reports that it has got here. */
export class EnterGame implements LaunchStep {
  readonly name = '进入主界面';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    return context;
  }
}
