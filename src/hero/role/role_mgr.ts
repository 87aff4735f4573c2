import { logFailure, repeatableCall } from '../../core/network/request';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { byteSize } from '../../framework/text';
import { MessageID } from '../../messages/message_id_pb';
import type { RoleBrief, RoleBriefList } from '../../messages/role_pb';
import { Leader } from './leader';

/** The account has a brief for each career that can be played; only some of them are roles. */
export function isPlayed({ GameTime }: RoleBrief): boolean {
  return GameTime > 0n;
}

/** The roles of the account: at most one for each career. */
export class RoleMgr {
  @singleton static accessor inst: RoleMgr;

  roles: readonly RoleBrief[] = [];
  /** 0 before the first role is made. */
  curRoleCareer = 0;

  initRoleBriefs({ Roles, CurRoleCareer }: RoleBriefList): void {
    this.roles = Roles;
    this.curRoleCareer = CurRoleCareer;
  }

  /** Makes this career's role the current one, a new one if need be, and fills the client with it. */
  async fetchRoleInfo(career: number): Promise<boolean> {
    const { errcode, payload, reply } = await repeatableCall(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, {
      Career: career,
    });
    if (!reply) {
      logFailure('fetchRoleInfo', errcode);
      return false;
    }
    Logger.log('[fetchRoleInfo]', byteSize(payload?.length ?? 0));
    Leader.inst.initWithProto(reply);
    Leader.inst.reportLevel();
    return true;
  }
}
