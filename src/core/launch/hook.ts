/*
 * Sets values that the shared text and control code reads from its own modules. It writes into
 * their existing objects, so code that already holds a reference sees the change.
 */
import { view } from '../../engine/stage';
import { textColors } from '../../framework/geometry';
import { ColorMarkup } from '../../framework/markup';
import { thousands } from '../../framework/text';
import { ProgressBar } from '../../kit/controls/progress_bar';
import { settings } from '../../kit/settings';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingProgress } from './progress';

/** Gives texts and bars of all screens the look of this game. */
export class Hook implements LaunchStep {
  readonly name = '初始化配置';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    updateLoadingProgress(0);
    // Only the names given here are replaced; other entries of the table stay.
    Object.assign(textColors, {
      white: 0xe0e0dc,
      gray: 0x989592,
      blue: 0x3aa9ff,
      green: 0x4dcf5f,
      red: 0xff4343,
    });
    // Keys are case-sensitive: b is the blue 3aa9ff, B the black 000000.
    Object.assign(ColorMarkup.letters, {
      g: '4dcf5f',
      b: '3aa9ff',
      p: 'd756fd',
      o: 'fb810b',
      r: 'ff4343',
      y: 'f5ea9f',
      m: 'd7d5d3',
      z: '3b3421',
      B: '000000',
      w: 'e0e0dc',
      a: '989592',
    });
    ProgressBar.wrapNumCb = thousands;
    settings.labelFontSizeScale = view.scaleX;
    return context;
  }
}
