/*
 * Fills any board view from the fetch function it is given. `run` wires the view's list and career
 * tabs; each change of tab goes through `refresh`, which clears the board, fetches and hands the
 * ranking to `show`. The list draws its rows from `items`, while the player's own row is filled by
 * the same two helpers. A counter keeps late answers off the screen.
 */
import { formatStr } from '../../core/misc/values';
import { Player } from '../../core/player/player';
import { shownName } from '../../core/player/player_name';
import { build } from '../../framework/build';
import { bigNumber, duration, shorten } from '../../framework/text';
import { Leader } from '../../hero/role/leader';
import { PreviewRoleWnd } from '../../hero/role/preview/preview_role_wnd';
import type { KitObject } from '../../kit/objects/object';
import type { UI_player_rank_view, UI_stage_rank_item, UI_stage_rank_view } from '../../screen_bindings/rank';
import { setOwnPage, setOwnVisible } from '../../screens/own_members';
import { setUpTopBar } from '../home/top_bar';
import { BattleRankItem, type RankItem } from './rank_item';
import { type Ranking, type Slice, WHOLE_BOARD } from './rank_mgr';

const TOP = 100;
const NAME_LIMIT = 20;
/** So many places wear a medal's colour. */
const MEDALS = 3;

type BoardView = UI_player_rank_view | UI_stage_rank_view;
type Fetch = (slice: Slice) => Promise<Ranking<RankItem>>;
/**
 * The members that list rows and the own row share, so that one pair of helpers can fill both.
 */
type Row = Pick<UI_stage_rank_item, 'm_rank' | 'm_avatar' | 'm_name' | 'm_career' | 'm_score'>;

/** What the views of all boards do: list the best players of the chosen career, and the player's own place below. */
export class RankBoard {
  /** Runs for as long as the view lives. */
  static run(view: BoardView, fetch: Fetch): void {
    new RankBoard(view, fetch).start();
  }

  /**
   * What the list's rows are drawn from, by index; replaced as a whole with each `show`.
   */
  private items: readonly RankItem[] = [];
  /**
   * Number of the latest refresh; an answer that belongs to a lower one is out of date.
   */
  private request = 0;

  private constructor(
    private readonly view: BoardView,
    private readonly fetch: Fetch,
  ) {}

  private start(): void {
    const { m_list, ctr_page } = this.view;
    setUpTopBar(this.view, []);
    m_list.virtual = true;
    // A virtual list reuses its rows, so each call must set every part anew, even the medal of a
    // row that has none.
    m_list.renderItem = (index, row: Row) => {
      const item = this.items[index];
      showPlayer(row, item);
      showStanding(row, item);
    };
    m_list.on('clickItem', this.preview, this);
    ctr_page.on('change', this.refresh, this);
    void this.refresh();
  }

  private async refresh(): Promise<void> {
    const request = ++this.request;
    // Accounts in `gmUids` get the board to its end (-1), others ranks 1 to 100.
    const to = build.gmUids.includes(Player.inst.uidNum) ? WHOLE_BOARD : TOP;
    this.show(null);
    // The page index is the career itself: page 0 asks for all careers, page 2 for career 2.
    const ranking = await this.fetch({ to, career: this.view.ctr_page.selectedIndex });
    // If tab 3 is chosen while tab 2 is still loading, the count goes from 2 to 3 and the answer
    // for request 2 is dropped. The view may also have been closed during the wait.
    if (request === this.request && !this.view.disposed) this.show(ranking);
  }

  /** Null while the board is on its way. */
  private show(ranking: Ranking<RankItem> | null): void {
    const { m_list, m_mine } = this.view;
    const { career } = Leader.inst;
    // Comes before `itemCount`, so that rows drawn from then on find the new items.
    this.items = ranking?.items ?? [];
    m_list.itemCount = this.items.length;
    showPlayer(m_mine, { name: Player.inst.name, url: Leader.inst.getPlayerAvatar(), career });
    // An own entry of value 0 is treated like a missing one: "-" for the rank and 未上榜 for the
    // score.
    showStanding(m_mine, ranking?.myItem?.value ? ranking.myItem : null);
    // Hidden while waiting, or 未上榜 would be claimed before the answer is known.
    m_mine.m_score.visible = ranking !== null;
    // While waiting the length is undefined, not 0, so the mark for an empty board stays off.
    setOwnVisible(this.view, '_empty', ranking?.items.length === 0);
  }

  private preview(row: KitObject): void {
    // The list may have been emptied since; then there is no item and the click does nothing.
    const item = this.items[this.view.m_list.indexOf(row)];
    if (item) void PreviewRoleWnd.open(item.uid, item.career);
  }
}

function showPlayer(row: Row, { name, url, career }: Pick<RankItem, 'name' | 'url' | 'career'>): void {
  row.m_avatar.m_icon.url = url;
  row.m_name.text = shorten(shownName(name), NAME_LIMIT);
  // Careers count from 1, controller pages from 0: career 3 shows page 2.
  row.m_career.ctr_career.selectedIndex = career - 1;
}

function showStanding({ m_rank, m_score }: Row, item: RankItem | null): void {
  m_rank.title = item ? String(item.rank) : '-';
  m_score.text = item ? scoreText(item) : '未上榜';
  // Ranks 1 to 3 select the page of the same number; rank 4 and a missing entry select page 0.
  setOwnPage(m_rank, '_medal', item && item.rank <= MEDALS ? item.rank : 0);
}

function scoreText(item: RankItem): string {
  // Entries that are not of a battle, such as combat value, have no duration or DPS to add.
  if (!(item instanceof BattleRankItem)) return item.rankName;
  return formatStr('{0}\n{1}\nDPS:{2}', item.rankName, duration(item.du, 'hms'), bigNumber(item.dps, false));
}
