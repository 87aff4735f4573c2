import { clamp } from '../../framework/geometry';
import { tweenValue } from '../../framework/tweens';
import type { List } from '../../kit/lists/list';
import type { KitObject } from '../../kit/objects/object';
import { Root } from '../../kit/objects/root';
import type { Window } from '../../kit/objects/window';
import type { Transition } from '../../kit/transitions/transition';
import { SH_HIGHLIGHT } from '../../screens/shader/consts';
import { addShader, delShader } from '../../screens/shader/shader';
import { APP_ORIENTATION, Orientation } from '../define';

/** Plays a transition, and ends with it, or as soon as it has got to the label. Stopping it ends the wait too. */
export async function playTrans(
  transition: Transition,
  hookLabel = '',
  times = 1,
  done?: () => void,
): Promise<void> {
  await new Promise<void>(resolve => {
    if (hookLabel) transition.hook(hookLabel, resolve);
    transition.play(times, () => resolve());
  });
  done?.();
}

/**
 * Lets the object flash up to white. At the height of the flash `keepGoing` may change what it shows; when that answers
 * false, the flash ends there.
 */
export async function playCardHighLightAni(
  object: KitObject,
  keepGoing?: () => boolean,
  duration = 1000,
  peak = 6,
  done?: () => void,
  removeShader = true,
): Promise<void> {
  const shader = await addShader(object, SH_HIGHLIGHT);
  const setRate = (rate: number) => shader?.setProperty('rate', rate);
  await tweenValue(1, peak, (duration * 2) / 3, 'quartIn', setRate).done;
  if (object.disposed) return;
  if (keepGoing && !keepGoing()) {
    setRate(1);
    return;
  }
  await tweenValue(peak, 1, duration / 3, 'quartOut', setRate).done;
  if (object.disposed) return;
  if (removeShader) delShader(object, SH_HIGHLIGHT);
  done?.();
}

export function stopTrans(transition: Transition): void {
  if (transition.playing) transition.stop();
}

/** The object's top left corner on the root. */
function getRootLocalPos(object: KitObject): { x: number; y: number } {
  return object.toRoot(0, 0);
}

export function isDeviceHorizontal(): boolean {
  return APP_ORIENTATION === Orientation.LANDSCAPE;
}

/** Puts a popup right below the object, or above it where the screen ends; without an object in the middle. */
export function makePopupAlignToObj(popup: Window, target?: KitObject | null): void {
  if (!target) {
    popup.center();
    return;
  }
  const root = Root.inst;
  const corner = getRootLocalPos(target);
  const half = popup.width / 2;
  const x = isDeviceHorizontal() ? clamp(corner.x, half, root.width - half) : root.width / 2;
  const below = corner.y + target.height;
  const fits = below + popup.height <= root.height;
  popup.setPivot(0.5, fits ? 0 : 1, true);
  popup.setPosition(x, Math.max(0, fits ? below : corner.y));
}

/** Makes a list as long as what it holds. */
export function resizeListToContent(list: List | null | undefined): void {
  list?.updateBounds();
  list?.resizeToFit();
}
