import { ObservableModel, observable } from '../../framework/model';
import type { MapData } from '../../messages/battle_pb';

/** How far a run has come, as the server sees it. Every stage, adventure and rift keeps one. */
export class MapEventData extends ObservableModel {
  /** Positions in its visiting order and in its events, from 1. */
  curRange = 0;
  curEvent = 0;
  /** The defeats after which the hero still revives. */
  @observable accessor loseCnt = 0;
  maxLoseCnt = 0;

  update(data: MapData): void {
    this.curRange = data.CurRange;
    this.curEvent = data.CurEvent;
    this.maxLoseCnt = data.MaxLoseCnt;
    this.loseCnt = data.LoseCnt;
  }

  onQuit(): void {
    this.loseCnt = this.maxLoseCnt;
  }
}
