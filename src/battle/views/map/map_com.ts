import type { PointData } from 'pixi.js';
import { Event, GROUND_TILE } from '../../../core/define';
import { KeyCode } from '../../../engine/lifecycle';
import { view as screen } from '../../../engine/stage';
import { ModelBinding, observes } from '../../../framework/binding';
import { EventHub } from '../../../framework/events';
import { Rect, Vec2 } from '../../../framework/geometry';
import { TimerService } from '../../../framework/timers';
import { tween } from '../../../framework/tweens';
import type { Component } from '../../../kit/objects/component';
import { type Mover, movers } from '../../../kit/update';
import { UI_map_bg } from '../../../screen_bindings/home';
import type { Combat } from '../../combat';
import { Config } from '../../consts';
import { DropMgr } from '../../drops/drop_mgr';
import type { DropUnit } from '../../drops/drop_unit';
import type { CombatUnit } from '../../fighters/combat_unit';
import type { Monster } from '../../fighters/monster';
import { MySide } from '../../fighters/my_side';
import { OpSide } from '../../fighters/op_side';
import { SummonMgr } from '../../fighters/summon_mgr';
import { MapMgr } from '../../map/map_mgr';
import { LineMgr } from '../../skills/lines/line_mgr';
import type { LineUnit } from '../../skills/lines/line_unit';
import { FlyMgr } from '../../skills/projectiles/fly_mgr';
import type { FlyUnit } from '../../skills/projectiles/fly_unit';
import type { RangeIndicator } from '../../skills/telegraphs/range_indicator';
import { RangeIndicatorMgr } from '../../skills/telegraphs/range_indicator_mgr';
import { UIDataComponent, VelocityComponent } from '../../world/stores';
import type { Unit } from '../../world/unit_store';
import type { FighterView } from '../fighters/fighter_effects';
import { MonsterCom } from '../fighters/monster_com';
import { createCharCom, type PlayerCharCom } from '../fighters/player_char_com';
import { clearPopups } from '../fighters/popups';
import { shareWordRoom } from '../fighters/word_room';
import { DropCom } from '../objects/drop_com';
import { FlyCom } from '../objects/fly_com';
import { LineCom } from '../objects/line_com';
import { RangeIndicatorCom } from '../objects/range_indicator_com';
import type { UnitCom } from '../objects/unit_com';
import { BattleCamera } from './camera';
import { ViewTable } from './view_table';

/** The hero sees this much further up than the screen shows: heads stand above their monsters' places. */
const SIGHT_ABOVE = 40;

/** The page of a new battle comes within this time, and shows how everybody enters. */
const OPENING_S = 1;

/** Each change of the fighters' order makes the renderer list them all anew, and in a crowd every frame has one. */
const SORT_MS = 120;

const arrowKeys: Partial<Record<number, readonly [axis: 'dx' | 'dy', sign: number]>> = {
  [KeyCode.LEFT]: ['dx', -1],
  [KeyCode.RIGHT]: ['dx', 1],
  [KeyCode.UP]: ['dy', -1],
  [KeyCode.DOWN]: ['dy', 1],
};

/** The simulation takes from these where shots start, how far weapons reach and who stands in front. */
function writeMeasures(unit: CombatUnit, view: FighterView): void {
  const measures = unit.liveEntity?.getComData(UIDataComponent);
  if (!measures) return;
  const { width, height, topPos: top, bodyPos: body, botPos: foot, emitPos: emit } = view;
  Object.assign(measures, { width, height, top, body, foot, emit, kp: new Vec2(view.pivotX, view.pivotY) });
}

function unitTable<U extends Unit>(layer: () => Component, create: (unit: U) => UnitCom<U> | null) {
  const table: ViewTable<U, UnitCom<U>> = new ViewTable(layer, create, (view, unit) =>
    view.bind(unit, () => table.drop(unit.uuid)),
  );
  return table;
}

