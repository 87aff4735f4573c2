/*
 * Shows one drop as an icon with a name and a rarity, at the place of its entity. `shows` tells
 * from the reward alone whether a drop is to be seen. When the view is bound, `draw` has `lookOf`
 * turn the reward into a `Look` and builds the content from it once; after that only the position
 * changes, through `follow`.
 */
import { fromBinary } from '@bufbuild/protobuf';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { Item } from '../../../equipment/bag/item';
import { Equip } from '../../../equipment/equip/equip';
import { observes } from '../../../framework/binding';
import { Gem } from '../../../gems_crafting/gem/gem';
import { EquipSchema } from '../../../messages/equip_pb';
import { GemSchema } from '../../../messages/gem_pb';
import type { RewardListItem } from '../../../messages/reward_pb';
import { RKey } from '../../../modes/reward/reward_kinds';
import { UI_equip_drop, UI_item_drop, UI_other_drop } from '../../../screen_bindings/common';
import type { DropUnit } from '../../drops/drop_unit';
import { Entity } from '../../world/entity';
import { UnitCom } from './unit_com';

/** These fly to the hero unseen. */
const FILTERED_RESOURCE_IDS = [ResType.T_EXP, ResType.T_LUCK, ResType.T_SP, ResType.T_TALENT].map(String);

/**
 * What the kinds of reward have in common for `draw`; `rare` is used as the page index of the
 * frame's `ctr_rare`.
 */
interface Look {
  readonly frame: { create(): UI_other_drop | UI_item_drop | UI_equip_drop };
  readonly url: string;
  readonly name: string;
  readonly rare: number;
}

/** The only drop that is no reward. */
const riftProgress: Look = { frame: UI_other_drop, url: 'icon/item/rs1003', name: '', rare: 0 };

/**
 * Missing `Data` becomes an empty array, which decodes to a message with default fields. Resources
 * show their amount as the name.
 */
function lookOf({ Type, Id, Amount, Data = new Uint8Array() }: RewardListItem): Look {
  if (Type === RKey.K_RESOURCE) {
    const [url, rare] = [ResourceMgr.resType2Icon(Number(Id)), ResourceMgr.resType2Rare(Number(Id))];
    return { frame: UI_other_drop, url, name: String(Amount), rare };
  }
  // An item is looked up by its id, a gem is decoded from `Data`.
  if (Type === RKey.K_ITEM || Type === RKey.K_GEM) {
    const { url, name, rare } = Type === RKey.K_ITEM ? new Item(Id) : Gem.from(fromBinary(GemSchema, Data));
    return { frame: UI_item_drop, url, name, rare };
  }
  // Whatever type is left is decoded as equipment, so a new kind of reward needs its own branch
  // before this.
  const { url, typeName, rare } = Equip.from(fromBinary(EquipSchema, Data));
  return { frame: UI_equip_drop, url, name: typeName, rare };
}

/** Loot on the ground, and on its way to the hero. */
export class DropCom extends UnitCom<DropUnit> {
  /**
   * Ids are compared as strings. A drop without a reward is shown.
   */
  static shows({ rwdItem }: DropUnit): boolean {
    return !(rwdItem?.Type === RKey.K_RESOURCE && FILTERED_RESOURCE_IDS.includes(rwdItem.Id));
  }

  protected draw(): void {
    const { rwdItem } = this.unit;
    const { frame, url, name, rare } = rwdItem ? lookOf(rwdItem) : riftProgress;
    const content = frame.create();
    content.m_icon.url = url;
    content.m_name.text = name;
    content.ctr_rare.selectedIndex = rare;
    // The pivot is also the anchor, so the middle of the content lies on the drop's position.
    content.setPivot(0.5, 0.5, true);
    this.addChild(content);
  }

  @observes(() => Entity, 'x', 'y')
  protected follow(): void {
    const { x, y } = this.unit.entity;
    this.setPosition(x, y);
  }
}
