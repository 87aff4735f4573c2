// All accounts: in memory, and each in a file of its own.
import { mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { gainExp } from '../rules/rewards';
import { emptyRole, newAccount } from './new_records';
import type { Account, Role } from './records';

const FIRST_UID = 10001;

/** Takes from the model what a record of an older server lacks, and refuses a field of another kind. */
function complete<T extends object>(record: Partial<T>, model: T): T {
  const whole = { ...model, ...record };
  const values = new Map(Object.entries(whole));
  for (const [field, example] of Object.entries(model)) {
    const value = values.get(field);
    const alike = typeof value === typeof example && Array.isArray(value) === Array.isArray(example);
    if (!alike) throw new Error(`its field "${field}" is wrong`);
  }
  return whole;
}

/** Brings up to date what an older server has stored in another sense. */
function renew(role: Role): Role {
  // Peak levels were plain levels above the highest.
  gainExp(role, 0);
  // A stat's affix was the same in gems of every rarity, whose digit is the kind's last. Now it is that of common ones.
  for (const gem of role.gems) {
    if (gem.affix <= 2005) gem.affix += 50 * ((gem.config % 10) - 1);
  }
  return role;
}

function readAccount(uid: number, text: string): Account {
  const stored: Partial<Account> = JSON.parse(text);
  if (stored.uid !== uid) throw new Error(`it belongs to account ${stored.uid}`);
  if (!stored.login?.id) throw new Error('nobody can log in to it');
  const account = complete(stored, newAccount(uid, stored.login, 0));
  for (const [career, role] of Object.entries(account.roles)) {
    account.roles[career] = renew(complete(role, emptyRole(Number(career), 0)));
  }
  return account;
}

/** Whoever has opened a file may have changed its spaces. */
const squeeze = (json: string) => json.replace(/\s/g, '');

export class Accounts {
  private readonly byUid = new Map<number, Account>();
  /** What stands in the files. */
  private readonly stored = new Map<number, string>();
  /** The texts of the files that cannot be read as accounts, but may be mended by hand. */
  private readonly damaged: string[] = [];
  private nextUid = FIRST_UID;

  constructor(private readonly folder: string) {
    mkdirSync(folder, { recursive: true });
    for (const file of readdirSync(folder)) {
      const uid = Number(/^(\d+)\.json$/.exec(file)?.[1]);
      if (uid) this.load(uid);
    }
  }

  get(uid: number): Account | undefined {
    return this.byUid.get(uid);
  }

  all(): Account[] {
    return [...this.byUid.values()];
  }

  find(channel: string, id: string): Account | undefined {
    return this.all().find(({ login }) => login.channel === channel && login.id === id);
  }

  /** Whether every file could be read. */
  get areWhole(): boolean {
    return this.damaged.length === 0;
  }

  /** Whether a new account may have this login: no other has it, nor had it before its file was damaged. */
  isFree(channel: string, id: string): boolean {
    const login = squeeze(JSON.stringify({ channel, id }).slice(0, -1));
    return !this.find(channel, id) && !this.damaged.some(text => text.includes(login));
  }

  add(make: (uid: number) => Account): Account {
    const account = make(this.nextUid);
    this.save(account);
    this.byUid.set(account.uid, account);
    this.nextUid += 1;
    return account;
  }

  /** Once this has returned, the account survives a crash as it is now. */
  save(account: Account): void {
    const text = JSON.stringify(account);
    if (this.stored.get(account.uid) === text) return;
    const file = this.file(account.uid);
    writeFileSync(`${file}.new`, text);
    renameSync(`${file}.new`, file);
    this.stored.set(account.uid, text);
  }

  /** Puts an account back to an earlier state, given as text. */
  restore(text: string): void {
    const account: Account = JSON.parse(text);
    this.byUid.set(account.uid, account);
  }

  private file(uid: number): string {
    return join(this.folder, `${uid}.json`);
  }

  private load(uid: number): void {
    // A broken file keeps its number, so that nothing writes over it.
    this.nextUid = Math.max(this.nextUid, uid + 1);
    const file = this.file(uid);
    let text = '';
    try {
      text = readFileSync(file, 'utf8');
      this.byUid.set(uid, readAccount(uid, text));
      this.stored.set(uid, text);
    } catch (error) {
      this.damaged.push(squeeze(text));
      console.error(`The account file ${file} cannot be read and is left out: ${(error as Error).message}`);
    }
  }
}
