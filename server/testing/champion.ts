import { MessageID } from '../../src/messages/message_id_pb';
import type { Past } from './world';

const LEVEL = 300;
/** By position: a bow, and the armour from head to feet. */
const outfit = { 1: 10701, 3: 5101, 4: 5201, 5: 5301, 6: 5401, 7: 5501, 8: 5601 };

/** The past of a hunter whom no monster of the tables holds up for long, followed by these commands. */
export function champion(...commands: string[]): Past {
  const pieces = Object.values(outfit).map(config => `addequip ${config} ${LEVEL} 4`);
  return {
    commands: [`addres 100 ${50 * LEVEL * LEVEL}`, ...pieces, ...commands],
    async play(client) {
      const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
      for (const [pos, config] of Object.entries(outfit)) {
        const piece = Equips.find(({ ConfigId, Level }) => ConfigId === config && Level === LEVEL);
        await client.call(MessageID.C2S_CHANGE_EQUIP, { Pos: Number(pos), EqId: piece?.Id });
      }
    },
  };
}