/**
 * Draws one battle: the ground, and a view for everything in it. A store's signal tells that something has come; that
 * it has gone, its view tells. The layers, from below: telegraphs, what lies behind the fighters, the fighters, what
 * flies in front of them, floating texts.
 */
export class MapCom extends UI_map_bg implements Mover {
  private combat: Combat | null = null;
  private heroView: PlayerCharCom | null = null;
  declare private camera: BattleCamera;

  /** Summons too. */
  private readonly monsters = new ViewTable<Monster, MonsterCom>(
    () => this.m_layer2,
    unit => (unit.isSummon || unit.entInView ? MonsterCom.create(String(unit.uuid)) : null),
    (view, unit) => {
      view.bind(unit, this);
      view.followDepth();
      writeMeasures(unit, view);
    },
  );
  private readonly projectiles = unitTable<FlyUnit>(
    () => this.effectRoot,
    () => new FlyCom(),
  );
  private readonly lines = unitTable<LineUnit>(
    () => this.effectRoot,
    () => new LineCom(),
  );
  private readonly drops = unitTable<DropUnit>(
    () => this.behindEffRoot,
    unit => (DropCom.shows(unit) ? new DropCom() : null),
  );
  private readonly telegraphs = new ViewTable<RangeIndicator, RangeIndicatorCom>(
    () => this.m_layer0,
    () => new RangeIndicatorCom(),
    (view, telegraph) => view.bind(telegraph),
  );

  override onConstruct(): void {
    super.onConstruct();
    this.camera = new BattleCamera(this, position => this.writeViewRect(position));
    // Shots and numbers come and go all the time; the list of the fighters stays as it is then.
    this.m_layer2.node.isRenderGroup = true;
    TimerService.inst.add(SORT_MS, -1, this.sortFighters, this);
    movers.clips.add(this);
    this.m_bg.spriteType = 'tiled';
    this.m_bg.tileWidth = GROUND_TILE;
    this.m_bg.node.once('onloaded', this.fadeGroundIn, this);
    this.on('resize', this.arrange, this);
    EventHub.inst.addEventListener(Event.KeyDownEv, this.steer, this);
  }

  get behindEffRoot(): Component {
    return this.m_layer1;
  }

  get effectRoot(): Component {
    return this.m_layer3;
  }

  get popupRoot(): Component {
    return this.m_layer4;
  }

  /** While the player looks at something else, what is over in a moment need not be made. */
  get isSeen(): boolean {
    let at: Component | null = this;
    while (at?.node.visible) at = at.parent;
    return at === null;
  }

  /** What is in the battle already is shown at once, but not what has happened to it behind another tab. */
  bind(combat: Combat | null): void {
    ModelBinding.unbindAll(this);
    this.camera.stop();
    this.combat = combat;
    if (!combat) return;
    const { mside, oside, world } = combat;
    if (combat.foughtFor > OPENING_S) {
      const fighters = [mside.playerChar, ...oside.monsters.values(), ...world.summonMgr.summons.values()];
      for (const fighter of fighters) fighter?.forgetUnseen();
    }
    const stores = [world.summonMgr, world.flyMgr, world.lineMgr, world.dropMgr, world.rangeIndicatorMgr];
    for (const model of [MapMgr.inst, mside, oside, ...stores]) ModelBinding.bind(this, model);
  }

  // The ground and the camera

  @observes(() => MapMgr, 'mapRes')
  protected showGround(url: string): void {
    this.m_bg.url = url;
    this.arrange();
  }

  /** Its picture comes a moment after the battle has begun. */
  private fadeGroundIn(): void {
    this.m_bg.alpha = 0;
    tween(this.m_bg, { alpha: 1 }, 200);
  }

  private arrange(): void {
    if (!this.combat) return;
    const [width, height] = MapMgr.inst.mapSize;
    const [outerWidth, outerHeight] = MapMgr.inst.outSize;
    const { x, y } = this.camera.fit(width, height);
    for (const part of this.children) part.setPosition(x, y);
    this.m_map.setSize(width, height);
    this.m_bg.setSize(outerWidth, outerHeight);
    this.m_bg.setPosition(x + (width - outerWidth) / 2, y + (height - outerHeight) / 2);
    if (this.heroView) this.camera.jumpTo(this.heroView.mapPos);
  }

