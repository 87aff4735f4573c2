/*
 * Draws the hero for one life and keeps the drawing in step with his model. `createCharCom` builds
 * the component and `bind` ties it to the hero and his entity; from then on observers do the work.
 * Changes of the entity move the view and tell the camera, changes of the hero pick a pose, turn
 * it and fill the bars. Walking depends on both movement and facing, so `follow` and `face` both
 * end in `turnWalk`.
 */
import { PkgName } from '../../../core/define';
import { ModelBinding, observes } from '../../../framework/binding';
import { Vec2 } from '../../../framework/geometry';
import type { Component } from '../../../kit/objects/component';
import { build } from '../../../kit/packages/binding';
import { UI_2 } from '../../../screen_bindings/char';
import { DeathState, UnitDir, UnitSt } from '../../consts';
import { PlayerChar } from '../../hero/player_char';
import { Entity } from '../../world/entity';
import type { MapCom } from '../map/map_com';
import { EqApparentHandler } from '../weapons/eq_apparent_handler';
import { FighterEffects, type FighterView } from './fighter_effects';

export function createCharCom(hero: PlayerChar): PlayerCharCom {
  return build(`ui://${PkgName.char}/${hero.career}`, PlayerCharCom);
}

/** The hero on the map, for one of his lives: a pose for each action, with his weapons, life and resource. */
export class PlayerCharCom extends UI_2 implements FighterView {
  /** Hears of each step, with `mapPos`. */
  onPosChanged: ((position: Vec2) => void) | null = null;

  /**
   * Set by `bind`, and undefined before it in spite of the type, so nothing may be observed
   * earlier.
   */
  declare private hero: PlayerChar;
  declare private map: MapCom;
  private effects: FighterEffects | null = null;
  private weapons: readonly EqApparentHandler[] = [];
  /** Of the poses, as the package has it: they face right. */
  private poseScale = 1;
  /**
   * How the walk was last played. `turnWalk` compares with it, so that a mere step does not start
   * the clip anew.
   */
  private walksBackwards = false;

  /**
   * The order matters: observers read `hero` and `map`, and `face` multiplies `poseScale` into the
   * poses, so all three are set before the models are bound.
   */
  bind(hero: PlayerChar, map: MapCom): void {
    this.hero = hero;
    this.map = map;
    this.poseScale = this.m_atk.scaleX;
    this.setPivot(0.5, 0.5, true);
    // The blows of a whole crowd flash on him, each of which would have all fighters listed anew.
    this.node.isRenderGroup = true;
    this.weapons = [
      new EqApparentHandler(this.m_atk, this.m_orb),
      new EqApparentHandler(this.m_idle),
      new EqApparentHandler(this.m_walk),
    ];
    for (const hands of this.weapons) hands.bind(true);
    ModelBinding.bind(this, hero);
    // Position and expiry belong to the entity, not to the hero, so it needs a binding of its own.
    ModelBinding.bind(this, hero.entity);
    this.effects = new FighterEffects(hero, this, map);
  }

  followDepth(): void {
    // Without a live entity, or with an index of 0, the last depth stays.
    this.node.zIndex = this.hero.liveEntity?.siblingIndex || this.node.zIndex;
  }

  get botPos(): Vec2 {
    return new Vec2(this.m_eff_bot_holder.x, this.m_eff_bot_holder.y);
  }

  get bodyPos(): Vec2 {
    return new Vec2(this.m_eff_body_holder.x, this.m_eff_body_holder.y);
  }

  get topPos(): Vec2 {
    return new Vec2(this.m_eff_top_holder.x, this.m_eff_top_holder.y);
  }

  get emitPos(): Vec2 {
    return new Vec2(this.m_emit_pos.x, this.m_emit_pos.y);
  }

  get backHolder(): Component {
    return this.m_eff_back_holder;
  }

  /** Its middle, in the map view. */
  get mapPos(): Vec2 {
    // The parent is a layer that the map shifts. With the layer at -40, `left` 100 and `width` 60,
    // the middle lies at -40 + 100 + 30 = 90.
    const { x = 0, y = 0 } = this.parent ?? {};
    return new Vec2(x + this.left + this.width / 2, y + this.top + this.height / 2);
  }

