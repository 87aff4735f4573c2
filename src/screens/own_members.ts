// For what a component has beyond the members of its binding class.
import type { Component } from '../kit/objects/component';
import type { TextField } from '../kit/text/text';

/**
 * Without a child of this name nothing happens; one that is there must be a text, as its kind is
 * not checked.
 */
export function setOwnText(component: Component, name: string, text: string): void {
  const field = component.child<TextField>(name);
  if (field) field.text = text;
}

/**
 * `page` is the index of the page, not its name.
 */
export function setOwnPage(component: Component, name: string, page: number): void {
  const controller = component.controller(name);
  if (controller) controller.selectedIndex = page;
}

export function setOwnVisible(component: Component, name: string, visible: boolean): void {
  const child = component.child(name);
  if (child) child.visible = visible;
}
