import { Data } from '../../core/config/data';
import { sdkStatisticBehavior } from '../../core/native/analytics';
import { logFailure, repeatableCall, request, requestReply } from '../../core/network/request';
import { rpcCall, rpcPush } from '../../core/network/rpc';
import { HashDict } from '../../framework/containers';
import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { BuffMgr } from '../../hero/buff/buff_mgr';
import { Leader } from '../../hero/role/leader';
import type {
  BagEquipInfo,
  DepositEquipInfo,
  EquipData,
  EquipOpCnt,
  EquipPosInfo,
} from '../../messages/equip_pb';
import { MessageID } from '../../messages/message_id_pb';
import type { Role } from '../../messages/role_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { Collection, type CollectionProgress } from './collection';
import * as crafting from './crafting';
import { Equip, type EquipRecord } from './equip';
import type { EquipSet } from './equip_set';
import { kindOf } from './equip_tables';
import { EquipWear } from './equip_wear';
import { EquipPos, POS_KEYS } from './positions';

const HIGHEST_RARITY = 10;

/**
 * The player's equipment. Each piece is in one place: in the role's bag, in the depot that all roles share, or in a
 * wear set. Nothing changes here before the server has agreed; most changes come as pushes.
 */
export class EquipMgr extends ObservableModel {
  @singleton static accessor inst: EquipMgr;

  /** Rise when the bag's list, or the depot's, has to be drawn anew. */
  @observable accessor dirtySig = 0;
  @observable accessor pubDirtySig = 0;
  /** Pieces and places in the bag and in the depot. */
  @observable accessor curRoleEquipCnt = 0;
  @observable accessor maxRoleEquipCnt = 0;
  @observable accessor curPublicEquipCnt = 0;
  @observable accessor maxPublicEquipCnt = 0;
  /** How often the bag has been enlarged, and can be. */
  @observable accessor curRoleEqBagLv = 0;
  @observable accessor maxRoleEqBagLv = 0;
  /** The wear set that the hero has on, from 1, and how many there are. */
  @observable accessor curWearId = 0;
  @observable accessor maxWearId = 0;
  /** What the server dismantles as soon as it drops, and whether into runes. */
  @observable accessor autoSellEqRares: readonly number[] = [];
  @observable accessor isAutoSplit = false;
  /** Upgrades, hardenings and forgings of the whole account. */
  @observable accessor eqLevelUpCnt = 0;
  @observable accessor eqHardenCnt = 0;
  @observable accessor eqForgeCnt = 0;

  /** The id of what the hero wears at each position, 0 for nothing. */
  @observable accessor MainHand = 0;
  @observable accessor OffHand = 0;
  @observable accessor Head = 0;
  @observable accessor Shoulders = 0;
  @observable accessor Chest = 0;
  @observable accessor Waist = 0;
  @observable accessor Legs = 0;
  @observable accessor Feet = 0;
  @observable accessor Wrists = 0;
  @observable accessor Hands = 0;
  @observable accessor LeftRing = 0;
  @observable accessor RightRing = 0;
  @observable accessor Neck = 0;

  private readonly pieces = new Map<number, Equip>();
  private readonly bag = new Set<Equip>();
  private readonly depot = new Set<Equip>();
  /** Lists of rewards go on showing a piece that has been dismantled. */
  private readonly removedIds = new Set<number>();
  private readonly wears = new Map<number, EquipWear>();
  private collection = new Collection();
  /** Until its list is fetched, a place holds only the pieces that have come by push. */
  private bagFetched = false;
  private depotFetched = false;

  // What the server tells

  /** Begins anew with the role that has entered the game. */
  init(role: Role): void {
    for (const store of [this.pieces, this.bag, this.depot, this.wears]) store.clear();
    this.bagFetched = this.depotFetched = false;
    this.update(role);
  }

