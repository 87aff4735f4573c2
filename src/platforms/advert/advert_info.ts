import { Data } from '../../core/config/data';
import { CountDown } from '../../framework/count_down';
import { ObservableModel, observable } from '../../framework/model';
import type { AdvertInfo as AdvertRecord } from '../../messages/advert_pb';

/** One advert point: a place where the player can take a reward for watching a video. */
export class AdvertInfo extends ObservableModel {
  /** Plays left today. */
  @observable accessor restCnt = 0;
  /** Plays a day. */
  maxCnt = 0;
  /** Seconds until the next play. */
  @observable accessor cd = 0;
  /** What the analytics call it. */
  readonly name: string;
  private readonly coolDown = new CountDown(left => {
    this.cd = left;
  });

  constructor(readonly type: number) {
    super();
    this.name = Data.advert_config.get(type)?.name ?? '';
  }

  update({ RestCnt, MaxCnt, Cd }: AdvertRecord): void {
    this.maxCnt = MaxCnt;
    this.restCnt = RestCnt;
    this.coolDown.start(Cd);
  }
}
