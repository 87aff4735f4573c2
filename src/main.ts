// The game's first script. It installs what the loading bundle calls and what the areas take for granted; the launch
// begins when the loading bundle asks for it.

import { LanguageMgr } from './core/config/language_mgr';
import { Entry } from './core/entry';
import { installDefaultAdapters } from './core/launch/default_adapters';
import { freeExtenalResFn, loadExtenalResFn } from './core/res/res';
import { gameLogic, registerHost } from './engine/host';
import { DeviceInfo } from './framework/device';
import { Logger, LogLevel } from './framework/logger';
import { Loader } from './kit/pictures/loader';
import * as native from './platforms/native';
import * as qqgame from './platforms/qqgame';
import * as ttgame from './platforms/ttgame';
import * as wxgame from './platforms/wxgame';

/** In apps and mini-games nobody reads the console, and writing to it costs time. */
function silenceConsole(): void {
  console.debug = (...values) => Logger.log(values);
  console.log = (...values) => Logger.log(values);
  console.info = (...values) => Logger.info(values);
  console.warn = (...values) => Logger.warn(values);
  console.error = (...values) => Logger.error(values);
  Logger.level = LogLevel.NONE;
}

Entry.setupInterfaceForJs();
if (!DeviceInfo.isBrowser) silenceConsole();
installDefaultAdapters();
registerHost('native', native.adapters);
registerHost('wxgame', wxgame.adapters);
registerHost('qqgame', qqgame.adapters);
registerHost('ttgame', ttgame.adapters);
Loader.loadExtenalResFn = loadExtenalResFn;
Loader.freeExtenalResFn = freeExtenalResFn;
gameLogic().getLocaleText = id => LanguageMgr.inst.getLocaleTextBeforeLoad(id);
