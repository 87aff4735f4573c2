/*
 * Fetches the two configuration files side by side and fills the game's data from them. Steps that
 * read tables must come later.
 */
import { fillData, type TableFile } from '../config/data';
import { getJsonAsync } from '../res/res';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingHint } from './progress';

export class LoadJson implements LaunchStep {
  readonly name = '加载配置';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    updateLoadingHint('加载资源');
    const [tables, texts] = await Promise.all([
      getJsonAsync<TableFile>('config/all'),
      getJsonAsync<TableFile>('config/text'),
    ]);
    // Only the tables are required; without texts the launch goes on, and fillData gets whatever
    // came.
    if (!tables) return { ...context, success: false };
    fillData(tables, texts);
    return context;
  }
}
