// What stands left and right of the screens on a display that is wider than they are: the corridor of the login.
import { Container, Graphics, Sprite, type Texture } from 'pixi.js';
import { getResAsync, retain } from '../core/res/res';
import { AssetType } from '../engine/loader';
import { stage, view } from '../engine/stage';
import { tween } from '../framework/tweens';
import { Root } from '../kit/objects/root';

const PICTURE = 'loading/background_wide';
const EDGE = 0x7d6844;

const hasRoom = () => view.visibleWidth > Root.inst.width + 1;

/** A phone never has room for the wings, and never loads their picture. */
export function watchForWings(): void {
  let asked = false;
  const check = () => {
    if (asked || !hasRoom()) return;
    asked = true;
    void showWings();
  };
  view.onResize(check);
  check();
}

async function showWings(): Promise<void> {
  const texture = await getResAsync<Texture>(PICTURE, AssetType.Texture);
  if (!texture) return;
  retain(PICTURE);
  const picture = new Sprite({ texture, anchor: 0.5 });
  const edges = new Graphics();
  const wings = stage.loading.addChild(new Container({ alpha: 0, children: [picture, edges] }));
  const arrange = () => {
    const { visibleWidth, visibleHeight } = view;
    const framed = Root.inst.width + 1.5;
    wings.visible = hasRoom();
    wings.position.set(visibleWidth / 2, visibleHeight / 2);
    picture.scale.set(Math.max(visibleWidth / texture.width, visibleHeight / texture.height));
    edges.clear().rect(-framed / 2, -visibleHeight / 2, framed, visibleHeight);
    edges.fill(0x14131a).stroke({ color: EDGE, width: 1.5 });
  };
  arrange();
  view.onResize(arrange);
  void tween(wings, { alpha: 1 }, 400);
}
