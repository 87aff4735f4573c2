import type { PointData } from 'pixi.js';
import { Data } from '../../../core/config/data';
import { Flat } from '../../../engine/flat';
import { ModelBinding, observes } from '../../../framework/binding';
import { Vec2 } from '../../../framework/geometry';
import type { Label } from '../../../kit/controls/label';
import type { Component } from '../../../kit/objects/component';
import type { KitObject } from '../../../kit/objects/object';
import { build } from '../../../kit/packages/binding';
import type { TextField } from '../../../kit/text/text';
import { UI_npc } from '../../../screen_bindings/common';
import { setOwnPage } from '../../../screens/own_members';
import { DeathState, SideType, UnitDir, UnitSt } from '../../consts';
import { Monster } from '../../fighters/monster';
import { Entity } from '../../world/entity';
import type { MapCom } from '../map/map_com';
import { FighterEffects, type FighterView } from './fighter_effects';
import { type FigureShape, MonsterFigure, npcUrl, shapeOf } from './monster_figure';
import { StatusIcons } from './status_icons';
import type { Named, Room } from './word_room';

const STATUS_ICON_SIZE = 20;
/** How far above the head the bar of life begins. */
const BAR_RISE = 10;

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

/** What the letters of two centred lines cover, one above the other; a Chinese character is a square. */
function roomOf(upper: TextField, lower: TextField): Room {
  const width = Math.max(upper.text.length * upper.fontSize, lower.text.length * lower.fontSize);
  const top = upper.y + (upper.height - upper.fontSize) / 2;
  const bottom = lower.y + (lower.height + lower.fontSize) / 2;
  return {
    x: lower.x + lower.width / 2,
    y: (top + bottom) / 2,
    reachX: width / 2,
    reachY: (bottom - top) / 2,
  };
}

/**
 * A monster or summon on the map: its figure, with name, life and statuses. It is bound once.
 *
 * A crowd of them moves in every frame, and then each node costs time, also one that shows nothing. So only the figure
 * and one flat plate are on the stage for good; the other parts come when they have something to show.
 */
export class MonsterCom extends UI_npc implements FighterView, Named {
  static override create(name = ''): MonsterCom {
    const view = build(MonsterCom.URL, MonsterCom);
    view.name = name;
    return view;
  }

  declare figure: MonsterFigure;
  declare private unit: Monster;
  declare private place: PointData;
  declare private map: MapCom;
  declare private shape: FigureShape;
  declare private icons: StatusIcons;
  /** In the view's own units. */
  declare private ownWordRoom: Room;
  /** Life, affixes and name. */
  private readonly plate = new Flat();
  private effects: FighterEffects | null = null;
  private displayScale = 1;
  /** How far the body lies below the view's middle; the body is where the entity is. */
  private bodyOffset = 0;

  bind(unit: Monster, map: MapCom): void {
    this.unit = unit;
    this.place = unit.entity?.position ?? this;
    this.map = map;
    this.shape = shapeOf(unit);
    this.figure = new MonsterFigure(unit);
    this.displayScale = unit.scale = displayScaleOf(unit);
    this.icons = new StatusIcons(this.m_list_buff, STATUS_ICON_SIZE);
    this.m_title.text = unit.name;
    this.m_prop.text = unit.affixsName;
    this.ctr_rare.selectedIndex = Math.max(0, unit.rare - 1);
    this.m_hp.wrapPercentCb = describeLife;
    setOwnPage(this.m_hp, '_friend', unit.sideType === SideType.MY_SIDE ? 1 : 0);
    this.arrange();
    this.move(0);
    ModelBinding.bind(this, unit.entity);
    ModelBinding.bind(this, unit);
    if (!this.disposed) this.effects = new FighterEffects(unit, this, map);
  }

  private arrange(): void {
    this.setPivot(0.5, 0.5, true);
    this.setSize(this.shape.width * this.displayScale, this.shape.height * this.displayScale);
    this.bodyOffset = this.bodyPos.y - this.height / 2;
    this.m_hp.y = this.topPos.y - BAR_RISE;
    this.ownWordRoom = roomOf(this.unit.affixsName ? this.m_prop : this.m_title, this.m_title);
    // Relations would be asked at every step.
    for (const child of this.children) child.relations.clear();
    this.node.removeChildren();
    this.node.addChild(this.figure.sprite, this.plate);
    this.plate.content.addChild(this.m_hp.node, this.m_prop.node, this.m_title.node);
  }

