// A player whose connection is given up twice for each kind of request: before it has counted, and before its answer.
import '../testing';
import { test, vi } from 'vitest';
import type { Player } from '../../server/player';
import { Refusal } from '../../server/refusal';
import { MessageID } from '../messages/message_id_pb';
import { ended, enterGame, serverHandlers } from '../testing';
import { Diary } from './diary';
import { expectSameAtFreshLogin } from './fresh_login';
import { playWithoutWindows, thorough } from './player';
import { pass } from './time';

const DAYS = 3;

function loseEachKindTwice(): void {
  const kinds = Object.keys(serverHandlers).map(Number);
  for (const id of kinds.filter(kind => kind !== MessageID.C2S_LOGIN)) {
    const handle = serverHandlers[id];
    let requests = 0;
    vi.spyOn(serverHandlers, id).mockImplementation((player, arg) => {
      if (++requests > 2) return handle(player, arg);
      const { link } = player as Player;
      link.send = () => {};
      link.resume = () => false;
      link.close();
      if (requests === 1) throw new Refusal(1);
      return handle(player, arg);
    });
  }
}

test('whatever is lost with its connection, a client ends with the state of a fresh login', async () => {
  const server = await enterGame({ commands: ['pass 40', 'addres 1 900000', 'additem CL0011 9'] });
  playWithoutWindows();
  loseEachKindTwice();
  const diary = new Diary();
  diary.turnTo(40);
  for (let day = 0; day < DAYS; day++) {
    for (const [practise] of thorough) {
      // A loss may end what he is about; he tries again another day.
      await ended(practise(diary)).catch(() => {});
      await pass(1);
    }
  }
  vi.restoreAllMocks();
  await pass(5);
  await expectSameAtFreshLogin(server);
});
