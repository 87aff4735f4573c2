import { Color, type Vec2 } from '../../framework/geometry';
import { ObservableModel, observable } from '../../framework/model';
import { type StEffectPos, StEffectTiming } from '../../hero/skill/consts';
import type { Status } from '../skills/statuses/status';
import { PopupMgr } from './popup_mgr';

/** An effect that the fighter's view is to play. */
export interface EffectRequest {
  readonly effName: string;
  readonly size?: { readonly width: number; readonly height: number } | null;
  /** It stays on the map instead of following the fighter. */
  readonly isGlobal?: boolean;
  readonly isBehind?: boolean;
  readonly position?: Vec2;
  readonly scaleMul?: number;
  readonly allowScaleDown?: boolean;
}

/** An effect of a status. */
export interface StatusEffect {
  readonly name: string;
  readonly pos: StEffectPos;
  /** -1: as long as the status lasts. */
  readonly repeat: number;
  readonly behind: boolean;
}

const OWN_COLOR = new Color(255, 255, 255);

/** What a fighter has for its view to show: texts, effects and a tint. Each has a signal that rises with a change. */
export abstract class ShownUnit extends ObservableModel {
  readonly popupMgr = new PopupMgr();
  @observable accessor effSig = 0;
  @observable accessor stEffSig = 0;
  @observable accessor colorModifySignal = 0;
  private effects: EffectRequest[] = [];
  private readonly statusEffects = new Map<string, readonly StatusEffect[]>();
  /** By the uuid of their status, the newest last. */
  private readonly tints = new Map<number, Color>();

  addEffect(request: EffectRequest): void {
    this.effects.push(request);
    this.effSig++;
  }

  drainEffects(): EffectRequest[] {
    const { effects } = this;
    this.effects = [];
    return effects;
  }

  /** By status id. */
  getAllStatusEffInfo(): ReadonlyMap<string, readonly StatusEffect[]> {
    return this.statusEffects;
  }

  /** Shows the effects of a status, if this is their moment. */
  tryPlayStatusEff({ id, def }: Status, timing: StEffectTiming): void {
    if (timing !== def.effectPlayTiming) return;
    const repeat = timing === StEffectTiming.DU ? -1 : 1;
    const effects = def.effects.map(([name, pos, layer]) => ({
      name,
      pos: Number.parseInt(pos, 10),
      repeat,
      behind: layer === '1' || layer === 'behind',
    }));
    this.statusEffects.set(id, effects);
    this.stEffSig++;
  }

  onStatusDel(id: string): void {
    if (this.statusEffects.delete(id)) this.stEffSig++;
  }

  getCurrentDisplayColor(): Color {
    return [...this.tints.values()].at(-1) ?? OWN_COLOR;
  }

  applyColorModify(statusUuid: number, color: Color): void {
    this.tints.delete(statusUuid);
    this.tints.set(statusUuid, color);
    this.colorModifySignal++;
  }

  removeColorModify(statusUuid: number): void {
    if (this.tints.delete(statusUuid)) this.colorModifySignal++;
  }

  protected clearAllColorModifiers(): void {
    this.tints.clear();
    this.colorModifySignal++;
  }
}
