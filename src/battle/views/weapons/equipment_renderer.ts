// Which picture each hand of a hero's figure shows, and when it glows.

import { getComponent } from '../../../engine/component';
import type { Equip } from '../../../equipment/equip/equip';
import { Logger } from '../../../framework/logger';
import { tween } from '../../../framework/tweens';
import type { Career } from '../../../hero/role/career';
import type { KitObject } from '../../../kit/objects/object';
import type { Loader } from '../../../kit/pictures/loader';
import type { UI_2_atk } from '../../../screen_bindings/char';
import { SH_OUTLINE_GLOW } from '../../../screens/shader/consts';
import { addShader } from '../../../screens/shader/shader';
import { ShaderFactory } from '../../../screens/shader/shader_factory';
import type { ShaderUpdateComponent } from '../../../screens/shader/shader_update_component';

/** What every pose of a hero has to hold things with. */
export type Hands = Pick<
  UI_2_atk,
  'm_mainhand' | 'm_offhand' | 'm_shield' | 'm_bow' | 'm_arrow' | 'm_bow1' | 'm_bow2'
>;

const CROSSBOW = 105;
const BOW = 107;

/** Red, green, blue and alpha by rarity. */
const glowColors: Partial<Record<number, readonly number[]>> = {
  2: [0, 0.4, 1, 1],
  3: [1, 0, 1, 1],
  4: [1, 1, 0, 1],
  5: [1, 0.6, 0, 1],
  6: [1, 1, 1, 1],
};
const noGlow = [1, 1, 1, 0];
const PULSE_MS = 3000;

/** Stands for the newest call that was made for a part; only that one may pulse it. */
const newestCalls = new WeakMap<KitObject, object>();

export function generateEtypeUrl(type: number, career: Career, withDefault = false): string {
  if (type) return `ui://char/etype_${type}`;
  return withDefault ? `ui://char/def_${career}` : '';
}

function pictureIn(slot: Loader): Loader | null {
  return slot.component?.child<Loader>('etype') ?? null;
}

/** Puts the holder for a kind of weapon into a slot, and the weapon's picture into the holder. */
export function updateSlot(slot: Loader, url: string, picture = ''): void {
  slot.url = url;
  const inner = pictureIn(slot);
  if (inner) inner.url = picture;
}

/** A hunter always shows a bow: the one that he wears, or one that goes with his other weapon. */
export function handleHunterMainhand(hands: Hands, piece: Equip | null, picture: string): void {
  const type = piece?.type ?? 0;
  const url = type ? `ui://char/etype_${type}` : '';
  const shoots = type === BOW || type === CROSSBOW;
  if (shoots) updateSlot(hands.m_bow, url, picture);
  else updateSlot(hands.m_bow, 'ui://char/def_2', getBowInnerUrl(piece));
  updateSlot(hands.m_mainhand, shoots ? '' : url, picture);
  hands.m_arrow.alpha = type === CROSSBOW ? 0 : 1;
  for (const string of [hands.m_bow1, hands.m_bow2]) string.visible = type !== CROSSBOW;
  applyWeaponHighlight(hands.m_mainhand, shoots ? null : piece);
  applyWeaponHighlight(hands.m_bow, piece);
}

function getBowInnerUrl(piece: Equip | null): string {
  return piece ? `icon/equip/${10700 + (piece.confId % 10)}` : 'icon/equip/etype_107';
}

export function handleOffhand(hands: Hands, piece: Equip | null, career: Career, picture: string): void {
  const { m_offhand, m_shield } = hands;
  const [used, empty] = piece?.isShield ? [m_shield, m_offhand] : [m_offhand, m_shield];
  updateSlot(used, generateEtypeUrl(piece?.type ?? 0, career), picture);
  updateSlot(empty, '');
  applyWeaponHighlight(used, piece);
}

/** Only fully upgraded pieces glow. */
export function applyWeaponHighlight(slot: Loader, piece: Equip | null): void {
  const part = pictureIn(slot);
  const glows = piece !== null && piece.upgradeCnt >= piece.maxUpgradeCnt;
  if (part) void setHighlightLoop(part, glows, piece?.rare);
}

/** A part that has the glow already only changes its colour, and stops pulsing. */
async function setHighlightLoop(part: Loader, on: boolean, rare = 0): Promise<void> {
  const call = {};
  newestCalls.set(part, call);
  const color = (on && glowColors[rare]) || noGlow;
  const present = getComponent(part.node, ShaderFactory.inst.getShaderUpdaterType(SH_OUTLINE_GLOW));
  present?.setProperty('u_color', color);
  if (present || !on) return;
  const isNewest = () => newestCalls.get(part) === call && !part.disposed;
  const glow = await addGlow(part);
  // The weapon may have been changed while the shader was on its way.
  if (!isNewest()) return;
  if (!glow) {
    Logger.warn('setHighlightLoop addShader failed', color);
    return;
  }
  glow.setProperty('u_color', color);
  await pulse(glow, isNewest);
}

function addGlow(part: Loader): Promise<ShaderUpdateComponent | null> {
  const properties = [
    { name: 'u_strength', value: 1 },
    { name: 'u_px', value: [1 / 256, 1 / 256] },
    { name: 'u_radius', value: 2 },
    { name: 'u_flow', value: [0.2, 2, 0.35, 0] },
  ];
  return addShader(part, SH_OUTLINE_GLOW, properties, [{ name: 'USE_TEXTURE', value: 1 }]);
}

async function pulse(glow: ShaderUpdateComponent, goesOn: () => boolean): Promise<void> {
  const light = {
    strength: 0.8,
    /** Ends its tweens. */
    get disposed() {
      return !goesOn();
    },
  };
  const show = () => glow.setProperty('u_strength', light.strength);
  while (goesOn()) {
    await tween(light, { strength: 1 }, PULSE_MS, 'sineIn', show).done;
    await tween(light, { strength: 0.8 }, PULSE_MS, 'sineOut', show).done;
  }
}
