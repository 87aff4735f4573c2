import type { Tables } from '../src/core/config/data';
import type { MessageID } from '../src/messages/message_id_pb';
import type { PushArg, PushId } from '../src/messages/rpc_map';
import type { Game } from './game';
import type { Link } from './link/links';
import { pushFrame } from './link/protocol';
import { found } from './refusal';
import type { Random } from './rules/chance';
import type { Account, Role } from './store/records';
import type { Told } from './sync';

/** Who sits at the other end of a connection. Handlers get it, and reach everything else through it. */
export class Player {
  /** The account in the game, 0 before the login. */
  uid = 0;
  /** The account that this connection has shown to be its own. */
  proven = 0;
  /** The time of the present request, in seconds. */
  now = 0;
  /** The present request. */
  request: MessageID = 0;
  /** What the client knows of its role; nothing before it has fetched one. */
  told: Told | null = null;
  /** The client has come from another connection, so `told` may hold more than has reached it. */
  mayHaveMissed = false;
  readonly answered = new Set<string>();
  /** Frames that go out before the present reply: to this player, and to everybody. */
  readonly pushes: Uint8Array[] = [];
  readonly news: Uint8Array[] = [];

  constructor(
    readonly game: Game,
    readonly link: Link,
    readonly address: string,
  ) {}

  get account(): Account {
    return found(this.game.accounts.get(this.uid));
  }

  get role(): Role {
    return found(this.account.roles[this.account.career]);
  }

  get tables(): Tables {
    return this.game.tables;
  }

  get random(): Random {
    return this.game.random;
  }

  /** A number for something new that the player owns. */
  newId(): number {
    const { account } = this;
    account.nextId += 1;
    return account.nextId;
  }

  /** The reply tells this part of the state itself, so that no push has to. */
  answers(id: PushId, key: number | string = ''): void {
    this.answered.add(`${id}:${key}`);
  }

  /** Nothing of what was to go out before the present reply is left. */
  forgetPushes(): void {
    this.pushes.length = 0;
    this.news.length = 0;
    this.answered.clear();
  }

  push<K extends PushId>(id: K, arg: PushArg<K>): void {
    this.pushes.push(pushFrame(id, arg));
  }
}
