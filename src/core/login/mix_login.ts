import { Deferred } from '../../framework/async';
import { logError } from '../../framework/callbacks';
import { Logger } from '../../framework/logger';
import { ScreenManager } from '../../framework/screens';
import { LocalStore } from '../../framework/store';
import { TimerService } from '../../framework/timers';
import { LocalStorageKey } from '../define';
import type { LoginBase } from './login_base';
import type { LoginHandler } from './login_handler';
import { LoginView, type LoginWays } from './login_view';
import { SDKLogin } from './sdk_login';
import { TouristLogin } from './tourist_login';
import { WebLogin } from './web_login';

const { LSK_SDK_TYPE } = LocalStorageKey;

/** Lets the player choose on the login screen, and leaves everything else to the login that he has chosen. */
export class MixLogin implements LoginHandler {
  private readonly sdk = new SDKLogin();
  private readonly web = new WebLogin();
  private readonly tourist = new TouristLogin();
  private chosen: LoginBase = this.tourist;

  async enterLogin(): Promise<void> {
    Logger.log('MixLogin login begin');
    // The link that has started the game may name its sub-channel, whichever way the player chooses.
    await platform.init().catch(logError);
    const sdkType = LocalStore.get(LSK_SDK_TYPE);
    if (sdkType && (await this.sdk.doLogin({ sdkType }, true, true))) this.chosen = this.sdk;
    else await this.askPlayer();
  }

  /** Ends when one of the ways on the login screen has led into the game. */
  private async askPlayer(): Promise<void> {
    const done = new Deferred();
    const attempt = async (login: LoginBase, result: Promise<boolean>) => {
      const success = await result;
      if (success) {
        this.chosen = login;
        // The screen hears the answer first.
        TimerService.inst.callLater(() => done.resolve());
      }
      return success;
    };
    const ways: LoginWays = {
      account: (account, password, isRegister, isDigest) => {
        Logger.log('MixLogin accountView callback:', account, isRegister);
        const result = isRegister
          ? this.web.register(account, password)
          : this.web.accountLogin(account, password, isDigest);
        return attempt(this.web, result);
      },
      sdk: sdkType => attempt(this.sdk, this.loginAtHost(sdkType)),
      tourist: () => attempt(this.tourist, this.tourist.doLogin()),
    };
    await ScreenManager.inst.open(LoginView, ways.account, ways.sdk, ways.tourist);
    await done.promise;
  }

  private async loginAtHost(sdkType: string): Promise<boolean> {
    const success = await this.sdk.doLogin({ sdkType, noCache: true }, true);
    if (success) LocalStore.set(LSK_SDK_TYPE, sdkType);
    return success;
  }

  onPlayerLogin(isRelogin: boolean): Promise<number> {
    return this.chosen.onPlayerLogin(isRelogin);
  }

  onLoginDone(): void {
    this.chosen.onLoginDone();
  }

  handleSDKProfile(): Promise<void> {
    return this.chosen.handleSDKProfile();
  }
}
