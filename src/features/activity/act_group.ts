import { Data } from '../../core/config/data';
import { TEXT } from '../../core/config/text';
import { ObservableModel, observable } from '../../framework/model';
import { isTextId } from '../../framework/text';
import type { Activity } from './activity';

/** Activities that share a tab. */
export class ActGroup extends ObservableModel {
  readonly id: number;
  readonly name: string;
  /** In their order. */
  @observable accessor activities: readonly Activity[] = [];

  /** A group that has no name of its own bears that of its first activity. */
  constructor(first: Activity) {
    super();
    const name = Data.activity_group.get(first.groupId)?.name ?? '';
    this.id = first.groupId;
    this.name = (isTextId(name) ? TEXT(name) : name) || first.name;
  }

  get isFinish(): boolean {
    return this.activities.every(activity => activity.isFinish);
  }

  /** Whether it is only the frame of an activity that belongs to no group. */
  get isStandAlone(): boolean {
    return this.activities.length === 1 && this.activities[0].id === this.id;
  }

  getRedHintTypes(): number[] {
    return this.activities.flatMap(activity => activity.getRedHintTypes());
  }
}
