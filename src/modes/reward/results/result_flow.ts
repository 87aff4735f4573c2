import { playTrans } from '../../../core/misc/animations';
import { formatStr } from '../../../core/misc/values';
import { CountDown } from '../../../framework/count_down';
import type { ObjectPool } from '../../../framework/pool';
import { ScreenManager } from '../../../framework/screens';
import { TimerService } from '../../../framework/timers';
import { TipToaster } from '../../../framework/tips';
import type { List } from '../../../kit/lists/list';
import type { KitObject } from '../../../kit/objects/object';
import type { TextField } from '../../../kit/text/text';
import type { Transition } from '../../../kit/transitions/transition';
import { Answer } from '../../../screens/answer';
import type { BaseWindow } from '../../../screens/base_window';
import type { RewardItem } from '../reward_item';
import { CellMode, RewardItemCom } from '../reward_item_com';
import { bigRewardItemComPool, fillRewardList, smallRewardItemComPool } from '../reward_lists';
import { fitToCells } from './fit_to_cells';

/** Time to see what a dismantled reward has become. */
const LOOK_MS = 500;
/** The rewards are dealt out one after the other, many of them faster. */
const DEAL_START_MS = 200;
const DEAL_STEP_MS = 80;
const DEAL_MS = 600;

interface ResultWindow extends BaseWindow {
  readonly m_btn_confirm?: KitObject;
  readonly m_tips?: TextField;
}

/** What all result windows go through: rewards, fanfare, count-down, dismantling, and one answer to the opener. */
export class ResultFlow {
  private readonly answer: Answer<[]>;
  private readonly lists: List[] = [];
  private countDown: CountDown | null = null;
  private closing = false;

  constructor(private readonly window: ResultWindow) {
    this.answer = new Answer(window);
  }

  begin(done: (() => void) | undefined): void {
    this.answer.promise(done);
    this.window.m_btn_confirm?.on('click', this.close, this);
  }

  fill(
    list: List,
    items: readonly RewardItem[],
    pool: ObjectPool<RewardItemCom> = smallRewardItemComPool,
  ): void {
    this.lists.push(list);
    fillRewardList(list, items, pool);
    // Dismantled rewards get the room for what they will become.
    this.centre(
      list,
      items.reduce((cells, { transItems }) => cells + Math.max(1, transItems.length), 0),
    );
    const step = Math.min(DEAL_STEP_MS, DEAL_MS / items.length);
    for (const [index, cell] of cellsOf(list).entries()) cell.appearAfter(DEAL_START_MS + step * index);
  }

  /** The window grows with the rows. */
  private centre(list: List, cells: number): void {
    const { width, height } = list;
    fitToCells(list, cells);
    list.x += (width - list.width) / 2;
    this.window.height += list.height - height;
  }

  /** In big cells that stress the amount. */
  display(list: List, items: readonly RewardItem[]): void {
    this.fill(list, items, bigRewardItemComPool);
    for (const cell of cellsOf(list)) cell.ctr_mode.selectedIndex = CellMode.Result;
  }

  /** Counts from the end of the transition, unless the player has closed the window by then. */
  async closeAfter(
    transition: Transition | null,
    seconds: number,
    pattern = '{0}秒后自动返回',
  ): Promise<void> {
    const show = (left: number) => {
      // Behind a question nobody sees it: its time begins anew.
      if (left < seconds && TipToaster.inst.isAsking) return this.countDown?.start(seconds);
      if (this.window.m_tips) this.window.m_tips.text = formatStr(pattern, left);
      if (left === 0) this.close();
    };
    show(seconds);
    if (transition) await playTrans(transition);
    if (this.closing) return;
    this.countDown = new CountDown(show, this.window);
    this.countDown.start(seconds);
  }

  private close(): void {
    void ScreenManager.inst.closeView(this.window);
  }

  /** For the window's `close`, before that of its base: the opener goes on while the window fades. */
  async end(): Promise<void> {
    this.closing = true;
    this.countDown?.stop();
    const { m_btn_confirm, m_tips } = this.window;
    if (m_btn_confirm) m_btn_confirm.visible = false;
    if (m_tips) m_tips.visible = false;
    try {
      await playRewardTransEffect(this.lists);
    } finally {
      this.answer.give();
    }
  }
}

// biome-ignore lint/suspicious/noExplicitAny: TypeScript wants it of classes that are extended like this
type ResultClass = new (...args: any[]) => ResultWindow;

/** What every result window begins and ends with. */
export function resultOf<T extends ResultClass>(Base: T) {
  return class extends Base {
    protected readonly flow = new ResultFlow(this);

    /** Brings the window onto the screen. `done` runs when the player is done with it. */
    protected async begin(done: (() => void) | undefined): Promise<void> {
      this.flow.begin(done);
      await super.open();
    }

    override async close(): Promise<void> {
      await this.flow.end();
      await super.close();
    }
  };
}

function cellsOf(list: List): RewardItemCom[] {
  return list.children.filter(cell => cell instanceof RewardItemCom);
}

/** Shows what became of the rewards that were dismantled as soon as they were won. */
async function playRewardTransEffect(lists: readonly List[]): Promise<void> {
  const dismantled = lists.flatMap(list =>
    cellsOf(list)
      .filter(cell => cell.item?.transItems.length)
      .map(cell => ({ cell, list })),
  );
  if (dismantled.length === 0) return;
  if (dismantled.some(({ cell }) => cell.item?.isEquip)) TipToaster.inst.tip('部分装备已自动分解！');
  if (dismantled.some(({ cell }) => cell.item?.isGem)) TipToaster.inst.tip('重复词条的宝石已自动分解！');
  await Promise.all(dismantled.map(({ cell, list }) => cell.tryPlayTransEffect(list)));
  await TimerService.inst.waitTime(LOOK_MS);
}
