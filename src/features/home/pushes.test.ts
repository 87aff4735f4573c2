/*
 * Checks what a kick-out by the server does in the client. The spies catch the handlers that
 * `initRpc` registers, so the test can call one directly with a message and watch the tips, the
 * closed network and the restart.
 */
import '../../kit/headless';
import { expect, test, vi } from 'vitest';
import { LoginMgr } from '../../core/login/login_mgr';
import * as rpc from '../../core/network/rpc';
import { lifecycle } from '../../engine/lifecycle';
import { KickOut_ReasonEnum as Reason } from '../../messages/home_pb';
import { MessageID } from '../../messages/message_id_pb';
import { readTips } from '../../testing/watching';
import { initRpc } from './pushes';

const handlers = new Map<number, (message: unknown) => void>();
vi.spyOn(rpc, 'registerRpcHandler').mockImplementation((id, handler) => {
  handlers.set(id, handler as (message: unknown) => void);
});
const closeNetwork = vi.spyOn(rpc, 'closeNetwork').mockResolvedValue();
const restart = vi.spyOn(lifecycle, 'restart').mockImplementation(() => {});
// Must follow the spies, or the handlers would not land in the map.
initRpc();

test.each([
  ['a ban', Reason.Forbid, '该账号已被封禁！'],
  ['a reason that this client does not know', 99, '啊哦，连接出现异常，确定后重新登录。'],
])('after %s the player reads why, and the client begins anew', async (_what, reason, text) => {
  const tips = readTips();
  // Both cases share this spy; its calls would otherwise add up to two.
  restart.mockClear();
  handlers.get(MessageID.S2C_KICK_OUT)?.({ Reason: reason });
  // The handler does not return the promise of its work, so the test waits for the restart.
  await vi.waitFor(() => expect(restart).toHaveBeenCalledOnce());
  expect(tips).toEqual([text]);
  expect(LoginMgr.inst.notAutoRelogin).toBe(true);
  expect(closeNetwork).toHaveBeenCalled();
});