  /** One frame: it goes to where the simulation has put it. */
  move(seconds: number): void {
    this.setPosition(this.place.x, this.place.y - this.bodyOffset);
    this.figure.move(seconds);
  }

  followDepth(): void {
    this.node.zIndex = this.unit.liveEntity?.siblingIndex || this.node.zIndex;
  }

  get rank(): number {
    return this.unit.rare;
  }

  get wordRoom(): Room {
    const { x, y, reachX, reachY } = this.ownWordRoom;
    return { x: this.left + x, y: this.top + y, reachX, reachY };
  }

  get showsWords(): boolean {
    return !this.m_title.hidden;
  }
  set showsWords(shows: boolean) {
    if (shows === this.showsWords) return;
    this.m_title.hidden = this.m_prop.hidden = !shows;
    this.plate.refresh();
  }

  get botPos(): Vec2 {
    return this.pointOf(this.shape.bot);
  }

  get bodyPos(): Vec2 {
    return this.pointOf(this.shape.body);
  }

  get topPos(): Vec2 {
    return this.pointOf(this.shape.top);
  }

  get emitPos(): Vec2 {
    return this.pointOf(this.shape.emit);
  }

  /** Comes on the stage when it is first asked for. */
  get backHolder(): Component {
    this.node.addChildAt(this.m_eff_holder.node, 0);
    return this.m_eff_holder;
  }

  private pointOf({ x, y }: PointData): Vec2 {
    const { shape, displayScale } = this;
    return new Vec2((this.figure.sprite.scale.x < 0 ? shape.width - x : x) * displayScale, y * displayScale);
  }

  @observes(() => Entity, 'expired')
  protected leave(expired: boolean): void {
    if (expired) this.map.onMonsterDie(this.unit);
  }

  /** Figures are drawn facing left. */
  @observes(() => Monster, 'dir')
  protected face(dir: UnitDir): void {
    const { sprite } = this.figure;
    const scale = this.displayScale;
    sprite.scale.set(dir === UnitDir.D_RIGHT ? -scale : scale, scale);
    sprite.position = this.pointOf(this.shape.clip);
    this.putLikeFigure(this.m_eff_holder, this.shape.back);
  }

  private putLikeFigure(part: KitObject, point: PointData): void {
    const { scale } = this.figure.sprite;
    const { x, y } = this.pointOf(point);
    part.setScale(scale.x, scale.y);
    part.setPosition(x, y);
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
    if (list.children.length === 0) list.node.removeFromParent();
    else if (!list.node.parent) this.node.addChild(list.node);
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
    this.plate.refresh();
  }

  @observes(() => Monster, 'entInView')
  protected showInView(): void {
    this.visible = this.unit.entInView && this.unit.deathState !== DeathState.DEAD;
  }

  @observes(() => Monster, 'deathStateSignal')
  protected showDeath(): void {
    const state = this.unit.deathState;
    if (state === DeathState.DYING) this.fall();
    this.figure.sprite.visible = this.m_eff_holder.visible = state < DeathState.DEATH_EFFECT;
    this.m_title.visible = state < DeathState.DEATH_EFFECT;
    this.plate.refresh();
    this.showInView();
  }

  /** The figure goes at once; what the transition lets fall is a picture of it. */
  private fall(): void {
    this.figure.freeze();
    // They fade, which a flat plate would not show.
    this.node.addChild(this.m_prop.node);
    this.m_hp.visible = this.m_list_buff.visible = false;
    const remains = this.child<Label>('_remains');
    if (remains) {
      this.node.addChild(remains.node);
      remains.icon = npcUrl(this.unit.idleRes);
      this.putLikeFigure(remains, this.shape.clip);
    }
    this.tra_die.play();
  }

  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    this.effects?.end();
    this.figure?.freeze();
    super.cleanUp();
  }
}
