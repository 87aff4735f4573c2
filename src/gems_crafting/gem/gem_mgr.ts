import type { Outcome } from '../../core/misc/outcome';
import { refusal, SUCCESS } from '../../core/misc/outcome';
import { longToNumber } from '../../core/misc/values';
import { repeatableCall, request } from '../../core/network/request';
import { rpcCall } from '../../core/network/rpc';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { OnceLoader } from '../../framework/async';
import { logError } from '../../framework/callbacks';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import { Leader } from '../../hero/role/leader';
import type { GemMisc, Gem as GemMsg, GemPosInfo, GemSlotInfo } from '../../messages/gem_pb';
import { MessageID } from '../../messages/message_id_pb';
import type { Role } from '../../messages/role_pb';
import { claim } from '../../modes/reward/claim';
import { Gem, type GemSkill, isKnownGem } from './gem';
import { calcGemHints } from './gem_hints';
import { assemblePosGemKey, assemblePosKey, getGemPosHintType, type PosKey, placesOf } from './gem_places';
import { choosePlace } from './gem_rules';
import { GemWear } from './gem_wear';
import { SlotMgr } from './slot_mgr';

const target = (gem: Gem) => ({ Id: BigInt(gem.id) });
const smallestAffixId = (gem: Gem) => gem.sortedAffixs[0]?.confId ?? 0;

/** The player's gems, loose and worn, and every request about them. Only the server's messages change them. */
export class GemMgr extends ObservableModel {
  @singleton static accessor inst: GemMgr;

  /** One observable property for each slot: names the gem that the current set has there, "" for none. */
  [slot: PosKey]: string | undefined;

  /** Ten-thousandths that the worn gems add to vitality and the main attribute. */
  @observable accessor echoVal = 0;
  /** Rises when lists of gems have to be drawn anew. */
  @observable accessor dirtySig = 0;
  private curWearId = 0;
  private readonly wears = new Map<number, GemWear>();
  private readonly loose = new Map<number, Gem>();
  private readonly fetcher = new OnceLoader(() => this.fetch());

  constructor() {
    super();
    for (const kind of [ResType.T_GEM_ENG, ResType.T_GEM_ELITE]) {
      ResourceMgr.inst.addResListener(kind, this.calcHint, this);
    }
  }

  /**
   * The role's record has the slots and what is worn; the loose gems come with `fetchRoleGems`, and again if they have
   * been fetched before. A gem stays the object that screens may show.
   */
  update(role: Role): void {
    SlotMgr.inst.update(role.SlotGem);
    SlotMgr.inst.slotLevel = role.GemMisc?.GemSlotLevel ?? 0;
    this.echoVal = role.GemMisc?.EchoVal ?? 0;
    for (let id = 1; id <= role.MaxGemWear; id++) {
      const wear = this.wears.get(id) ?? new GemWear(id);
      this.wears.set(id, wear);
      wear.updateAll(role.PosGem.filter(({ WearSet }) => WearSet === id));
    }
    this.curWearId = role.CurGemWear;
    this.updateSlotKeys();
    this.calcHint();
    this.dirtySig++;
    if (this.fetcher.loaded) void this.fetch().catch(logError);
  }

  get curWear(): GemWear | undefined {
    return this.wears.get(this.curWearId);
  }

  getAllSkills(): GemSkill[] {
    return this.curWear?.getAllSkills() ?? [];
  }

  /** Among the loose ones. */
  getGem(id: number): Gem | undefined {
    return this.loose.get(id);
  }

  /** Loose or worn; the current set comes before the others. */
  findGem(id: number): Gem | undefined {
    return this.getGem(id) ?? this.curWear?.getGemById(id) ?? this.wornGems().find(gem => gem.id === id);
  }

