import { longToNumber } from '../../../core/misc/values';
import { shownName } from '../../../core/player/player_name';
import { EquipWear } from '../../../equipment/equip/equip_wear';
import { AffixBook } from '../../../gems_crafting/affbook/affix_book';
import { GemWear } from '../../../gems_crafting/gem/gem_wear';
import type { PlayerRole } from '../../../messages/role_pb';
import type { SpPlan } from '../../skill/specialize/share_code';
import { SpWear } from '../../skill/specialize/sp_wear';
import { Career } from '../career';

/** The role of another player. It shares no object with the player's own, so looking at it changes nothing. */
export class PreviewRole {
  readonly uid: number;
  readonly name: string;
  readonly career: Career;
  readonly level: number;
  readonly plevel: number;
  readonly eqWear = new EquipWear(0);
  readonly gemWear = new GemWear(0);
  readonly spWear: SpWear;
  /** The skill bar: skill by slot. */
  readonly pos2SkId: ReadonlyMap<number, number>;
  /** Only of the main skills that he has specialized. */
  readonly skId2SpData: ReadonlyMap<number, SpPlan>;
  /** The runes in his pieces. */
  private readonly books: ReadonlyMap<number, AffixBook>;

  constructor({ Uid, Name, Brief, PosEquip, PosGem, SpData, SkSet, WearAffixBooks }: PlayerRole) {
    this.uid = longToNumber(Uid);
    this.name = shownName(Name);
    this.career = Brief?.Career ?? Career.NONE;
    this.level = Brief?.Level ?? 0;
    this.plevel = Brief?.PLevel ?? 0;
    this.books = new Map(WearAffixBooks.map(record => [record.Id, new AffixBook(record)]));
    this.pos2SkId = new Map(SkSet?.SkPos.map(({ Pos, Sk }) => [Pos, Sk?.SkillId ?? 0]));
    this.skId2SpData = new Map(SpData?.SpInfos.map(plan => [plan.MainSkId, plan]));
    this.spWear = new SpWear(0, this.career);
    this.spWear.update(SpData?.SpInfos ?? []);
    for (const record of PosGem) this.gemWear.update(record);
    for (const record of PosEquip) {
      const piece = this.eqWear.updatePosEquip(record);
      if (piece) piece.previewRole = this;
    }
  }

  getAffBook(id: number): AffixBook | undefined {
    return this.books.get(id);
  }
}
