import { type StatusCom, statusComPool } from '../../../hero/skill/bar/status_com';
import type { List } from '../../../kit/lists/list';
import type { Status } from '../../skills/statuses/status';

/** A row with an icon for each status of a fighter that has one. The list gives its cells back when it goes. */
export class StatusIcons {
  private readonly cells = new Map<string, StatusCom>();

  constructor(
    private readonly list: List,
    private readonly size: number,
  ) {
    list.pool = statusComPool;
  }

  show(statuses: readonly Status[]): void {
    for (const [id, cell] of this.cells) {
      if (statuses.some(status => status.id === id)) continue;
      this.cells.delete(id);
      this.list.removeItemToPool(cell);
    }
    for (const status of statuses) {
      if (status.def.url) (this.cells.get(status.id) ?? this.addCell(status.id)).bindStatus(status);
    }
  }

  private addCell(id: string): StatusCom {
    const cell = this.list.addItemFromPool() as StatusCom;
    cell.setSize(this.size, this.size);
    this.cells.set(id, cell);
    return cell;
  }
}
