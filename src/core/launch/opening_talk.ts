/*
 * Clears the loading hint and makes the host's logo fully opaque where there is a logo node; the
 * context passes through unchanged.
 */
import { gameLogic } from '../../engine/host';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingHint } from './progress';

export class OpeningTalk implements LaunchStep {
  readonly name = '初始化场景';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    updateLoadingHint('');
    const logo = gameLogic().getLogoNode?.();
    if (logo) logo.alpha = 1;
    return context;
  }
}
