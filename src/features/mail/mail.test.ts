/*
 * Plays the mailbox through its buttons with a role of career 2, and watches the red dot, the tips
 * and the calls of the server's handlers. The role and its world are entered once and shared, so
 * the order of the tests matters: the welcome mail that is unread after the relogin is claimed and
 * deleted in the test that follows. After each test the mocks are restored and the mailbox is
 * closed, so that the next one opens and fetches anew.
 */
import '../../testing';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { World } from '../../../server/testing/world';
import { ENDED } from '../../core/network/calls';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import { MessageID } from '../../messages/message_id_pb';
import { closeRewards } from '../../modes/reward/testing';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import {
  answerWith,
  ended,
  enterGame,
  give,
  readTips,
  refuseNext,
  screenOf,
  serverHandlers,
  waitFor,
} from '../../testing';
import { homeButtonKinds } from '../home/home_buttons';
import { MailInfoWnd } from './mail_info_wnd';
import { MailListWnd } from './mail_list_wnd';
import { MailMgr, mailsThatFit } from './mail_mgr';

const unread = () => HintMgr.inst.getHint(HintType.HtMail);

function openMailbox(): Promise<MailListWnd> {
  void homeButtonKinds.btn_mail.open();
  return screenOf(MailListWnd);
}

let world: World;

beforeAll(async () => {
  world = await enterGame({ career: 2 });
});
afterEach(async () => {
  vi.restoreAllMocks();
  await ended(ScreenManager.inst.close(MailListWnd.URL));
});

// In the first row 3 places less 2 leave 1, and 1 less 2 is below zero, so one mail is taken; the
// last mail needs nothing but stands behind the one that stopped the count. A room of -1 counts as
// 0, which still admits a mail without equipment.
test.each([
  [[2, 2, 0], 3, 1],
  [[0, 0, 1, 0], 0, 2],
  [[0], -1, 1],
  [[1, 2], 3, 2],
  [[1], 0, 0],
])('of mails with %j pieces, %i free places take %i', (pieces, room, taken) => {
  expect(
    mailsThatFit(
      pieces.map(equipCnt => ({ equipCnt })),
      room,
    ),
  ).toHaveLength(taken);
});

test('the mailbox lists what is for this career, newest first, and a mail without rewards is read by opening it', async () => {
  const Mails = [
    { Id: 11, Time: 1n, Career: 2 },
    { Id: 12, Time: 2n, Career: 3 },
    { Id: 13, Time: 3n },
  ];
  vi.spyOn(serverHandlers, MessageID.C2S_FETCH_MAIL_LIST).mockReturnValue({ Mails });
  const mailbox = await openMailbox();
  // Mail 12 is for career 3 and drops out. Mail 13 names no career and is kept, and with the later
  // time it stands before 11.
  expect([MailMgr.inst.mails.map(({ id }) => id), unread()]).toEqual([[13, 11], 2]);
  // The first cell is mail 13, which has no rewards, so opening it is enough to bring the count
  // from 2 to 1.
  mailbox.m_list.cellAt(0)?.click();
  await waitFor(() => unread() === 1);
  await ended(ScreenManager.inst.close(MailInfoWnd.URL));
});

test('after a relogin the red dot tells of what the server has', async () => {
  // The count is set wrong on purpose: the 1 below can then come only from the relogin.
  HintMgr.inst.setHint(HintType.HtMail, 0);
  await ended(Leader.inst.onRelogin());
  expect(unread()).toBe(1);
});

test('the welcome mail waits while the bag is full, and is then claimed and deleted', async () => {
  const tips = readTips();
  vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  const room = vi.spyOn(EquipMgr.inst, 'restBagSize').mockReturnValue(0);
  const mailbox = await openMailbox();
  mailbox.m_list.cellAt(0)?.click();
  const letter = await screenOf(MailInfoWnd);
  letter.m_btn_confirm.click();
  await waitFor(() => tips.includes('背包已满'));
  // The full bag ends the attempt before a claim is sent, so the mail stays unread and the letter
  // stays open for the second press.
  expect(unread()).toBe(1);

  room.mockRestore();
  letter.m_btn_confirm.click();
  await closeRewards();
  // The letter closes itself, but only after the reward window has been closed.
  await waitFor(() => letter.disposed);
  expect(unread()).toBe(0);
  mailbox.m_btn_get_all.click();
  // The claimed mail is still listed, yet it no longer waits for anything, so the button only
  // gives a tip.
  expect(tips.at(-1)).toBe('没有可领取的奖励');
  mailbox.m_btn_del_read.click();
  await waitFor(() => mailbox.m_empty_hint.visible);
});

test('what was left on the old pass comes by mail, and the red dot tells so until it is claimed', async () => {
  await give('addres 106 350');
  // 86,400 seconds are one day, so 28 days go by.
  world.pass(28 * 86_400);
  await waitFor(() => unread() === 1);
  const mailbox = await openMailbox();
  // Watched only from here on, after the mailbox has fetched its list: the empty list of calls
  // below shows that claiming corrects the red dot without another fetch.
  const fetch = vi.spyOn(serverHandlers, MessageID.C2S_FETCH_MAIL_LIST);
  mailbox.m_btn_get_all.click();
  await closeRewards();
  expect([unread(), fetch.mock.calls]).toEqual([0, []]);
});

test('the mailbox fills also when its first answer is lost, and follows when the server counts other mails', async () => {
  refuseNext(MessageID.C2S_FETCH_MAIL_LIST, ENDED);
  answerWith(MessageID.C2S_FETCH_MAIL_LIST, { Mails: [{ Id: 11 }] });
  const mailbox = await openMailbox();
  await waitFor(() => mailbox.m_list.itemCount === 1);
  const [shown] = MailMgr.inst.mails;
  answerWith(MessageID.C2S_FETCH_MAIL_LIST, { Mails: [{ Id: 11 }, { Id: 12 }] });
  // The mailbox shows one unread mail, so a count of 2 makes it fetch again.
  HintMgr.inst.setHint(HintType.HtMail, 2);
  await waitFor(() => mailbox.m_list.itemCount === 2);
  // Compares by identity: mail 11 was updated in place, not built anew.
  expect(MailMgr.inst.mails).toContain(shown);
});

test('claiming all takes the oldest mails, as far as their equipment fits', async () => {
  const tips = readTips();
  // Each mail needs 2 places. Of 5 places two mails leave 1, which is too few for the third.
  const Mails = [1, 2, 3].map(Id => ({ Id, Time: BigInt(Id), Rewards: ['randomEquip:2:2'] }));
  vi.spyOn(serverHandlers, MessageID.C2S_FETCH_MAIL_LIST).mockReturnValue({ Mails });
  const claim = vi.spyOn(serverHandlers, MessageID.C2S_GET_MAIL_REWARD).mockReturnValue({});
  const room = vi.spyOn(EquipMgr.inst, 'restBagSize').mockReturnValue(5);
  const mailbox = await openMailbox();
  mailbox.m_btn_get_all.click();
  await waitFor(() => unread() === 1);
  room.mockReturnValue(1);
  mailbox.m_btn_get_all.click();
  // Only the first press reached the server, with the oldest mail first. At the second one mail 3
  // met a single free place and got the tip.
  expect(claim.mock.calls).toMatchObject([[expect.anything(), { Ids: [1, 2] }]]);
  expect(tips).toEqual(['背包空间不够']);
});
