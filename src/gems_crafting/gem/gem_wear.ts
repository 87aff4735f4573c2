import { longToNumber } from '../../core/misc/values';
import type { PropDict } from '../../hero/role/prop_dict';
import type { GemPosInfo } from '../../messages/gem_pb';
import { Gem, type GemSkill, isKnownGem } from './gem';
import { assemblePosKey, type PosKey, slotIndexes } from './gem_places';
import { SlotMgr } from './slot_mgr';

/** One arrangement of gems in the slots. It only keeps what it is told, so it serves other players' roles too. */
export class GemWear {
  private readonly gems = new Map<PosKey, Gem>();

  /** 0 for the set of another player. */
  constructor(readonly id: number) {}

  /** Takes the whole arrangement. */
  updateAll(infos: readonly GemPosInfo[]): void {
    const worn = new Set(infos.map(({ Gem: message }) => message && longToNumber(message.Id)));
    for (const [place, { id }] of this.gems) if (!worn.has(id)) this.gems.delete(place);
    for (const info of infos) this.update(info);
  }

  /** Answers the gem that is now in the slot. One that the set already holds keeps its record, and moves. */
  update({ Pos, PosIdx, Gem: message }: GemPosInfo): Gem | null {
    const key = assemblePosKey(Pos, PosIdx);
    if (!message || !isKnownGem(message)) {
      this.gems.delete(key);
      return null;
    }
    const known = this.getGemById(longToNumber(message.Id));
    if (known && known !== this.gems.get(key)) this.gems.delete(assemblePosKey(known.wearPos, known.wearIdx));
    const gem = known ?? new Gem();
    this.gems.set(key, gem);
    gem.wearIdx = PosIdx;
    gem.wearPos = Pos;
    gem.updateWithProto(message);
    return gem;
  }

  getGemByPosAndIdx(pos: number, idx: number): Gem | undefined {
    return this.gems.get(assemblePosKey(pos, idx));
  }

  getGemById(id: number): Gem | undefined {
    return this.getAllGems().find(gem => gem.id === id);
  }

  /** Type 0 stands for all. */
  getAllGems(type = 0): Gem[] {
    const gems = [...this.gems.values()];
    return type > 0 ? gems.filter(gem => gem.type === type) : gems;
  }

  /** The first slot of the position that is open and empty; 0 when there is none. */
  getEmpySlotIdx(pos: number): number {
    const isFree = (idx: number) => SlotMgr.inst.isSlotUnlock(pos, idx) && !this.getGemByPosAndIdx(pos, idx);
    return slotIndexes(pos).find(isFree) ?? 0;
  }

  getAllSkills(): GemSkill[] {
    return this.getAllGems().flatMap(gem => gem.getAffixSkills());
  }

  calculate(props: PropDict): void {
    for (const gem of this.gems.values()) gem.calculate(props);
  }
}
