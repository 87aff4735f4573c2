import { Data } from '../../../core/config/data';
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../../framework/binding';
import { thousands } from '../../../framework/text';
import { TipToaster } from '../../../framework/tips';
import { needResource } from '../../../modes/admission';
import { UI_career_level_com } from '../../../screen_bindings/trainer';
import { onEveryPress } from '../../../screens/press';
import { getMainAttrName } from '../career';
import { Leader } from '../leader';
import { attrAtLevel } from '../stats';
import type { CareerItemCom } from './career_item_com';

/** The track of all career levels, the highest on top, with the button that buys the next one. */
export class CareerCom extends UI_career_level_com {
  init(): void {
    const list = this.m_list_forge;
    list.virtual = true;
    list.renderItem = (index, row: CareerItemCom) => row.bindLevel(Leader.inst.maxCLevel - index);
    onEveryPress(this.m_btn_forge, () => this.levelUp());
    ModelBinding.bind(this, Leader.inst);
  }

  @observes(() => Leader, 'clevel')
  protected showLevel(clevel: number, before?: number): void {
    const { career, maxCLevel, maxCExp } = Leader.inst;
    const atTop = clevel >= maxCLevel;
    this.m_clevel.title = String(clevel);
    this.m_main.text = formatStr('{0}：+{1}', getMainAttrName(career), attrAtLevel(clevel));
    this.m_vit.text = formatStr('{0}：+{1}', '体能', attrAtLevel(clevel));
    this.m_res.text = atTop ? '已满级' : thousands(maxCExp);
    this.m_res_icon.url = atTop ? '' : ResourceMgr.resType2Icon(ResType.T_GOLD);
    this.m_btn_forge.grayed = atTop;
    this.m_list_forge.itemCount = maxCLevel;
    // Every brief of the server assigns the level, also one that a battle in the background brings.
    if (clevel !== before) this.onFocus(clevel + 1, before !== undefined);
  }

  /** Scrolls the row of a level into the middle; a newer request takes over from one under way. */
  onFocus(level: number, animated: boolean): void {
    const { scroll, lineGap, children } = this.m_list_forge;
    const rowHeight = children[0]?.height ?? 0;
    const top = Math.max(0, Leader.inst.maxCLevel - level) * (rowHeight + lineGap);
    scroll?.setPosition(0, top - (scroll.viewHeight - rowHeight) / 2, animated);
  }

  private async levelUp(): Promise<boolean> {
    if (!mayLevelUp()) return false;
    this.onFocus(Leader.inst.clevel + 1, true);
    const done = await Leader.inst.cLevelUp();
    TipToaster.inst.tip(done ? '职业等级提升成功' : '职业等级提升失败');
    return done;
  }
}

/** Tells the player what stands in the way. */
function mayLevelUp(): boolean {
  const { clevel, maxCLevel, level } = Leader.inst;
  const step = Data.career_level.get(clevel);
  if (clevel >= maxCLevel) TipToaster.inst.tip('职业等级已达到最高等级');
  else if (!step) TipToaster.inst.tip('职业等级配置错误');
  else if (level < step.level) TipToaster.inst.tip(formatStr('角色等级到达{0}后解锁', step.level));
  else return needResource(ResType.T_GOLD, step.gold);
  return false;
}
