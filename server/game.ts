/*
 * Turns each frame that arrives on a link into at most one answer. `join` ties a link to `take`,
 * which hands pushes and requests to `run`; that stamps the player, lets `change` work on the
 * account, and sends the queued pushes before `take` sends the reply. Handlers may alter an
 * account and then refuse, since `change` puts the old state back when they throw.
 */
import type { Tables } from '../src/core/config/data';
import { MessageID } from '../src/messages/message_id_pb';
import { handlers } from './handlers';
import { decodeFrame, encodeFrame, type Frame } from './link/frames';
import type { Link } from './link/links';
import { callHandler, isCall, isNotice } from './link/protocol';
import { Player } from './player';
import { Refusal } from './refusal';
import type { Random } from './rules/chance';
import { passTime } from './rules/time';
import type { Accounts } from './store/accounts';
import { pushChanges, rehearseTelling } from './sync';

export interface GameParts {
  readonly accounts: Accounts;
  readonly tables: Tables;
  readonly random: Random;
  /** Seconds since 1970. */
  readonly now: () => number;
}

/** Everybody who plays, and the one road on which requests change what is stored. */
export class Game {
  readonly accounts: Accounts;
  readonly tables: Tables;
  readonly random: Random;
  readonly players = new Map<Link, Player>();
  private readonly now: () => number;

  constructor(parts: GameParts) {
    this.accounts = parts.accounts;
    this.tables = parts.tables;
    this.random = parts.random;
    this.now = parts.now;
  }

  join(link: Link, address: string): void {
    const player = new Player(this, link, address);
    this.players.set(link, player);
    // Bytes that do not decode to a frame are dropped without an answer.
    link.onFrame = bytes => {
      const frame = decodeFrame(bytes);
      if (frame) this.take(player, frame);
    };
  }

  leave(link: Link): void {
    this.players.delete(link);
  }

  private broadcast(frame: Uint8Array): void {
    for (const player of this.players.values()) {
      // Players who have not been told their state yet are left out, as they have nothing that the
      // news could change.
      if (player.told) player.link.send(frame);
    }
  }

  private take(player: Player, frame: Frame): void {
    if (frame.type === 'push') this.run(player, frame.id, frame.payload);
    // A push gets no answer, not even when it is refused; only a request carries the `seq` that
    // its answer repeats.
    if (frame.type !== 'request') return;
    const { seq } = frame;
    const result = this.run(player, frame.id, frame.payload);
    player.link.send(
      encodeFrame(
        typeof result === 'number'
          ? { type: 'error', code: result, seq }
          : { type: 'reply', seq, payload: result },
      ),
    );
  }

  /** The encoded answer, or the code of the refusal. The pushes that belong to it have gone out before. */
  private run(player: Player, id: number, payload: Uint8Array): Uint8Array | number {
    player.now = this.now();
    player.request = id;
    try {
      const result = this.change(player, id, payload);
      // Sent only after `change` has returned, when the account is saved or restored, so no client
      // hears of something that is then taken back.
      for (const frame of player.pushes) player.link.send(frame);
      for (const frame of player.news) this.broadcast(frame);
      return result;
    } catch (error) {
      console.error(`${MessageID[id]} failed:`, error);
      // Anything but a refusal ends here: it is logged, and the client gets the bare code 1.
      return 1;
    } finally {
      player.forgetPushes();
    }
  }

  /** All or nothing: what a refused or failed request has changed is taken back. */
  private change(player: Player, id: number, payload: Uint8Array): Uint8Array | number {
    // `told` and `uid` are kept as they were before the handler, which may change both, as when a
    // player logs in.
    const { now, told, uid } = player;
    const account = this.accounts.get(uid);
    if (account) passTime({ account, tables: this.tables }, now);
    // A copy as text, which later changes to the object cannot reach. It is taken after
    // `passTime`, so a refusal does not undo what time has done.
    const before = account && JSON.stringify(account);
    try {
      if (!isCall(id) && !isNotice(id)) throw new Refusal(1);
      const reply = callHandler(handlers, id, player, payload);
      // A client hears of changes only once it holds the state that they change.
      if (told && told === player.told) pushChanges(player);
      else if (account && !player.told) rehearseTelling(player);
      // Asked for anew by the present `uid`, because the handler may have created the account or
      // switched to it.
      const changed = this.accounts.get(player.uid);
      if (changed) {
        changed.seat = { address: player.address, at: now };
        this.accounts.save(changed);
      }
      return reply;
    } catch (error) {
      // Restored first, so that the pushes further down are made from the old state and not from
      // the half-changed one.
      if (before) this.accounts.restore(before);
      Object.assign(player, { told, uid });
      player.forgetPushes();
      if (!(error instanceof Refusal)) throw error;
      // What time has changed stays.
      if (told) pushChanges(player);
      return error.code;
    }
  }
}
