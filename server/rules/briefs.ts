// The little that is told of a role again and again: its levels and its resources.
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { ResourceSchema } from '../../src/messages/common_pb';
import type { RoleBriefSchema } from '../../src/messages/role_pb';
import type { Player } from '../player';
import type { Counts, Role } from '../store/records';
import { countOf } from './counts';
import { expToNextLevel } from './rewards';

/**
 * Keeps the order of the kinds asked for, and sends 0 for one that the role has no entry for.
 * Amounts must be whole, since BigInt throws on a fraction.
 */
export const resourcesMessage = (
  amounts: Counts,
  kinds: readonly number[],
): MessageInitShape<typeof ResourceSchema>[] =>
  kinds.map(Type => ({ Type, Amount: BigInt(countOf(amounts, Type)) }));

/**
 * A career level without a row in the table gives a MaxCExp of 0 instead of refusing the request.
 */
export function briefMessage(player: Player, role: Role): MessageInitShape<typeof RoleBriefSchema> {
  return {
    Career: role.career,
    Level: role.level,
    PLevel: role.peakLevel,
    CLevel: role.careerLevel,
    MaxExp: BigInt(expToNextLevel(role)),
    MaxCExp: BigInt(player.tables.career_level.get(role.careerLevel)?.gold ?? 0),
    GameTime: BigInt(role.played),
    CreateTime: role.createdAt,
  };
}
