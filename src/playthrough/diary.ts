// What a playthrough has been like, stage by stage.
import { Leader } from '../hero/role/leader';
import type { Fight } from './fights';

export type Mode = 'stage' | 'gold' | 'dungeon' | 'rift';

/** From the first attempt at a stage to the first at the next. */
export interface Page {
  readonly stage: number;
  readonly fights: (Fight & { readonly mode: Mode })[];
  /** How many levels his weapon was behind the stage. */
  readonly weaponAge: number;
  newPieces: number;
}

export class Diary {
  readonly pages: Page[] = [];

  turnTo(stage: number): void {
    const weaponAge = stage - (Leader.inst.playerChar.mainEq?.level ?? 0);
    this.pages.push({ stage, fights: [], weaponAge, newPieces: 0 });
  }

  note(mode: Mode, fight: Fight): void {
    this.page.fights.push({ ...fight, mode });
  }

  noteNewPiece(): void {
    this.page.newPieces++;
  }

  private get page(): Page {
    return this.pages[this.pages.length - 1];
  }
}