  /** Loose and worn, a gem once for each set that wears it; sorted, the best come first. Type 0 stands for all. */
  getAllGem(sort = true, type = 0, minLevel = 0): Gem[] {
    const gems = [...this.looseGems(type), ...this.wornGems(type)].filter(gem => gem.level >= minLevel);
    if (!sort) return gems;
    return gems.sort(
      (a, b) =>
        b.rare - a.rare || a.type - b.type || b.level - a.level || smallestAffixId(a) - smallestAffixId(b),
    );
  }

  /** The loose gems that are not locked; without rarities those of all. */
  getAllDisassembleGems(type = 0, rares: readonly number[] | null = null, withUpgraded = false): Gem[] {
    return this.looseGems(type)
      .filter(gem => !gem.lock && (withUpgraded || !gem.isUpgraded) && (rares?.includes(gem.rare) ?? true))
      .sort((a, b) => a.type - b.type || a.rare - b.rare || a.level - b.level);
  }

  private looseGems(type = 0): Gem[] {
    return [...this.loose.values()].filter(gem => type === 0 || gem.type === type);
  }

  private wornGems(type = 0): Gem[] {
    return [...this.wears.values()].flatMap(wear => wear.getAllGems(type));
  }

  getAllHintTypes(): number[] {
    return placesOf().map(({ pos, idx }) => getGemPosHintType(pos, idx));
  }

  /** Works the red dots out a moment later, once for a whole burst of changes. */
  calcHint(): void {
    TimerService.inst.add(1, 1, this.calcHintNow, this);
  }

  private calcHintNow(): void {
    TimerService.inst.remove(this.calcHintNow, this);
    if (this.curWear) calcGemHints(this.curWear, this.looseGems());
  }

  /** A loose gem has come or changed, or, with the amount 0, has gone. */
  updateGem(message: GemMsg): void {
    if (!isKnownGem(message)) return;
    const id = longToNumber(message.Id);
    const known = this.getGem(id);
    if (message.Amount > 0) {
      if (message.IsNew) this.takeNewMarks(id);
      this.fileLooseGem(message);
      if (!known) this.dirtySig++;
    } else if (known) {
      this.drop(known);
      this.dirtySig++;
    }
    this.calcHint();
  }

  private drop(gem: Gem): void {
    gem.amount = 0;
    this.loose.delete(gem.id);
  }

  private fileLooseGem(message: GemMsg): void {
    const id = longToNumber(message.Id);
    const gem = this.getGem(id) ?? new Gem();
    this.loose.set(id, gem);
    gem.updateWithProto(message);
  }

  /** Only the newest arrival keeps its mark. */
  private takeNewMarks(newestId: number): void {
    for (const gem of this.loose.values()) {
      if (gem.id !== newestId) void this.setGemNotNew(gem);
    }
  }

  updatePosGem(info: GemPosInfo): void {
    if (!this.fileWornGem(info) || info.WearSet !== this.curWearId) return;
    this.updateSlotKeys();
    this.calcHint();
    this.dirtySig++;
    TimerService.inst.callLater(this.recalculateHero, this);
  }

  private fileWornGem(info: GemPosInfo): boolean {
    if (info.WearSet <= 0 || (info.Gem && !isKnownGem(info.Gem))) return false;
    const wear = this.wears.get(info.WearSet) ?? new GemWear(info.WearSet);
    this.wears.set(wear.id, wear);
    wear.update(info);
    return true;
  }

  protected override announces(name: string): boolean {
    return /^\d+_\d+$/.test(name) || super.announces(name);
  }

  private updateSlotKeys(): void {
    for (const { pos, idx } of placesOf()) {
      const gem = this.curWear?.getGemByPosAndIdx(pos, idx);
      const key = assemblePosKey(pos, idx);
      const old = this[key];
      this[key] = gem ? assemblePosGemKey(gem.id, pos, idx) : '';
      if (this[key] !== old) this.notifyProp(key, this[key], old);
    }
  }

