import type { MessageInitShape } from '@bufbuild/protobuf';
import { build } from '../../framework/build';
import { isRecord, md5 } from '../../framework/codec';
import { singleton } from '../../framework/singleton';
import { LocalStore } from '../../framework/store';
import type { AccountLoginArgSchema } from '../../messages/login_pb';
import { GlobalConfig } from '../config/global_config';

export enum GameAccountType {
  ACC_TOURIST = 0,
  ACC_ACCOUNT = 1,
  ACC_WECHAT = 2,
  ACC_QQMINI = 3,
  ACC_SDK_TOURIST = 4,
  ACC_OTHER_SDK = 99,
}

/** An account as it was last sent to the server. */
export type AccountRecord = MessageInitShape<typeof AccountLoginArgSchema>;

/** An account that has logged in on this device. */
export interface LocalAccount {
  account: string;
  /** Good enough to log in: never log it. */
  digest: string;
}

interface ChannelAccounts {
  accounts: LocalAccount[];
  recentAccount?: string;
}

/** By channel. */
const STORE_KEY = 'accountInfo';

/** The account with which the player logs in or is logged in, and those that this device remembers. */
export class GameAccount {
  @singleton static accessor inst: GameAccount;

  accountName = '';
  accountType = GameAccountType.ACC_TOURIST;
  loginChannel = '';
  /** The invite code and the certification send it again. */
  lastAccountLoginArg: AccountRecord = {};
  /** -1 while no host has told it. */
  sdkAge = -1;
  /** The serial number of the connection on which the server knows the player. */
  connection = 0;

  static sdkTypeToGameAccountType(sdkType: string | undefined): GameAccountType {
    return sdkType === 'wechat' ? GameAccountType.ACC_WECHAT : GameAccountType.ACC_OTHER_SDK;
  }

  get isTouristLogin(): boolean {
    return this.accountType === GameAccountType.ACC_TOURIST;
  }

  login(name: string, type: GameAccountType, loginChannel: string): void {
    this.accountName = name;
    this.accountType = type;
    this.loginChannel = loginChannel;
  }

  /** What the server gets in place of the password. */
  md5hashPassword(password: string): string {
    return md5(build.passwordSalt + password);
  }

  /** Those of the present channel, in the order in which they came. */
  getLocalAccounts(): LocalAccount[] {
    return this.readChannel().accounts;
  }

  getRecentLocalAccount(): string | null {
    return this.readChannel().recentAccount ?? null;
  }

  saveToLocalAccount(account: string, digest: string): void {
    const channel = this.readChannel();
    const known = channel.accounts.find(entry => entry.account === account);
    // The password may have changed.
    if (known) known.digest = digest;
    else channel.accounts.push({ account, digest });
    channel.recentAccount = account;
    this.writeChannel(channel);
  }

  private readChannel(): ChannelAccounts {
    const channel = this.readStore()[GlobalConfig.inst.channel];
    if (!isRecord(channel)) return { accounts: [] };
    const entries = Array.isArray(channel.accounts) ? channel.accounts.filter(isRecord) : [];
    const { recentAccount } = channel;
    const accounts = entries.map(({ account, digest, pwd }) => ({
      account: String(account),
      // Earlier versions kept the password itself.
      digest: String(digest ?? this.md5hashPassword(String(pwd ?? ''))),
    }));
    const read = { accounts, recentAccount: typeof recentAccount === 'string' ? recentAccount : undefined };
    if (entries.some(entry => 'pwd' in entry)) this.dropPasswords(read);
    return read;
  }

  private dropPasswords(channel: ChannelAccounts): void {
    this.writeChannel(channel);
    for (const { account } of channel.accounts) LocalStore.remove(`pwd:${account}`);
  }

  private writeChannel(channel: ChannelAccounts): void {
    const store = { ...this.readStore(), [GlobalConfig.inst.channel]: channel };
    LocalStore.set(STORE_KEY, JSON.stringify(store));
  }

  private readStore(): Record<string, unknown> {
    const store = LocalStore.getJson(STORE_KEY);
    return isRecord(store) ? store : {};
  }
}
