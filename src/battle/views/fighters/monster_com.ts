import type { PointData } from 'pixi.js';
import { Data } from '../../../core/config/data';
import { ModelBinding, observes } from '../../../framework/binding';
import { Vec2 } from '../../../framework/geometry';
import type { Label } from '../../../kit/controls/label';
import type { KitObject } from '../../../kit/objects/object';
import { build } from '../../../kit/packages/binding';
import { UI_npc } from '../../../screen_bindings/common';
import { DeathState, UnitDir, UnitSt } from '../../consts';
import { Monster } from '../../fighters/monster';
import { Entity } from '../../world/entity';
import type { MapCom } from '../map/map_com';
import { FighterEffects, type FighterView } from './fighter_effects';
import { MonsterFigure, npcUrl } from './monster_figure';
import { StatusIcons } from './status_icons';

const STATUS_ICON_SIZE = 20;
/** How far above the head the bar of life begins. */
const BAR_RISE = 10;
/** Words whose middle is nearer than this to the hero's would lie on him. */
const HERO_ROOM = { x: 60, y: 55 };

/** The scales that monsters had before a view wrote its own into them. */
const ownScales = new WeakMap<Monster, number>();

function displayScaleOf(unit: Monster): number {
  const own = ownScales.get(unit) ?? (unit.scale || 1);
  ownScales.set(unit, own);
  return own * (Data.npc_rare.get(unit.rare)?.scale || 1);
}

/** The last percent is told to a tenth. */
function describeLife(ratio: number): string {
  const percent = 100 * ratio;
  return `${percent >= 1 ? Math.floor(percent + 1e-9) : percent.toFixed(1)}%`;
}

/** A monster or summon on the map: its figure, with name, life and statuses. It is bound once. */
export class MonsterCom extends UI_npc implements FighterView {
  static override create(name = ''): MonsterCom {
    const view = build(MonsterCom.URL, MonsterCom);
    view.name = name;
    return view;
  }

  declare private unit: Monster;
  declare private map: MapCom;
  declare private figure: MonsterFigure;
  declare private icons: StatusIcons;
  private effects: FighterEffects | null = null;
  private displayScale = 1;
  /** How far the body lies below the view's middle; the body is where the entity is. */
  private bodyOffset = 0;

  bind(unit: Monster, map: MapCom): void {
    this.unit = unit;
    this.map = map;
    this.displayScale = unit.scale = displayScaleOf(unit);
    this.icons = new StatusIcons(this.m_list_buff, STATUS_ICON_SIZE);
    this.addFigure();
    this.m_title.text = unit.name;
    this.m_prop.text = unit.affixsName;
    this.ctr_rare.selectedIndex = Math.max(0, unit.rare - 1);
    this.m_hp.wrapPercentCb = describeLife;
    this.m_hp.y = this.topPos.y - BAR_RISE;
    this.lighten();
    ModelBinding.bind(this, unit.entity);
    ModelBinding.bind(this, unit);
    if (!this.disposed) this.effects = new FighterEffects(unit, this, this.figure.m_eff_back_holder, map);
  }

  private addFigure(): void {
    const figure = this.addChildAt(MonsterFigure.of(this.unit), 0);
    this.figure = figure;
    this.setPivot(0.5, 0.5, true);
    this.setSize(figure.width * this.displayScale, figure.height * this.displayScale);
    figure.name = 'char';
    figure.setPivot(0.5, 0, true);
    figure.setPosition(this.width / 2, 0);
    this.bodyOffset = this.bodyPos.y - this.height / 2;
  }

  /**
   * Every node costs time in each frame in which its monster moves, also one that shows nothing, and so does every
   * relation. Those of parts that are needed later are put back then.
   */
  private lighten(): void {
    const { figure } = this;
    const points = [
      figure.m_eff_holder,
      figure.m_eff_top_holder,
      figure.m_eff_body_holder,
      figure.m_eff_bot_holder,
      figure.m_emit_pos,
    ];
    const unused = [
      this.m_eff_holder,
      this.m_act,
      this.m_popup_pos,
      this.m_list_buff,
      this.child('_remains'),
    ];
    for (const part of [...points, ...unused]) part?.node.removeFromParent();
    if (!this.m_prop.text) this.m_prop.node.removeFromParent();
    for (const child of this.children) child.relations.clear();
  }