  /**
   * The view moves before the listener is told, since `mapPos` is worked out from the new
   * position. Without a live entity it stays where it was.
   */
  @observes(() => Entity, 'x', 'y')
  protected follow(): void {
    const entity = this.hero.liveEntity;
    if (!entity) return;
    this.setPosition(entity.x, entity.y);
    this.onPosChanged?.(this.mapPos);
    this.turnWalk();
  }

  @observes(() => Entity, 'expired')
  protected leave(expired: boolean): void {
    if (expired) this.map.onPlayerCharDie();
  }

  /** The body stays where the entity is, whichever way it faces. */
  @observes(() => PlayerChar, 'dir')
  protected face(dir: UnitDir): void {
    for (const pose of [this.m_atk, this.m_idle, this.m_walk]) pose.scaleX = dir * this.poseScale;
    // With the body holder at 30 of a width of 100, the pivot is 0.3 when he faces left and 0.7
    // otherwise.
    const body = this.m_eff_body_holder.x / this.width;
    this.setPivot(dir === UnitDir.D_LEFT ? body : 1 - body, this.pivotY, true);
    this.turnWalk();
  }

  /**
   * A walk without any speed shows as idle. Unless he is alive, no action changes the pose, so the
   * one frozen by `showDeath` stays.
   */
  @observes(() => PlayerChar, 'actSt')
  protected act(state: UnitSt): void {
    const { hero } = this;
    if (hero.deathState !== DeathState.ALIVE) return;
    if (state === UnitSt.ST_ATK) this.onAtk();
    else if (state === UnitSt.ST_WALK && hero.getMov() > 0) this.onWalkTo();
    else this.onIdle();
  }

  private onIdle(): void {
    this.ctr_action.selectedPage = 'idle';
    this.m_idle.tra_ani.timeScale = this.hero.movScale;
  }

  private onWalkTo(): void {
    this.ctr_action.selectedPage = 'walk';
    this.m_walk.tra_ani.timeScale = this.hero.movScale;
    this.playWalk();
  }

  /** An attack that follows another changes no page, so the page cannot be left to play it. */
  private onAtk(): void {
    this.ctr_action.selectedPage = 'attack';
    this.m_atk.tra_ani.timeScale = this.hero.apsScale;
    this.m_atk.tra_ani.play();
  }

  private turnWalk(): void {
    // Moving against the way he faces gives a negative product: `dx` -2 with a direction of 1 is
    // backwards. Standing still counts as forwards.
    const backwards = (this.hero.entity?.dx ?? 0) * this.hero.dir < 0;
    if (backwards === this.walksBackwards) return;
    this.walksBackwards = backwards;
    if (this.ctr_action.selectedPage === 'walk') this.playWalk();
  }

  private playWalk(): void {
    if (this.walksBackwards) this.m_walk.tra_ani.playReverse(-1);
    else this.m_walk.tra_ani.play(-1);
  }

  @observes(() => PlayerChar, 'hp')
  protected showLife(hp: number): void {
    this.m_hp.max = this.hero.getPropVal('THP');
    this.m_hp.value = hp;
  }

  @observes(() => PlayerChar, 'sp')
  protected showResource(sp: number): void {
    this.m_sp.max = this.hero.maxSp;
    this.m_sp.value = sp;
  }

  /**
   * Calls `onIdle` directly, because `act` refuses a hero who is not alive. The idle clip is then
   * stopped, so that he lies still under the transition.
   */
  @observes(() => PlayerChar, 'deathStateSignal')
  protected showDeath(): void {
    if (this.hero.deathState !== DeathState.DYING) return;
    this.onIdle();
    this.m_idle.tra_ani.stop();
    this.transition('_die')?.play();
  }

  /**
   * Observers go first, so that no change of the model reaches a view being taken apart. The base
   * class comes last, as effects and weapons still hold its children.
   */
  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    this.effects?.end();
    for (const hands of this.weapons) hands.bind(false);
    super.cleanUp();
  }
}
