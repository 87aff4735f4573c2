/*
 * Changes a role through a second login while the game's own client is cut off, then checks that
 * this client, once back, holds the same state as a fresh login.
 */
import '../testing';
import { test } from 'vitest';
import { fetchRole } from '../../server/testing/world';
import { EquipMgr } from '../equipment/equip/equip_mgr';
import { MessageID } from '../messages/message_id_pb';
import { enterGame, waitFor } from '../testing';
import { expectSameAtFreshLogin } from './fresh_login';
import { readState } from './state';

test('who has played on another device finds on this one what a fresh login would', async () => {
  const pieces = Array.from({ length: 30 }, () => 'addequip 10701 5 3');
  const commands = ['pass 40', 'addres 1 900000', 'addres 100 90000', 'additem CL0011 9', ...pieces];
  const server = await enterGame({ commands });
  // From now on it has all lists.
  await readState();

  // No frame passes until the other device has done its part, so this client does not come back before.
  await server.stop();
  await server.start();
  const phone = await server.login();
  const { PosEquip } = await fetchRole(phone);
  const [{ Pos, Eq }] = PosEquip;
  const { Equips } = await phone.call(MessageID.C2S_FETCH_ROLE_EQUIP);
  // The piece worn at the first place, if there is one, joins the list because the next call takes
  // it off before the sale. The first id is skipped, so one piece stays unsold.
  const [, ...sold] = [...Equips, ...(Eq ? [Eq] : [])].map(({ Id }) => Id);
  await phone.call(MessageID.C2S_CHANGE_EQUIP, { Pos, EqId: 0 });
  await phone.call(MessageID.C2S_SELL_EQUIP, { EqIds: sold });
  await phone.call(MessageID.C2S_SWITCH_EQUIP_WEAR, { WearId: 2 });
  await phone.call(MessageID.C2S_CHANGE_SKILL, { Pos: 5, SkId: 22000 });
  await phone.call(MessageID.C2S_UPLEVEL_ARTISAN);

  // Wear 2 was chosen on the phone, so seeing it here tells that the other device's changes have
  // begun to arrive.
  await waitFor(() => EquipMgr.inst.curWearId === 2);
  await expectSameAtFreshLogin(server);
});