  /** Anything may have changed meanwhile. A piece stays the object that screens may show. */
  catchUp(role: Role): void {
    const worn = new Set(role.PosEquip.map(({ Eq }) => Eq?.Id));
    for (const { pos2Equip } of this.wears.values()) {
      for (const eq of pos2Equip.values().filter(({ id }) => !worn.has(id))) {
        eq.wearPos = EquipPos.None;
        // Unless its list tells otherwise.
        this.bag.add(eq);
      }
      pos2Equip.clear();
    }
    this.update(role);
    for (const { Eq } of role.PosEquip) if (Eq) this.file(Eq, false);
    // Also for the few pieces that have come by push: the better ones among them have a red dot.
    if (this.bagFetched || this.bag.size > 0) void this.askForRoleEquips();
    if (this.depotFetched) void this.askForPublicEquips();
  }

  private update(role: Role): void {
    this.collection = new Collection(role.EqRec?.GotEqTypes);
    for (let id = 1; id <= role.MaxEqWear; id++) this.wearOf(id);
    this.maxWearId = role.MaxEqWear;
    for (const record of role.PosEquip) this.place(record);
    if (role.DepositEquip) this.initPublicEquipInfo(role.DepositEquip);
    if (role.Equip) this.initRoleEquipInfo(role.Equip);
    this.putOn(role.CurEqWear);
    this.autoSellEqRares = role.AutoTransEquip?.Rares ?? [];
    this.isAutoSplit = role.AutoTransEquip?.IsAutoSplit ?? false;
    this.curRoleEqBagLv = role.EqBagInfo?.ExLevel ?? 0;
    this.maxRoleEqBagLv = role.EqBagInfo?.MaxLevel ?? 0;
    this.dirtySig++;
    this.pubDirtySig++;
  }

  /** The bag's whole list. */
  initRoleEquip({ Equips, MaxEquipCnt }: EquipData): void {
    this.bagFetched = true;
    this.fileAll(this.bag, Equips);
    this.curRoleEquipCnt = this.bag.size;
    this.maxRoleEquipCnt = MaxEquipCnt;
    this.checkFullHint();
    this.checkAllEqCmpHint();
    this.dirtySig++;
  }

  /** The depot's whole list. */
  initPublicEquip({ Equips, MaxEquipCnt }: EquipData): void {
    this.depotFetched = true;
    this.fileAll(this.depot, Equips);
    this.maxPublicEquipCnt = MaxEquipCnt;
    this.checkAllEqCmpHint();
    this.onDepotChanged();
  }

  private fileAll(store: ReadonlySet<Equip>, records: readonly EquipRecord[]): void {
    const listed = new Set(records.map(({ Id }) => Id));
    for (const { id } of store) if (!listed.has(id)) this.remove(id);
    for (const record of records) this.file(record, false);
  }

  initRoleEquipInfo({ CurEquipCnt, MaxEquipCnt }: BagEquipInfo): void {
    this.curRoleEquipCnt = CurEquipCnt;
    this.maxRoleEquipCnt = MaxEquipCnt;
    this.checkFullHint();
  }

  initPublicEquipInfo({ CurEquipCnt, MaxEquipCnt }: DepositEquipInfo): void {
    this.curPublicEquipCnt = CurEquipCnt;
    this.maxPublicEquipCnt = MaxEquipCnt;
  }

  initEquipOpCnt({ LevelUpCnt, HardenCnt, ForgeCnt }: EquipOpCnt): void {
    this.eqLevelUpCnt = LevelUpCnt;
    this.eqHardenCnt = HardenCnt;
    this.eqForgeCnt = ForgeCnt;
  }

  /** Takes in a piece that has come, changed or moved; a record without a kind says that it is gone. */
  updateEquip(record: EquipRecord): Equip | undefined {
    const [inBag, inDepot] = [this.bag.size, this.depot.size];
    let eq: Equip | undefined;
    if (record.ConfigId > 0) eq = this.file(record, true);
    else this.remove(record.Id);
    if (this.bag.size !== inBag) this.onBagChanged(this.bag.size - inBag);
    if (this.depot.size !== inDepot) this.onDepotChanged();
    eq?.calcEqCmpHint();
    this.checkFullHint();
    return eq;
  }

