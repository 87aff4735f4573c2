/*
 * Calls the init functions of the game's areas in a fixed order, then looks for server pushes that
 * nobody handles. All of it runs in one go without waiting, so an init must have finished its
 * preparation when it returns. Login comes after this step in the launch and can count on
 * everything set up here.
 */
import * as combat from '../../battle/views';
import * as bag from '../../equipment/bag';
import * as equip from '../../equipment/equip';
import * as activity from '../../features/activity';
import * as battlepass from '../../features/battlepass';
import * as home from '../../features/home';
import * as notice from '../../features/notice';
import * as settings from '../../features/settings';
import * as shop from '../../features/shop';
import { Logger } from '../../framework/logger';
import * as affbook from '../../gems_crafting/affbook';
import * as camp from '../../gems_crafting/camp';
import * as gem from '../../gems_crafting/gem';
import * as buff from '../../hero/buff';
import * as role from '../../hero/role';
import * as skill from '../../hero/skill';
import * as talent from '../../hero/talent';
import * as adventure from '../../modes/adventure';
import * as reward from '../../modes/reward';
import * as rift from '../../modes/rift';
import * as stage from '../../modes/stage';
import * as advert from '../../platforms/advert';
import * as payment from '../../platforms/payment';
import * as common from '../../screens/common';
import * as hint from '../../screens/hint';
import * as login from '../login';
import { unhandledPushes } from '../network/rpc';
import { ResourceMgr } from '../player/resource_mgr';
import type { LaunchContext, LaunchStep } from './launch_step';

/** What every area does once before the first login, in this order: some build on what others have prepared. */
const inits: readonly (() => void)[] = [
  common.init,
  () => ResourceMgr.init(),
  hint.init,
  login.init,
  home.init,
  payment.init,
  skill.init,
  stage.init,
  adventure.init,
  rift.init,
  equip.init,
  role.init,
  bag.init,
  notice.init,
  settings.init,
  shop.init,
  camp.init,
  reward.init,
  advert.init,
  buff.init,
  talent.init,
  gem.init,
  battlepass.init,
  activity.init,
  affbook.init,
  combat.init,
];

export class InitModules implements LaunchStep {
  readonly name = '初始化模块';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    // A result is not awaited, so a promise returned by an init would go unnoticed. An init that
    // throws stops the loop, skips the areas after it and makes the launch fail at this step.
    for (const init of inits) init();
    // Makes sense only after the loop, because the handlers are registered by the areas. A push
    // without one is logged as an error but does not stop the launch.
    for (const push of unhandledPushes()) Logger.error(`no area's initRpc registers a handler for ${push}`);
    Logger.log('initModules done');
    return context;
  }
}
