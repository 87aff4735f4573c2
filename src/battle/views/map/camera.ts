import type { PointData } from 'pixi.js';
import { DESIGN_HEIGHT, DESIGN_WIDTH } from '../../../core/define';
import { GroupCamera } from '../../../engine/camera';
import { clamp, Vec2 } from '../../../framework/geometry';
import { TimerService } from '../../../framework/timers';
import type { KitObject } from '../../../kit/objects/object';

/** Distances in map units, times in milliseconds. */
const CameraFollowConfig = {
  BASE_UPDATE_INTERVAL: 16,
  /** The share of its way that the camera goes in one step. */
  SMOOTH_FACTOR_DEFAULT: 0.15,
  /** Nearer than this, the camera has arrived. */
  MIN_MOVE_DISTANCE: 0.8,
  /** Between these two it gets faster. */
  DISTANCE_THRESHOLD_SLOW: 15,
  DISTANCE_THRESHOLD_FAST: 80,
  /** From here on it jumps. */
  DISTANCE_THRESHOLD_INSTANT: 200,
  /** For one step. */
  MAX_CAMERA_SPEED: 12,
  /** How many steps of the hero it looks ahead. */
  VELOCITY_PREDICTION_FACTOR: 0.3,
} as const;

const config = CameraFollowConfig;

/** Where a camera stands after one step towards its target. */
export function stepTowards(from: Vec2, target: Vec2, smoothFactor: number): Vec2 {
  const { DISTANCE_THRESHOLD_SLOW: slow, DISTANCE_THRESHOLD_FAST: fast, MAX_CAMERA_SPEED: fastest } = config;
  const distance = from.distance(target);
  if (distance < config.MIN_MOVE_DISTANCE || distance >= config.DISTANCE_THRESHOLD_INSTANT) return target;
  const hurry = 1 - (1 - clamp((distance - slow) / (fast - slow), 0, 1)) ** 3;
  const limit = clamp((fastest * distance) / fast, 3, fastest);
  const length = Math.min(distance * smoothFactor * (1 + 1.5 * hurry), limit);
  const { x, y } = from.add(target.sub(from).scale(length / distance));
  return new Vec2(Math.round(10 * x) / 10, Math.round(10 * y) / 10);
}

/** One direction in which the camera may move. */
class Axis {
  /** How far the camera may go either way; 0 when the map is too small for it to move. */
  private readonly reach: number;
  private readonly rest: number;

  constructor(map: number, view: number, design: number) {
    const moves = map > design && map > view;
    this.reach = moves ? (map - view) / 2 : 0;
    this.rest = moves ? 0 : Math.round((map - view) / 2);
  }

  wrap(wanted: number): number {
    return this.rest + clamp(Math.round(wanted), -this.reach, this.reach);
  }
}

/**
 * Keeps the hero in the middle of the map view, as far as the map reaches. It is told places in the view's own units;
 * its own position counts upwards.
 */
export class BattleCamera {
  private readonly camera: GroupCamera;
  private across = new Axis(0, 0, 0);
  private up = new Axis(0, 0, 0);
  /** Where the hero is, and where he was at the last step. */
  private readonly hero = new Vec2();
  private heroBefore = new Vec2();
  private arrived = true;

  /** `onPlaced` hears of each position that the camera takes. */
  constructor(
    private readonly view: KitObject,
    private readonly onPlaced: (position: PointData) => void,
  ) {
    this.camera = new GroupCamera(view.node);
  }

  /** To be called when view or map have another size. Answers where in the view the map's corner has to lie. */
  fit(mapWidth: number, mapHeight: number): Vec2 {
    const { width, height } = this.view;
    this.across = new Axis(mapWidth, width, DESIGN_WIDTH);
    this.up = new Axis(mapHeight, height, DESIGN_HEIGHT);
    return new Vec2((width - mapWidth) / 2 + this.across.wrap(0), (height - mapHeight) / 2 - this.up.wrap(0));
  }

  /** Shows this place at once, and follows from there. */
  jumpTo(hero: PointData): void {
    this.heroBefore = this.hero.set(hero.x, hero.y).clone();
    this.arrived = true;
    this.place(this.positionFor(this.hero));
    this.start();
  }

  follow(hero: PointData): void {
    this.hero.set(hero.x, hero.y);
    this.arrived = false;
  }

  stop(): void {
    TimerService.inst.remove(this.step, this);
  }

  private start(): void {
    TimerService.inst.add(config.BASE_UPDATE_INTERVAL, -1, this.step, this);
  }

  private step(): void {
    if (this.arrived) return;
    const { hero, camera } = this;
    const velocity = hero.sub(this.heroBefore);
    this.heroBefore = hero.clone();
    const lead = velocity.length() > 0.5 ? config.VELOCITY_PREDICTION_FACTOR : 0;
    const target = this.positionFor(hero.add(velocity.scale(lead)));
    const next = stepTowards(new Vec2(camera.x, camera.y), target, config.SMOOTH_FACTOR_DEFAULT);
    this.arrived = next.distance(target) < config.MIN_MOVE_DISTANCE;
    this.place(next);
  }

  private positionFor({ x, y }: PointData): Vec2 {
    return new Vec2(this.across.wrap(x - this.view.width / 2), this.up.wrap(this.view.height / 2 - y));
  }

  private place(position: Vec2): void {
    this.camera.x = position.x;
    this.camera.y = position.y;
    this.onPlaced(position);
  }
}