  private file(record: EquipRecord, announce: boolean): Equip | undefined {
    if (!kindOf(record.ConfigId)) {
      Logger.warn('[updateEquip] unknown kind of piece', record.ConfigId);
      return undefined;
    }
    const eq = this.pieces.get(record.Id) ?? new Equip();
    const { wearPos, upgradeCnt } = eq;
    eq.updateWithProto(record);
    this.pieces.set(eq.id, eq);
    const place = eq.isWorn ? null : eq.isPublic ? this.depot : this.bag;
    for (const store of [this.bag, this.depot]) if (store !== place) store.delete(eq);
    place?.add(eq);
    this.collection.add(eq, announce);
    // The weapon in the hero's hand looks different now.
    const looksDifferent = eq.wearPos !== wearPos || eq.upgradeCnt !== upgradeCnt;
    if (looksDifferent && this.curWear?.getEquipByPos(eq.wearPos) === eq) this.showWorn(eq.wearPos);
    return eq;
  }

  private remove(id: number): void {
    const eq = this.pieces.get(id);
    if (!eq) return;
    this.pieces.delete(id);
    this.removedIds.add(id);
    for (const store of [this.bag, this.depot]) store.delete(eq);
    eq.onDel();
  }

  private onBagChanged(change: number): void {
    this.curRoleEquipCnt = this.bagFetched ? this.bag.size : this.curRoleEquipCnt + change;
    this.dirtySig++;
  }

  private onDepotChanged(): void {
    this.curPublicEquipCnt = this.depot.size;
    this.pubDirtySig++;
  }

  /** Fills or empties one position of one wear set. */
  updatePosEquip(record: EquipPosInfo): void {
    this.place(record);
    if (record.WearSet !== this.curWearId) return;
    this.showWorn(record.Pos);
    this.checkAllEqCmpHint();
  }

  private place(record: EquipPosInfo): void {
    const eq = record.WearSet > 0 ? this.wearOf(record.WearSet).updatePosEquip(record) : undefined;
    if (eq) this.pieces.set(eq.id, eq);
  }

  private wearOf(id: number): EquipWear {
    const wear = this.wears.get(id) ?? new EquipWear(id, Leader.inst.playerChar);
    this.wears.set(id, wear);
    return wear;
  }

  private putOn(wearId: number): void {
    this.curWearId = wearId;
    for (const key of POS_KEYS) this.showWorn(EquipPos[key]);
    this.checkAllEqCmpHint();
  }

  private showWorn(pos: EquipPos): void {
    const key = POS_KEYS.find(name => EquipPos[name] === pos);
    if (key) this[key] = this.curWear?.getEquipByPos(pos)?.id ?? 0;
  }

  // Red dots

  /** Compares every loose piece with what is worn; the better ones in the bag make the red dot. */
  checkAllEqCmpHint(): void {
    for (const eq of this.pieces.values()) eq.calcEqCmpHint();
    HintMgr.inst.setHint(HintType.HtEqUpHint, [...this.bag].filter(eq => eq.hasUpHint).length);
  }

  checkFullHint(): void {
    HintMgr.inst.setHint(HintType.HtEquipFull, this.isRoleBagFull() ? 1 : 0);
  }

  // Questions

  get curWear(): EquipWear | undefined {
    return this.wears.get(this.curWearId);
  }

  get pos2Equip(): HashDict<EquipPos, Equip> {
    return this.curWear?.pos2Equip ?? new HashDict();
  }

  /** The most places that the depot can get. */
  get pubEqCntLimit(): number {
    return Data.depot_level.get(Data.depot_level.keys.length)?.size ?? 0;
  }

  /** May be negative. */
  restBagSize(): number {
    return this.maxRoleEquipCnt - (this.bagFetched ? this.bag.size : this.curRoleEquipCnt);
  }

  /** Whether it would be full with so many more. */
  isRoleBagFull(extra = 0): boolean {
    return this.restBagSize() <= extra;
  }

  isPublicBagFull(): boolean {
    return this.depot.size >= this.maxPublicEquipCnt;
  }

