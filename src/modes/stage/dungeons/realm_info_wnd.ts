/*
 * Shows one realm and lets the player try out keys for it. Opening fills the level, the bosses and
 * the guarantees from what `Leader` holds. Later taps on the key items, the slots and the auto
 * button change `KeySlots`, and `showKeys` then redraws the counts, the slot pictures and the
 * rewards from that one state. Placed keys live only in `KeySlots`; the player's resources are
 * read, not changed.
 */
import { tipsAmountNotEnough } from '../../../core/misc/shortage';
import { formatStr } from '../../../core/misc/values';
import type { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { Leader } from '../../../hero/role/leader';
import type { Loader } from '../../../kit/pictures/loader';
import { UI_boss_info_wnd } from '../../../screen_bindings/common';
import { need, needBagRoom } from '../../admission';
import { RewardCenter } from '../../reward/reward_center';
import { fillRewardList } from '../../reward/reward_lists';
import { fillFoeList } from '../screens/npc_info_com';
import { bindKeyCounters, keyKinds } from './key_counters';
import { KEY_SLOTS, KeySlots } from './key_slots';
import type { Realm } from './realm';
import type { RealmKeyItemCom } from './realm_key_item_com';

const guaranteeTexts = ['保底：{0}/{1}', '保底3星以上：{0}/{1}', '保底5星：{0}/{1}'];

/** One realm: its bosses, and the keys that the player places for better rewards. */
export class RealmInfoWnd extends UI_boss_info_wnd {
  private readonly keys = new KeySlots();
  private realmId = 0;

  private get keyItems(): RealmKeyItemCom[] {
    // Must keep the order of `keyKinds`, because items and kinds are matched by index.
    const { m_key1, m_key2, m_key3 } = this.m_key_com;
    return [m_key1, m_key2, m_key3];
  }

  private get slotPictures(): Loader[] {
    // The children k1 to k10 stand for slots 0 to 9. Callers use the index in this array as the
    // slot, so all ten must exist: a missing one is dropped and those after it would move up.
    return this.keys.slots.flatMap((_, index) => this.child<Loader>(`k${index + 1}`) ?? []);
  }

  override initUI(): void {
    super.initUI();
    bindKeyCounters(this);
    this.m_list_reward.virtual = true;
    for (const [index, item] of this.keyItems.entries())
      item.m_btn_add.on('click', () => this.addKey(keyKinds[index]));
    for (const [slot, picture] of this.slotPictures.entries())
      picture.on('click', () => this.removeKey(slot));
    this.m_btn_auto.on('click', this.fillSlots, this);
    this.m_btn_enter.on('click', this.mayEnter, this);
    this.closeOnTap(this.m_btn_cancel);
  }

  override async open(realmId: number): Promise<void> {
    await super.open(realmId);
    // Kept before `showKeys` runs, which builds the name of a reward table from it.
    this.realmId = realmId;
    const realm = Leader.inst.realm.getRealm(realmId);
    if (realm) this.showRealm(realm);
    this.showGuarantees();
    this.showKeys();
  }

  private showRealm(realm: Realm): void {
    this.m_level.text = formatStr('怪物等级：{0}', realm.level);
    this.m_more.text = formatStr('头目数量：{0}', realm.maxWave);
    this.m_map.icon = realm.map;
    fillFoeList(
      this.m_list_boss,
      realm.bosses.map(boss => ({
        ...boss,
        level: realm.level,
        strength: realm.strength(boss.waveEnchance),
      })),
    );
  }

  private showGuarantees(): void {
    const { m_hint1, m_hint2, m_hint3 } = this.m_key_com;
    for (const [index, hint] of [m_hint1, m_hint2, m_hint3].entries()) {
      const { count, max } = Leader.inst.realm.guarantees[index];
      hint.text = formatStr(guaranteeTexts[index], count, max);
    }
  }

  private addKey(kind: ResType): void {
    // The lack of keys is tested first so that it gets its own tip. If `add` still refuses, all
    // ten slots are taken, and the tap changes nothing.
    if (this.keys.left(kind) <= 0) tipsAmountNotEnough(kind);
    else if (this.keys.add(kind)) this.showKeys();
  }

  private removeKey(slot: number): void {
    this.keys.remove(slot);
    this.showKeys();
  }

  private fillSlots(): void {
    this.keys.fill();
    this.showKeys();
  }

  private showKeys(): void {
    const { keys } = this;
    for (const [index, item] of this.keyItems.entries())
      item.updateRes(keyKinds[index], keys.left(keyKinds[index]));
    for (const [slot, picture] of this.slotPictures.entries()) {
      const kind = keys.slots[slot];
      // An empty slot holds `T_NONE`, which has to count as false here and in the colour below.
      picture.url = kind ? ResourceMgr.resType2Icon(kind) : 'ui://common/icon_rs1013';
      picture.color = kind ? 0xffffff : 0x000000;
    }
    this.m_cnt.text = `已添加钥石：${keys.placed}/${KEY_SLOTS}`;
    // The tier changes with the placed keys, so the rewards are looked up again on each redraw. In
    // realm 4, no keys give key1 and bossb4, one key of the first kind gives key2, and one of the
    // third gives key3.
    const tables = [formatStr('key{0}', keys.tier), formatStr('bossb{0}', this.realmId)];
    fillRewardList(this.m_list_reward, RewardCenter.inst.rewardTbls2RewardItems(tables));
  }

  /** No kind of battle takes a realm, so the way in ends with its tests. */
  private mayEnter(): boolean {
    return needBagRoom() && need(this.keys.placed > 0, '请添加钥石。');
  }
}