  updateSlot(info: GemSlotInfo): void {
    SlotMgr.inst.getSlot(info.Id)?.updateWithProto(info);
    this.calcHint();
  }

  updateMisc({ GemSlotLevel, EchoVal }: GemMisc): void {
    SlotMgr.inst.slotLevel = GemSlotLevel;
    if (EchoVal === this.echoVal) return;
    this.echoVal = EchoVal;
    this.recalculateHero();
  }

  private recalculateHero(): void {
    TimerService.inst.remove(this.recalculateHero, this);
    Leader.inst.recalculate();
  }

  /** Asks until it has succeeded once; from then on the pushes keep the loose gems current. */
  async fetchRoleGems(): Promise<void> {
    await this.fetcher.run();
  }

  private async fetch(): Promise<void> {
    const { errcode, reply } = await repeatableCall(MessageID.C2S_FETCH_ROLE_GEM);
    if (!reply) throw new Error(`[fetchRoleGems] errcode = ${errcode}`);
    const listed = new Set(reply.Gems.map(({ Id }) => longToNumber(Id)));
    for (const gem of this.loose.values()) if (!listed.has(gem.id)) this.drop(gem);
    for (const message of reply.Gems.filter(isKnownGem)) this.fileLooseGem(message);
    this.dirtySig++;
    this.calcHintNow();
  }

  /** Puts a gem into a slot, or empties the slot. For a gem, a position or an index of 0 means any. */
  async changeGem(pos: number, idx: number, gem: Gem | null): Promise<Outcome> {
    const { curWear } = this;
    if (!curWear || (!gem && (pos <= 0 || idx <= 0))) return refusal('参数错误');
    const place = gem ? choosePlace(curWear, gem, { pos, idx }) : { pos, idx };
    if (typeof place === 'string') return refusal(place);
    const change = { Pos: place.pos, PosIdx: place.idx, Gem: gem ? target(gem) : undefined };
    if (!(await request('changeGem', MessageID.C2S_CHANGE_GEM, change))) return refusal('操作失败');
    this.onWearChanged();
    return SUCCESS;
  }

  /** The server chooses what to wear. */
  async autoChangeGem(): Promise<boolean> {
    const done = await request('autoChangeGem', MessageID.C2S_AUTO_CHANGE_GEM);
    if (done) this.onWearChanged();
    return done;
  }

  private onWearChanged(): void {
    this.recalculateHero();
    this.calcHintNow();
    this.dirtySig++;
  }

  /** Nobody has to wait for it, and a failure costs no more than a mark. */
  async setGemNotNew(gem: Gem): Promise<void> {
    if (!gem.isNew) return;
    gem.isNew = false;
    await rpcCall(MessageID.C2S_SET_GEM_NOT_NEW, target(gem), false, false);
  }

  async lockGem(gem: Gem, lock: boolean): Promise<boolean> {
    const done = await request('lockGem', MessageID.C2S_LOCK_GEM, { Gem: target(gem), Lock: lock });
    if (done && lock) await this.setGemNotNew(gem);
    return done;
  }

  /** By one level. It takes resources and no other gems. */
  autoUpgradeGem(gem: Gem): Promise<boolean> {
    return request('autoUpgradeGem', MessageID.C2S_UPGRADE_GEM, { MainGem: target(gem) });
  }

  /** Takes an upgraded gem back to the level at which it was found, and destroys any other. */
  disassemble(gem: Gem): Promise<boolean> {
    return claim('disassemble', MessageID.C2S_DISASSEMBLE_GEM, { MaterialGems: [target(gem)] });
  }

  batchDisassemble(rares: readonly number[]): Promise<boolean> {
    return claim('batchDisassemble', MessageID.C2S_BATCH_DISASSEMBLE_GEM, { Rares: [...rares] });
  }

  /** The game has switched composing off. */
  async compose(_gemIds: readonly number[]): Promise<Outcome> {
    return refusal('功能关闭');
  }
}