  isInRoleBag(eq: Equip): boolean {
    return this.bag.has(eq);
  }

  /** A piece that was dismantled as it dropped has never had an id. */
  isGone({ id }: Equip): boolean {
    return id <= 0 || (this.removedIds.has(id) && !this.pieces.has(id));
  }

  getEquip(id: number): Equip | undefined {
    return this.pieces.get(id);
  }

  /** The whole bag, new and good pieces first; or what fits these positions, in the order of coming. */
  getRoleEquips(positions: readonly number[] | null = null, careerFit = false): Equip[] {
    const all = [...this.bag];
    const listed = positions?.length ? all.filter(eq => eq.isPosesFit(positions)) : all.sort(inBagOrder);
    return careerFit ? listed.filter(eq => eq.isCareerFit()) : listed;
  }

  getRoleEquipIds(positions: readonly number[] | null = null, careerFit = false): number[] {
    return this.getRoleEquips(positions, careerFit).map(eq => eq.id);
  }

  getPublicEquipIds(): number[] {
    return [...this.depot].sort((a, b) => firstPos(a) - firstPos(b)).map(eq => eq.id);
  }

  /** In any wear set. */
  findWearEquipById(id: number): Equip | undefined {
    return [...this.wears.values()].map(wear => wear.findEquipById(id)).find(Boolean);
  }

  getEquipSet(setId: number): EquipSet | undefined {
    return this.curWear?.getEquipSet(setId);
  }

  getAllSetSkIds(): number[] {
    return this.curWear?.getAllSetSkIds() ?? [];
  }

  /** How many pieces of exactly this rarity the hero wears. */
  getEquipRareAmount(rare: number): number {
    if (!rare || rare > HIGHEST_RARITY) Logger.error('[ERROR] 无效品质参数:', rare);
    return this.pos2Equip.values().filter(eq => eq.rare === rare).length;
  }

  isEqConfIdCollected(confId: number): boolean {
    return this.collection.has(confId);
  }

  getIllustratedEquipProgress(career: number): CollectionProgress {
    return this.collection.progress(career);
  }

  // Requests

  /** Asks until the list has come once. */
  async fetchRoleEquips(): Promise<void> {
    if (!this.bagFetched) await this.askForRoleEquips();
  }

  private async askForRoleEquips(): Promise<void> {
    const { reply } = await repeatableCall(MessageID.C2S_FETCH_ROLE_EQUIP);
    if (reply) this.initRoleEquip(reply);
  }

  /** Asks until the list has come once. */
  async fetchPublicEquips(): Promise<void> {
    if (!this.depotFetched) await this.askForPublicEquips();
  }

  private async askForPublicEquips(): Promise<void> {
    const { reply } = await repeatableCall(MessageID.C2S_FETCH_PUBLIC_EQUIP);
    if (reply) this.initPublicEquip(reply);
  }

  setEqNotNew(eq: Equip): void {
    if (!eq.isNew || this.isGone(eq)) return;
    rpcPush(MessageID.C2S_SET_EQUIP_NOT_NEW, { EqId: eq.id });
    eq.isNew = false;
  }

  /** Whether the piece is now as asked. */
  async lockEquip(eq: Equip, lock: boolean): Promise<boolean> {
    if (eq.isLock === lock) return true;
    const { errcode } = await rpcCall(MessageID.C2S_LOCK_EQUIP, {
      EqId: eq.id,
      WearPos: eq.wearPos,
      Lock: lock,
    });
    if (errcode !== 0) return false;
    eq.isLock = lock;
    eq.calcEqCmpHint();
    return true;
  }

  /** Dismantles those that are neither worn nor locked, and shows what remains of them. */
  async sellEquip(pieces: readonly Equip[], split = false): Promise<boolean> {
    const own = pieces.map(eq => this.pieces.get(eq.id) ?? eq);
    const ids = own.filter(eq => !eq.isWorn && !eq.isLock).map(eq => eq.id);
    const { reply } = await rpcCall(MessageID.C2S_SELL_EQUIP, { EqIds: ids, IsAutoSplit: split });
    if (!reply) return false;
    const before = this.bag.size;
    for (const id of ids) this.remove(id);
    this.onBagChanged(this.bag.size - before);
    this.checkFullHint();
    void RewardCenter.inst.showGetRewardWnd(reply);
    sdkStatisticBehavior('Disassemble', {
      dismantled_equipment: ids.length,
      level_id: Leader.inst.stage.curStageId,
    });
    return true;
  }

