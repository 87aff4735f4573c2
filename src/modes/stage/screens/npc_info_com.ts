import type { EnhanceArg } from '../../../battle/combat_arg';
import { Monster } from '../../../battle/fighters/monster';
import { Data } from '../../../core/config/data';
import { PkgName } from '../../../core/define';
import { formatStr } from '../../../core/misc/values';
import { ObjectPool } from '../../../framework/pool';
import { ScreenManager } from '../../../framework/screens';
import { getCateName, getElementalName } from '../../../hero/role/kinds';
import { Leader } from '../../../hero/role/leader';
import type { List } from '../../../kit/lists/list';
import { build } from '../../../kit/packages/binding';
import { UI_npc_com } from '../../../screen_bindings/common';
import { DescTipsWnd } from '../../../screens/common/desc_tips_wnd';

/** A monster as the player will meet it. */
export interface Foe {
  readonly id: number;
  readonly level: number;
  readonly strength: Pick<EnhanceArg, 'rwd' | 'mhp' | 'bdm' | 'amr'>;
  /** Scales the strength: bosses that come together share it. */
  readonly power?: number;
  readonly affixIds?: readonly number[];
  /** With those that the battle will draw. */
  readonly affixCnt?: number;
}

/** The power of each of so many bosses. */
export function sharedPower(bossCount: number): number {
  return 1 / Math.sqrt(bossCount);
}

/** The strength that a row of `difficulty_config` gives monsters; an empty cell raises nothing. */
export function strengthAt(difficulty: number): Foe['strength'] {
  const row = Data.difficulty_config.get(difficulty);
  return { rwd: 1, mhp: row?.npc_mhp || 1, bdm: row?.npc_bdm || 1, amr: row?.npc_amr || 1 };
}

/** For monsters that have the hero's level, which has no end as theirs has. */
export function heroFoeLevel(): number {
  return Math.min(Leader.inst.level, Data.npc_level.keys.length);
}

/** Shows a monster before the battle; a tap tells its numbers. */
export class NpcInfoCom extends UI_npc_com {
  static override create(): NpcInfoCom {
    return build(NpcInfoCom.URL, NpcInfoCom);
  }

  private monster: Monster | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', this.explain, this);
  }

  showFoe({ id, level, strength, power = 1, affixIds = [], affixCnt = 0 }: Foe): void {
    const monster = new Monster();
    monster.enhance.clone(strength);
    this.visible = monster.initWithConfId(id, level, power);
    if (!this.visible) return;
    monster.initNpcAffix(affixIds);
    this.monster = monster;
    this.m_icon.url = `ui://${PkgName.npc}/${monster.idleRes}`;
    this.m_name.text = monster.name;
    const drawn = affixCnt - affixIds.length;
    const affixes = [monster.affixsName, drawn > 0 ? formatStr('{0}个随机词条', drawn) : ''];
    this.m_affix.text = affixes.filter(Boolean).join('/');
  }

  private explain(): void {
    if (this.monster) void ScreenManager.inst.openPopup(DescTipsWnd, clickInfo(this.monster), this);
  }

  resetOnReturnToPool(): boolean {
    this.monster = null;
    this.m_icon.url = '';
    return true;
  }
}

function clickInfo(monster: Monster): string {
  const whole = (key: string) => Math.trunc(monster.getPropVal(key));
  const lines = [
    `种族：${getCateName(monster.cate)}`,
    `元素：${getElementalName(monster.elemental)}`,
    `生命：${whole('THP')}`,
    `伤害：${whole('BDM')}`,
    `护甲：${whole('AMR')}`,
    `抗性：${whole('EDR')}`,
    `攻击距离：${monster.getPropVal('AKR')}`,
    `移动速度：${monster.getPropVal('MOV')}`,
    `每秒攻击次数：${monster.getAps().toFixed(2)}`,
  ];
  const { skillsDesc } = monster;
  return lines.join('\n') + (skillsDesc && `\n#cffff00${skillsDesc}#n`);
}

export const npcInfoComPool = new ObjectPool(10, () => NpcInfoCom.create());

/** The cells go back to their pool when the list goes. */
export function fillFoeList(list: List, foes: readonly Foe[]): void {
  list.pool = npcInfoComPool;
  list.renderItem = (index, cell: NpcInfoCom) => cell.showFoe(foes[index]);
  list.itemCount = foes.length;
}
