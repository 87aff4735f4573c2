import { Data } from '../../core/config/data';

/** How far the opening of one kind of box has come towards the reward that is certain after so many. */
export class ItemUseInfo {
  constructor(
    readonly id: string,
    readonly useCnt: number,
    /** The use that is certain to give it. */
    readonly bonusCnt: number,
  ) {}

  getBonusRwdTbl(): string | undefined {
    return Data.item_config.get(this.id)?.bonus_reward[1];
  }
}
