/*
 * Keeps the nodes of one loadout by their index and changes their points with the server's
 * consent. Server records come in through addItem, and modPts and reset alter them later. Those
 * two end by raising ptsModSig, from which TalentMgr learns that the hero's numbers are stale and
 * the window that its totals are.
 */
import { Data } from '../../core/config/data';
import { request } from '../../core/network/request';
import { HashDict } from '../../framework/containers';
import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import { MessageID } from '../../messages/message_id_pb';
import type { TalentItem as TalentRecord } from '../../messages/skill_pb';
import type { PropDict } from '../role/prop_dict';
import { TalentItem } from './talent_item';

/** A loadout of talents. */
export class TalentWear extends ObservableModel {
  /** Rises with every change of points. */
  @observable accessor ptsModSig = 0;
  private readonly items = new HashDict<number, TalentItem>();

  constructor(readonly id: number) {
    super();
  }

  addItem({ Idx, Pts }: TalentRecord): void {
    const row = Data.paragon_config.get(Idx);
    if (!row) {
      Logger.warn('[TalentWear] unknown node', Idx);
      return;
    }
    const item = new TalentItem(Idx, row);
    // Filling in the server's points leaves ptsModSig alone, since loading is not a change.
    item.pts = Pts;
    this.items.setValue(Idx, item);
  }

  /** The nodes of a page that a career sees. */
  getItems(type: number, career: number): TalentItem[] {
    return this.page(type)
      .filter(item => item.isFor(career))
      .sort((a, b) => a.idx - b.idx);
  }

  /** With those in the nodes of other careers. */
  getTotalPts(type: number): number {
    return this.page(type).reduce((sum, item) => sum + item.pts, 0);
  }

  private page(type: number): TalentItem[] {
    return this.items.values().filter(item => item.type === type);
  }

  /** Whether the player has the points is for the caller to test. */
  async modPts(idx: number, change: number): Promise<boolean> {
    const item = this.items.getValue(idx);
    // At 2 of 3 points, +1 and −2 pass while +2 and −3 are refused without a request.
    if (!item || item.pts + change < 0 || change > item.room) return false;
    const wanted = { WearId: this.id, Idx: idx, Mod: change };
    if (!(await request('modTalentPts', MessageID.C2S_MOD_TALENT_PTS, wanted))) return false;
    item.pts += change;
    // Raised after the points are written, so that whoever reacts to it reads the new sum.
    this.ptsModSig++;
    return true;
  }

  reset(): void {
    for (const item of this.items.values()) item.pts = 0;
    this.ptsModSig++;
  }

  calculate(props: PropDict): void {
    // Nodes of other careers are not left out here.
    for (const item of this.items.values()) item.calculate(props);
  }
}
