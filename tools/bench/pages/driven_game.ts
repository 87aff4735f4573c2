// Runs in the page of the game: enters it as a guest, and then makes its frames by hand.
import type { LoginView } from '../../../src/core/login/login_view';
import { Scheduler } from '../../../src/engine/scheduler';
import { stage } from '../../../src/engine/stage';
import { setClock } from '../../../src/framework/clock';
import { type Screen, ScreenManager } from '../../../src/framework/screens';
import type { RoleListView } from '../../../src/hero/role/role_list_view';
import { touch } from '../../../src/kit/input/touch';
import type { KitObject } from '../../../src/kit/objects/object';
import { UI_character } from '../../../src/screen_bindings/character';
import { UI_main_panel } from '../../../src/screen_bindings/home';
import { UI_login } from '../../../src/screen_bindings/login';

const FRAME_MS = 1000 / 60;
let now = 0;

async function screenAt<T extends Screen & KitObject>(url: string): Promise<T> {
  for (;;) {
    await new Promise(resolve => setTimeout(resolve, 100));
    const screen = ScreenManager.inst.getView<T>(url);
    if (screen?.isShow() && screen.touchable && !ScreenManager.inst.isBusy(screen.name)) return screen;
  }
}

export async function enter(): Promise<void> {
  touch.tap((await screenAt<LoginView>(UI_login.URL)).m_btn_tour_login);
  touch.tap((await screenAt<RoleListView>(UI_character.URL)).m_btn_enter);
  await screenAt(UI_main_panel.URL);
  stage.app.ticker.stop();
  now = performance.now();
  setClock({ now: () => now, date: () => Date.now() });
}

export function step(): void {
  now += FRAME_MS;
  Scheduler.inst.step(FRAME_MS / 1000);
}

/** Lets game time pass, as fast as it can; one of every `drawEvery` frames is drawn. */
export async function play(seconds: number, drawEvery = 1): Promise<void> {
  for (let frame = 1; frame <= seconds * 60; frame++) {
    step();
    if (frame % drawEvery === 0) stage.app.render();
    await scheduler.yield();
  }
}
