import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';

const LIFE_MS = 5000;

/** One line that the player reads in passing. */
export class HintNote extends ObservableModel {
  @observable accessor expired = false;

  /** `text` may hold colour markup. */
  constructor(readonly text: string) {
    super();
  }
}

/** The lines of the last seconds. */
export class NoticeMgr extends ObservableModel {
  @singleton static accessor inst: NoticeMgr;

  /** Grows with each new line. */
  @observable accessor newHintSignal = 0;
  private readonly notes: HintNote[] = [];

  addHintNote(text: string): void {
    const note = new HintNote(text);
    this.notes.push(note);
    TimerService.inst.add(LIFE_MS, 1, this.expireOldest, note);
    this.newHintSignal++;
  }

  getLatestHint(): HintNote | undefined {
    return this.notes.at(-1);
  }

  private readonly expireOldest = (): void => {
    const note = this.notes.shift();
    if (note) note.expired = true;
  };
}
