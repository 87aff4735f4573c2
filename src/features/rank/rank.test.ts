/*
 * Drives the stage and rift boards through their views, with requests answered by the test server
 * or by a prepared reply. One world serves all tests: the player has career 2 and stage 5, the
 * rival career 3 and stage 9. After each test the mocks are restored and both views closed, so the
 * next one opens a fresh board.
 */
import '../../testing';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { command } from '../../../server/testing/world';
import { Deferred } from '../../framework/async';
import { ScreenManager } from '../../framework/screens';
import { PreviewRoleWnd } from '../../hero/role/preview/preview_role_wnd';
import { MessageID } from '../../messages/message_id_pb';
import type { UI_stage_rank_item } from '../../screen_bindings/rank';
import {
  answerWith,
  ended,
  enterGame,
  refuseNext,
  screenOf,
  serverHandlers,
  takeErrors,
  waitFor,
} from '../../testing';
import { RankMgr } from './rank_mgr';
import { RiftRankView } from './rift_rank_view';
import { StageRankView } from './stage_rank_view';

const RIVAL = '[url=a]#cr名字';

/**
 * A battle's score text has three lines; only the first, such as 9关, is compared, not the duration
 * and DPS below it.
 */
const rowsOf = (view: StageRankView | RiftRankView) =>
  (view.m_list.children as UI_stage_rank_item[]).map(row => [
    row.m_rank.title,
    row.m_score.text.split('\n')[0],
  ]);

async function openStageBoard(): Promise<StageRankView> {
  void StageRankView.open();
  const view = await screenOf(StageRankView);
  // The board empties its list before it asks, so a count above 0 means that the answer has
  // arrived.
  await waitFor(() => view.m_list.itemCount > 0);
  return view;
}

beforeAll(async () => {
  const world = await enterGame({ career: 2, commands: ['pass 5'] });
  const rival = await world.newPlayer('rival', 3);
  await command(rival, 'pass 9', 'addres 2 50');
  await rival.call(MessageID.C2S_MODIFY_NAME, { Name: RIVAL });
});
afterEach(async () => {
  vi.restoreAllMocks();
  await ended(Promise.all([StageRankView, RiftRankView].map(({ URL }) => ScreenManager.inst.close(URL))));
});

test('the board lists all players, the own place below, and leads to their heroes', async () => {
  const view = await openStageBoard();
  expect([...rowsOf(view), view.m_mine.m_rank.title]).toEqual([['1', '9关'], ['2', '5关'], '2']);
  const first = view.m_list.cellAt(0) as UI_stage_rank_item;
  // A null parser shows that the name's brackets and # signs stand as plain text, not as markup.
  expect([first.m_name.text, first.m_name.parser]).toEqual([RIVAL, null]);
  const preview = vi.spyOn(PreviewRoleWnd, 'open').mockResolvedValue();
  first.click();
  expect(preview).toHaveBeenCalledWith(expect.any(BigInt), 3);
});

test('a slow answer for the tab before does not fill the list', async () => {
  const view = await openStageBoard();
  // Fetched before the spy is set, so this is a real ranking that would visibly replace the
  // rival's row if it were let through.
  const hunters = await ended(RankMgr.inst.fetchStageRank({ career: 2 }));
  const slow = new Deferred<typeof hunters>();
  vi.spyOn(RankMgr.inst, 'fetchStageRank').mockReturnValueOnce(slow.promise);
  view.m_chk2.click();
  // The old rows go at the click, not when the answer comes.
  expect(rowsOf(view)).toEqual([]);
  view.m_chk3.click();
  await waitFor(() => view.m_list.itemCount > 0);
  // By now the third tab has raised the request count, so this answer must be dropped. The rival's
  // row stays, and the player, who is of another career, remains without a place.
  slow.resolve(hunters);
  await ended(slow.promise);
  expect([...rowsOf(view), view.m_mine.m_score.text]).toEqual([['1', '9关'], '未上榜']);
});

test('an entry that cannot be read is left out of its board', async () => {
  // Decoding the first entry throws, which fetchRank logs and skips; the second keeps its rank of
  // 2 and does not move up.
  answerWith(MessageID.C2S_FETCH_RANK, {
    Items: [
      { Rank: 1, Data: new Uint8Array([8]) },
      { Rank: 2, Data: new Uint8Array([8, 1]) },
    ],
  });
  void RiftRankView.open();
  const view = await screenOf(RiftRankView);
  await waitFor(() => view.m_list.itemCount > 0);
  expect(rowsOf(view).map(([rank]) => rank)).toEqual(['2']);
});

// A refusal gives a ranking without an own entry and records one error. An own entry of value 0 is
// a valid reply, yet its rank of 4 must not be shown.
test.each([
  ['refuses', () => refuseNext(MessageID.C2S_FETCH_RANK, 5), 1],
  [
    'sends an entry of 0',
    () => vi.spyOn(serverHandlers, MessageID.C2S_FETCH_RANK).mockReturnValue({ MyRank: { Rank: 4 } }),
    0,
  ],
])('the player has no place when the server %s', async (_, prepare, errors) => {
  prepare();
  void RiftRankView.open();
  const { m_mine } = await screenOf(RiftRankView);
  // The own score is hidden until the reply is in; checking sooner would pass on the waiting
  // state, which has the same texts.
  await waitFor(() => m_mine.m_score.visible);
  expect([m_mine.m_rank.title, m_mine.m_score.text, takeErrors().length]).toEqual(['-', '未上榜', errors]);
});