  /** Ends when the player has seen the runes. */
  async splitEquipToBook(eq: Equip): Promise<boolean> {
    const runes = await requestReply('splitEquipToBook', MessageID.C2S_SPLIT_EQUIP, { EqId: eq.id });
    if (!runes) return false;
    this.dirtySig++;
    await RewardCenter.inst.showGetRewardWnd(runes);
    return true;
  }

  /** The server's code, 0 for success; false for a piece that is not in the bag. */
  async depositEquip(eq: Equip): Promise<number | false> {
    if (eq.isWorn || eq.isPublic) return false;
    const { errcode } = await rpcCall(MessageID.C2S_PUT_EQ_TO_POOL, { EqId: eq.id });
    if (errcode !== 0) logFailure('depositEquip', errcode);
    return errcode;
  }

  async withdrawEquip(eq: Equip): Promise<boolean> {
    return eq.isPublic && request('withdrawEquip', MessageID.C2S_GET_EQ_FROM_POOL, { EqId: eq.id });
  }

  async upMaxPublicSize(): Promise<boolean> {
    if (this.maxPublicEquipCnt >= this.pubEqCntLimit) return false;
    const reply = await requestReply('upMaxPublicSize', MessageID.C2S_UP_EQ_POOL_SIZE);
    if (reply) this.maxPublicEquipCnt = reply.MaxEquipCnt;
    return reply !== null;
  }

  async extendRoleBagSize(): Promise<boolean> {
    const level = this.curRoleEqBagLv;
    const reply = await requestReply('extendRoleBagSize', MessageID.C2S_UP_EQ_BAG_SIZE);
    if (!reply) return false;
    this.curRoleEqBagLv = level + 1;
    this.maxRoleEquipCnt = reply.MaxEquipCnt;
    this.checkFullHint();
    return true;
  }

  async switchEquipWear(wearId: number): Promise<boolean> {
    if (!this.wears.has(wearId)) return false;
    if (!(await request('switchEquipWear', MessageID.C2S_SWITCH_EQUIP_WEAR, { WearId: wearId })))
      return false;
    this.putOn(wearId);
    Leader.inst.recalculate();
    return true;
  }

  /** Only for holders of the highest pass. */
  async setAutoSellRares(rares: readonly number[], split = false): Promise<boolean> {
    if (!BuffMgr.inst.isSVip()) return false;
    const { errcode } = await rpcCall(MessageID.C2S_SET_AUTO_TRANS, {
      Rares: [...rares],
      IsAutoSplit: split,
    });
    if (errcode !== 0) return false;
    this.autoSellEqRares = rares;
    this.isAutoSplit = split;
    return true;
  }

  // The camp's crafts

  readonly hardenEquip = crafting.hardenEquip;
  readonly upgradeEquip = crafting.upgradeEquip;
  readonly cleanUpgradeEquip = crafting.cleanUpgradeEquip;
  readonly magicEquip = crafting.magicEquip;
  readonly openRollOf = crafting.openRollOf;
  readonly saveMagicEquip = crafting.saveMagicEquip;
  readonly refineEquip = crafting.refineEquip;
  readonly saveRefineAffix = crafting.saveRefineAffix;
  readonly delRefineAffix = crafting.delRefineAffix;
}

function firstPos(eq: Equip): number {
  return eq.allPos[0] ?? EquipPos.None;
}

function inBagOrder(a: Equip, b: Equip): number {
  return (
    Number(b.isNew) - Number(a.isNew) ||
    b.rare - a.rare ||
    b.level - a.level ||
    firstPos(a) - firstPos(b) ||
    a.type - b.type
  );
}
