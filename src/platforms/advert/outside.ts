import type { LoginMgr } from '../../core/login/login_mgr';

/** The login has screens, which the models that play adverts must not bring along. */
export const outside: { loginMgr: LoginMgr | null } = { loginMgr: null };
