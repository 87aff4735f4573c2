import type { Color, Vec2 } from '../../framework/geometry';
import { ObservableModel, observable } from '../../framework/model';
import { Career } from '../../hero/role/career';
import { type StEffectPos, StEffectTiming } from '../../hero/skill/consts';
import { UnitDir, UnitSt } from '../consts';
import type { Status } from '../skills/statuses/status';
import { PopupMgr, WHITE } from './popup_mgr';

/** An effect that the fighter's view is to play. */
export interface EffectRequest {
  readonly effName: string;
  readonly size?: { readonly width: number; readonly height: number } | null;
  readonly isBehind?: boolean;
  /** With one it stays on the map, instead of following the fighter. */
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

/**
 * What a fighter has for its view to show: its state, texts, effects and a tint. All that is observable stands here
 * for speed too: the build defines the fields of a class with decorators one by one, and with as many as the fighter
 * has, the object would become a hash table.
 */
export abstract class ShownUnit extends ObservableModel {
  @observable accessor career = Career.NONE;
  /** Written through `setHp`. */
  @observable accessor hp = 0;
  /** The resource that skills cost. */
  @observable accessor sp = 0;
  /** Rises when a status with an icon comes or goes. */
  @observable accessor stSignal = 0;
  /** Each of these rises with a change of what it is named after. */
  @observable accessor deathStateSignal = 0;
  @observable accessor effSig = 0;
  @observable accessor stEffSig = 0;
  @observable accessor colorModifySignal = 0;

  // Read several times in every frame: plain numbers, with `actSt` and `dir` as their observable face.
  private action = UnitSt.ST_IDLE;
  private facing = UnitDir.D_LEFT;

  readonly popupMgr = new PopupMgr();
  private effects: EffectRequest[] = [];
  private readonly statusEffects = new Map<string, readonly StatusEffect[]>();
  /** By the uuid of their status, the newest last. */
  private readonly tints = new Map<number, Color>();

  get actSt(): UnitSt {
    return this.action;
  }

  set actSt(action: UnitSt) {
    const old = this.action;
    this.action = action;
    this.notifyProp('actSt', action, old);
  }

  get dir(): UnitDir {
    return this.facing;
  }

  set dir(facing: UnitDir) {
    const old = this.facing;
    this.facing = facing;
    this.notifyProp('dir', facing, old);
  }

  addEffect(request: EffectRequest): void {
    this.effects.push(request);
    this.effSig++;
  }

  drainEffects(): EffectRequest[] {
    const { effects } = this;
    if (effects.length > 0) this.effects = [];
    return effects;
  }

  /** What nobody has seen by now is over. */
  forgetUnseen(): void {
    this.effects = [];
    this.popupMgr.drain();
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
    return [...this.tints.values()].at(-1) ?? WHITE;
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
