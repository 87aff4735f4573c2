import { stage } from '../../engine/stage';
import { Deferred } from '../../framework/async';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { sdkStatisticBehavior } from '../native/analytics';
import { CheckSvr } from './check_svr';
import { Cleanup } from './cleanup';
import { DownloadRes } from './download_res';
import { EnterGame } from './enter_game';
import { Hook } from './hook';
import { HotUpdate } from './hot_update';
import { InitModules } from './init_modules';
import type { LaunchContext, LaunchStep } from './launch_step';
import { LoadFont } from './load_font';
import { LoadJson } from './load_json';
import { LoadResource } from './load_resource';
import { Login } from './login';
import { NetConfig } from './net_config';
import { OpeningTalk } from './opening_talk';
import { Prepare } from './prepare';
import { PrepareLoading } from './prepare_loading';
import { updateLoadingProgress } from './progress';
import { RegisterWidget } from './register_widget';
import { SplitPackage } from './split_package';

function createSteps(): LaunchStep[] {
  return [
    new Prepare(),
    new CheckSvr(),
    new Hook(),
    new LoadFont(),
    new SplitPackage(),
    new HotUpdate(),
    new OpeningTalk(),
    new PrepareLoading(),
    new DownloadRes(),
    new LoadJson(),
    new RegisterWidget(),
    new NetConfig(),
    new LoadResource(),
    new InitModules(),
    new Login(),
    new EnterGame(),
    new Cleanup(),
  ];
}

function report(milestone: string): void {
  sdkStatisticBehavior('Achievement', { Achivment_name: milestone });
}

/** The failure is told on the loading display, which lies below all screens. */
function showFailure(step: LaunchStep): void {
  for (const layer of [stage.main, stage.backdrop, stage.window, stage.top, stage.mask])
    layer.visible = false;
  // A mini-game puts its files on the device, which may be full.
  const needed = DeviceInfo.isMiniGame ? '网络和存储空间' : '网络';
  updateLoadingProgress(0, `[${step.name}] 失败, 请检查${needed}，重启游戏后再试`);
}

/** Leads from the loading display to the home screen, one step after another. */
export class LaunchMgr {
  @singleton static accessor inst: LaunchMgr;

  private running: Deferred | null = null;

  constructor(private readonly steps: readonly LaunchStep[] = createSteps()) {}

  /** Ends when the player is in the game, or a step has failed. */
  async startGame(): Promise<void> {
    this.running = new Deferred();
    report('0-开始加载');
    let context: LaunchContext = { success: true, stepIdx: 0 };
    for (const step of this.steps) {
      context = await this.run(step, { ...context, stepIdx: context.stepIdx + 1 });
      if (context.restarting) return;
      if (!context.success) break;
    }
    report(`${this.steps.length + 1}-加载完成`);
    this.running.resolve();
    this.running = null;
  }

  /** Ends when no launch runs any more. */
  async waitLaunch(): Promise<void> {
    await this.running?.promise;
  }

  private async run(step: LaunchStep, context: LaunchContext): Promise<LaunchContext> {
    Logger.info(`executing step ${step.name}`);
    report(`${context.stepIdx}-${step.name}`);
    const result = await this.attempt(step, context);
    if (result.restarting) return result;
    if (result.success) {
      Logger.info(`execute step ${step.name} success`);
    } else {
      Logger.error('execute launch step fail:', step.name);
      showFailure(step);
    }
    return result;
  }

  private async attempt(step: LaunchStep, context: LaunchContext): Promise<LaunchContext> {
    try {
      return await step.execute(context);
    } catch (error) {
      Logger.error(error);
      return { ...context, success: false };
    }
  }
}
