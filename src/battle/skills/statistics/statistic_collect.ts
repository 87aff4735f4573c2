import { singleton } from '../../../framework/singleton';
import { Statistic } from './statistic';

/** The two tallies of the battle. They outlive it; each battle begins them anew. */
export class StatisticCollect {
  @singleton static accessor inst: StatisticCollect;

  /** What the hero and his summons deal, by skill or status. */
  readonly dpsStat = new Statistic();
  /** What the hero takes, by attacker. */
  readonly htsStat = new Statistic();
}
