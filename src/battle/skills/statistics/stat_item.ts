import { ObservableModel, observable } from '../../../framework/model';

/** What one source has done of a tally's damage. */
export class StatItem extends ObservableModel {
  @observable accessor dmg = 0;
  /** Its share of the tally, 0 to 1. */
  @observable accessor percent = 0;
  /** Blows counted. */
  cnt = 0;
  /** Both of the latest blow. */
  icon = '';
  detail = '';

  constructor(readonly name: string) {
    super();
  }
}