  followDepth(): void {
    this.node.zIndex = this.unit.liveEntity?.siblingIndex || this.node.zIndex;
  }

  /** In a crowd the names would bury the hero, so those that reach him are not drawn. */
  keepWordsOff(hero: PointData | null): void {
    for (const words of [this.m_title, this.m_prop]) {
      const y = this.top + words.y + words.height / 2;
      words.hidden =
        hero !== null && Math.abs(this.x - hero.x) < HERO_ROOM.x && Math.abs(y - hero.y) < HERO_ROOM.y;
    }
  }

  get botPos(): Vec2 {
    return this.pointOf(this.figure.m_eff_bot_holder);
  }

  get bodyPos(): Vec2 {
    return this.pointOf(this.figure.m_eff_body_holder);
  }

  get topPos(): Vec2 {
    return this.pointOf(this.figure.m_eff_top_holder);
  }

  get emitPos(): Vec2 {
    return this.pointOf(this.figure.m_emit_pos);
  }

  private pointOf({ x, y }: KitObject): Vec2 {
    const { figure, displayScale } = this;
    return new Vec2((figure.scaleX < 0 ? figure.width - x : x) * displayScale, y * displayScale);
  }

  @observes(() => Entity, 'x')
  protected followX(x: number): void {
    this.x = x;
  }

  @observes(() => Entity, 'y')
  protected followY(y: number): void {
    this.y = y - this.bodyOffset;
  }

  @observes(() => Entity, 'expired')
  protected leave(expired: boolean): void {
    if (expired) this.map.onMonsterDie(this.unit);
  }

  /** Figures are drawn facing left. */
  @observes(() => Monster, 'dir')
  protected face(dir: UnitDir): void {
    const scale = this.displayScale;
    this.figure.setScale(dir === UnitDir.D_RIGHT ? -scale : scale, scale);
  }

  @observes(() => Monster, 'actSt')
  protected act(state: UnitSt): void {
    if (this.unit.deathState !== DeathState.ALIVE) return;
    if (state === UnitSt.ST_ATK) this.figure.onAtk();
    else if (state === UnitSt.ST_WALK) this.figure.onWalkTo();
    else this.figure.onIdle();
  }

  @observes(() => Monster, 'stSignal')
  protected showStatuses(): void {
    const list = this.m_list_buff;
    this.icons.show(this.unit.sts);
    list.x = (this.width - list.children.length * STATUS_ICON_SIZE) / 2;
    if (list.children.length > 0 && !list.node.parent) this.node.addChild(list.node);
  }

  @observes(() => Monster, 'colorModifySignal')
  protected showColor(): void {
    this.figure.tint(this.unit.getCurrentDisplayColor());
  }

  @observes(() => Monster, 'hp')
  protected showLife(hp: number): void {
    const bar = this.m_hp;
    bar.max = this.unit.getPropVal('THP');
    bar.value = hp;
    bar.visible = hp !== bar.max && this.unit.deathState === DeathState.ALIVE;
  }

  @observes(() => Monster, 'entInView')
  protected showInView(): void {
    this.visible = this.unit.entInView && this.unit.deathState !== DeathState.DEAD;
  }

  @observes(() => Monster, 'deathStateSignal')
  protected showDeath(): void {
    const state = this.unit.deathState;
    if (state === DeathState.DYING) this.fall();
    this.figure.visible = this.m_title.visible = state < DeathState.DEATH_EFFECT;
    this.showInView();
  }

  /** The figure goes at once; what the transition lets fall is a picture of it. */
  private fall(): void {
    const { figure } = this;
    figure.freeze();
    this.m_hp.visible = this.m_list_buff.visible = false;
    const remains = this.child<Label>('_remains');
    if (remains) {
      this.node.addChild(remains.node);
      remains.icon = npcUrl(this.unit.idleRes);
      remains.setScale(figure.scaleX, figure.scaleY);
      const { x, y } = this.pointOf(figure.m_eff_holder);
      remains.setPosition(x, y);
    }
    this.tra_die.play();
  }

  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    this.effects?.end();
    super.cleanUp();
  }
}