  private writeViewRect(camera: PointData): void {
    const hero = this.combat?.mside.playerChar;
    const { x, y } = this.m_layer2;
    const height = screen.visibleHeight + SIGHT_ABOVE;
    if (hero)
      hero.viewRect = new Rect(camera.x - x, -camera.y - y - SIGHT_ABOVE, screen.visibleWidth, height);
  }

  // The fighters

  /** Each life of the hero has an entity and a view of its own. */
  @observes(() => MySide, 'pcUuid')
  protected showHero(): void {
    this.heroView?.dispose();
    this.heroView = null;
    const hero = this.combat?.mside.playerChar;
    if (!hero?.liveEntity) return;
    const view = this.m_layer2.addChild(createCharCom(hero));
    this.heroView = view;
    view.bind(hero, this);
    writeMeasures(hero, view);
    // A portal carries him faster than the camera could follow.
    view.onPosChanged = position =>
      hero.teleportLock ? this.camera.jumpTo(position) : this.camera.follow(position);
    this.camera.jumpTo(view.mapPos);
  }

  /** The map is grey for as long as he has to wait for his next life. */
  onPlayerCharDie(): void {
    this.grayed = true;
    TimerService.inst.add(Config.inst.reviveMs, 1, this.endGray, this);
  }

  private endGray(): void {
    this.grayed = false;
  }

  /** A whole wave comes in one frame. */
  @observes(() => OpSide, 'sig')
  protected showMonstersSoon(): void {
    TimerService.inst.add(1, 1, this.showMonsters, this);
  }

  private showMonsters(): void {
    this.monsters.fill(this.combat?.oside.monsters.values() ?? []);
  }

  @observes(() => SummonMgr, 'sig')
  protected showSummons(): void {
    this.monsters.fill(this.combat?.world.summonMgr.summons.values() ?? []);
  }

  /** One frame, when the simulation has made its step. */
  move(seconds: number): void {
    for (const view of this.monsters.values()) view.move(seconds);
  }

  private sortFighters(): void {
    this.heroView?.followDepth();
    for (const view of this.monsters.values()) view.followDepth();
    shareWordRoom(this.monsters.values(), this.heroView);
  }

  onMonsterDie(unit: Monster): void {
    this.monsters.drop(unit.uuid);
  }

  private steer(code: number): void {
    const hero = this.combat?.mside.playerChar;
    const velocity = hero?.liveEntity?.getComData(VelocityComponent);
    const key = arrowKeys[code];
    if (hero && velocity && key) velocity[key[0]] = key[1] * hero.getMov();
  }

  // What they leave on the map

  @observes(() => FlyMgr, 'sig')
  protected showProjectiles(): void {
    this.projectiles.fill(this.combat?.world.flyMgr.units.values() ?? []);
  }

  @observes(() => LineMgr, 'sig')
  protected showLines(): void {
    this.lines.fill(this.combat?.world.lineMgr.units.values() ?? []);
  }

  @observes(() => DropMgr, 'sig')
  protected showDrops(): void {
    this.drops.fill(this.combat?.world.dropMgr.units.values() ?? []);
  }

  @observes(() => RangeIndicatorMgr, 'sig')
  protected showTelegraphs(): void {
    const telegraphs = this.combat?.world.rangeIndicatorMgr.indicators;
    if (!telegraphs) return;
    this.telegraphs.fill(telegraphs.values());
    this.telegraphs.keep(telegraphs);
  }

  /** The views go with their layers. */
  override dispose(): void {
    if (this.disposed) return;
    this.bind(null);
    movers.clips.delete(this);
    clearPopups(this.popupRoot);
    TimerService.inst.removeOwner(this);
    EventHub.inst.removeOwner(this);
    super.dispose();
  }
}
