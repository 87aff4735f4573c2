/*
 * Builds the picture of the launch, paints its background in later and takes it all down again.
 * `createDisplay` returns at once with the sprite still transparent; the texture, the fade and the
 * drifting clouds follow as their files arrive. Since the sprite can be destroyed during such a
 * wait, each wait is followed by a check. The choice of upright or wide picture is shared state of
 * the module, needed both to load the background and to release it.
 */
import { Container, Sprite, Text, type Texture } from 'pixi.js';
import { addComponent } from '../engine/component';
import { AssetType, ResourceLoader } from '../engine/loader';
import { type Effect, setMaterial } from '../engine/material';
import { view } from '../engine/stage';
import { Logger } from '../framework/logger';
import { tween } from '../framework/tweens';
import { FlowmapNode } from './flowmap_node';
import { ProgressBar } from './progress_bar';
import { SizeAdapter } from './size_adapter';
import { TimeUpdate } from './time_update';

const title = '碧落回廊';

/** What the player sees from the first moment to the end of the launch. */
export interface LoadingDisplay {
  /**
   * `destroyDisplay` calls `destroy` on every value in this object, so each field must be a
   * display object.
   */
  bgSprite: Sprite;
  logoName: Container;
  progressBar: ProgressBar;
  progressText: Text;
}

function createTitle(): Text {
  return new Text({
    text: title,
    anchor: 0.5,
    style: {
      fontFamily: ['title', 'early', 'serif'],
      fontSize: 78,
      fill: 0xe8c988,
      letterSpacing: 6,
      padding: 12,
      dropShadow: { color: 0x0b0a10, alpha: 0.8, blur: 10, distance: 0 },
    },
  });
}

/** The title and its reflection. */
function createLogo(): Container {
  const logo = new Container({ label: 'logo_name' });
  const mirror = createTitle();
  // The negative scale flips the text about its own middle because of the 0.5 anchor, so this
  // offset alone decides how far below the title it lies.
  mirror.position.y = 74;
  mirror.scale.y = -1;
  mirror.alpha = 0.1;
  logo.addChild(mirror, createTitle());
  return logo;
}

function createProgressText(): Text {
  return new Text({
    label: 'updateText',
    anchor: 0.5,
    style: {
      // The last two serve words that come from elsewhere.
      fontFamily: ['early', 'font', 'sans-serif'],
      fontSize: 16,
      fill: 0xe0e0dc,
      align: 'center',
      wordWrap: true,
      breakWords: true,
      wordWrapWidth: 440,
    },
  });
}

/** A screen that lies on its side when the game opens gets a picture of its own. */
let cut: '' | '_wide' = '';
/**
 * Worked out at each call, so `cut` must not change between loading the background and releasing
 * it.
 */
const backgroundPath = () => `loading/background${cut}`;

/** Lets the clouds of the background drift. */
async function letFlow(sprite: Sprite): Promise<void> {
  const [effect, flowMap] = await Promise.all([
    ResourceLoader.inst.load<Effect>('shaders/FlowMap/FlowMap', AssetType.Effect),
    ResourceLoader.inst.load<Texture>(`loading/flow${cut}`, AssetType.Texture),
  ]);
  if (sprite.destroyed) return;
  // The material must be set before `FlowmapNode` is added, as that component fetches it from the
  // sprite when enabled.
  setMaterial(sprite, effect.createMaterial());
  addComponent(sprite, FlowmapNode, { flowMap, flowSpeed: 0.4 });
  addComponent(sprite, TimeUpdate);
}

async function paintBackground(sprite: Sprite): Promise<void> {
  const texture = await ResourceLoader.inst.load<Texture>(backgroundPath(), AssetType.Texture);
  if (sprite.destroyed) return;
  sprite.texture = texture;
  addComponent(sprite, SizeAdapter, { adjScale: true });
  // Not awaited, so the flow files load while the picture fades in.
  void tween(sprite, { alpha: 1 }, 400);
  await letFlow(sprite);
}

/** Fills the canvas; the background's picture follows by itself. */
export function createDisplay(canvas: Container): LoadingDisplay {
  const display: LoadingDisplay = {
    bgSprite: new Sprite({ label: 'bg', anchor: 0.5, alpha: 0 }),
    logoName: createLogo(),
    progressBar: new ProgressBar(),
    progressText: createProgressText(),
  };
  const { bgSprite, logoName, progressBar, progressText } = display;
  const layout = new Container({ label: 'loadingLayout' });
  layout.addChild(logoName, progressBar, progressText);
  // The background goes in first and so is drawn beneath the layout.
  canvas.addChild(bgSprite, layout);

  // Reads the view anew at each call. With a visible height of 1000 the title stands at 230, the
  // bar at 868 and the text at 896.
  const arrange = () => {
    const { visibleWidth, visibleHeight } = view;
    const middle = visibleWidth / 2;
    bgSprite.position.set(middle, visibleHeight / 2);
    logoName.position.set(middle, visibleHeight * 0.23);
    progressBar.position.set(middle, visibleHeight - 132);
    progressText.position.set(middle, visibleHeight - 104);
  };
  arrange();
  view.onResize(arrange, bgSprite);
  // Must come before `paintBackground`, which reads the path as soon as it is called. Chosen once:
  // a later resize moves the parts but keeps the picture, and a square view gets the upright one.
  cut = view.visibleWidth > view.visibleHeight ? '_wide' : '';
  // Also catches a failure of the flow files; the still picture is in place by then and stays.
  paintBackground(bgSprite).catch(error => Logger.error('The loading background is missing', error));
  return display;
}

export function destroyDisplay(display: LoadingDisplay): void {
  for (const part of Object.values(display)) part.destroy({ children: true });
  // Destroying the sprite leaves its texture alone, so the texture is given back through the
  // loader, if it has been loaded.
  const background = ResourceLoader.inst.getLoaded<Texture>(backgroundPath(), AssetType.Texture);
  if (background) ResourceLoader.inst.release(background);
}
