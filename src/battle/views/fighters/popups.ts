// The numbers and words that float up from fighters.
import type { PointData } from 'pixi.js';
import { ObjectPool } from '../../../framework/pool';
import { tween } from '../../../framework/tweens';
import type { Component } from '../../../kit/objects/component';
import { UI_text_popup } from '../../../screen_bindings/common';
import type { Popup } from '../../fighters/popup_mgr';

/** More than these cannot be read anyway. */
const MOST_POPUPS = 150;
const DRIFT_MS = 400;
/** A text drifts up to `sideways` either way, and by `rise` and up to 40 more upwards. */
const looks = {
  plain: { prefix: '', fontSize: 18, sideways: 30, rise: 20, transition: 'tra_show' },
  critical: { prefix: '暴', fontSize: 28, sideways: 15, rise: 40, transition: 'tra_show_critical' },
} as const;

export const textPopupComPool = new ObjectPool(MOST_POPUPS, () => UI_text_popup.create());

export function popup(layer: Component, from: PointData, { text, color, critical }: Popup): void {
  const cell = text && layer.children.length < MOST_POPUPS && textPopupComPool.getObject();
  if (!cell) return;
  const look = critical ? looks.critical : looks.plain;
  cell.setPivot(0.5, 0.5, true);
  cell.setPosition(from.x, from.y);
  cell.m_text.text = look.prefix + text;
  cell.m_text.color = color.toNumber();
  cell.m_text.fontSize = look.fontSize;
  // Critical ones lie above the others.
  cell.node.zIndex = critical ? 1 : 0;
  layer.addChild(cell);
  const x = from.x + look.sideways * (2 * Math.random() - 1);
  const y = from.y - look.rise - 40 * Math.random();
  const drift = tween(cell, { x, y }, DRIFT_MS, 'backOut');
  cell[look.transition].play(1, () => {
    drift.stop();
    textPopupComPool.returnObject(cell);
  });
}

/** Gives back the cells that still float, before their layer goes. */
export function clearPopups(layer: Component): void {
  for (const cell of layer.children.slice()) {
    if (cell instanceof UI_text_popup) for (const transition of cell.transitions) transition.stop();
  }
}
