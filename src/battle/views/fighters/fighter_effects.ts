import { ModelBinding, observes } from '../../../framework/binding';
import type { Vec2 } from '../../../framework/geometry';
import { Logger } from '../../../framework/logger';
import { StEffectPos } from '../../../hero/skill/consts';
import type { Component } from '../../../kit/objects/component';
import type { Effect } from '../../../screens/effects/effect';
import { EffectMgr } from '../../../screens/effects/effect_mgr';
import { CombatUnit } from '../../fighters/combat_unit';
import { PopupMgr } from '../../fighters/popup_mgr';
import type { EffectRequest } from '../../fighters/shown_unit';
import type { MapCom } from '../map/map_com';
import { popup } from './popups';

/** The figure of a hero, monster or summon. Its points count from its upper left corner. */
export interface FighterView extends Component {
  readonly botPos: Vec2;
  readonly bodyPos: Vec2;
  readonly topPos: Vec2;
  readonly emitPos: Vec2;
  /** The part that lies behind the figure. */
  readonly backHolder: Component;
}

type EffectOptions = Omit<EffectRequest, 'effName'>;

/** Plays the effects and floating texts that a fighter and its statuses ask for, on and around its view. */
export class FighterEffects {
  /** What has been played for the statuses that the fighter still has. */
  private readonly ofStatuses = new Map<string, Effect | null>();

  constructor(
    private readonly unit: CombatUnit,
    private readonly view: FighterView,
    private readonly map: MapCom,
  ) {
    ModelBinding.bind(this, unit);
    ModelBinding.bind(this, unit.popupMgr);
  }

  /** What lies on the view goes with it; what lies on the map plays to its end. */
  end(): void {
    ModelBinding.unbindAll(this);
  }

  @observes(() => CombatUnit, 'effSig')
  protected playRequested(): void {
    for (const request of this.unit.drainEffects()) {
      if (this.map.isSeen) this.playEffect(request.effName, StEffectPos.BODY, 1, request);
    }
  }

  @observes(() => CombatUnit, 'stEffSig')
  protected followStatuses(): void {
    const current = new Set<string>();
    for (const [id, effects] of this.unit.getAllStatusEffInfo()) {
      for (const { name, pos, repeat, behind } of effects) {
        const key = `${id}_${name}_${pos}_${repeat}`;
        current.add(key);
        if (this.ofStatuses.has(key)) continue;
        const effect = this.playEffect(name, pos, repeat, { isBehind: behind });
        // What the hero shows once, he shows again at every change of his statuses.
        if (repeat < 0 || !this.unit.isLeader) this.ofStatuses.set(key, effect);
      }
    }
    for (const [key, effect] of this.ofStatuses) {
      if (current.has(key)) continue;
      this.ofStatuses.delete(key);
      effect?.stop();
    }
  }

  @observes(() => PopupMgr, 'sig')
  protected showPopups(): void {
    const { view, map } = this;
    const popups = this.unit.popupMgr.drain();
    if (!map.isSeen) return;
    const { x, y } = view.topPos;
    for (const text of popups) popup(map.popupRoot, { x: view.left + x, y: view.top + y }, text);
  }

  /** An effect that is played without end, -1 times, has to be stopped. */
  playEffect(name: string, pos: StEffectPos, times: number, options: EffectOptions): Effect | null {
    if (!name || !this.unit.liveEntity) return null;
    const [parent, point] = this.placeOf(pos, options);
    const effect = EffectMgr.inst.newEffect(name, null, parent, point, times);
    if (!effect.isAvailableUrl()) {
      Logger.warn('[playEffect] there is no effect', name);
      effect.stop();
      return null;
    }
    effect.applyConf();
    effect.preload();
    if (options.size && effect.width > 0) {
      const scale = this.scaleFor(options.size.width / effect.width, options);
      effect.setScale(scale, scale);
    }
    void effect.play(times >= 0);
    return effect;
  }

  private placeOf(pos: StEffectPos, { isBehind, position }: EffectOptions): [Component, Vec2 | null] {
    const { view, map } = this;
    if (position) return [isBehind ? map.behindEffRoot : map.effectRoot, position];
    if (isBehind) return [view.backHolder, null];
    if (pos === StEffectPos.TOP) return [view, view.topPos];
    return [view, pos === StEffectPos.BOT ? view.botPos : view.bodyPos];
  }

  /** Effects grow to the size that is asked for; only a monster's can be told to shrink. */
  private scaleFor(fitting: number, { scaleMul = 1, allowScaleDown }: EffectOptions): number {
    if (this.unit.isLeader) return Math.max(1, fitting);
    return Math.max(allowScaleDown ? 0 : 1, fitting * scaleMul);
  }
}
