/*
 * Draws small scenes in a real browser and compares single pixels, or feeds pointers and frames by
 * hand and compares what was called. The tests share one stage: it is set up once with its ticker
 * stopped and a test clock, so time passes only where a test advances it. The main layer is
 * emptied after each test, but the loading layer and the viewport are not, so a test that puts a
 * panel or button there removes it, and one that needs a certain size sets it or relies on 480 by
 * 800.
 */
import { autoDetectRenderer, Container, Graphics, type RenderTexture, Sprite, Texture } from 'pixi.js';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setClock } from '../framework/clock';
import { Color } from '../framework/geometry';
import { testClock } from '../framework/testing';
import { AlertPanelComponent, createAlertPanel } from './alert_panel';
import { GroupCamera } from './camera';
import { addComponent, getComponent, NodeComponent } from './component';
import { Flat } from './flat';
import { Effect, setMaterial, type Value } from './material';
import { Scheduler } from './scheduler';
import { onTap, type PointerTarget, pointers, setPointerTarget, stage, view } from './stage';
import { MotionStreak } from './streak';

const red = '255,0,0,255';
const blue = '0,0,255,255';
const white = '255,255,255,255';
const nothing = '0,0,0,0';

beforeAll(async () => {
  setClock(testClock);
  await page.viewport(480, 800);
  await stage.init();
  // The app would otherwise render by itself between two steps of a test.
  stage.app.ticker.stop();
});

afterEach(() => {
  for (const child of stage.main.removeChildren()) child.destroy({ children: true });
});

function rect(x: number, y: number, width: number, height: number, color: string): Graphics {
  return new Graphics().rect(x, y, width, height).fill(color);
}

type Picture = (x: number, y: number) => string;

/** Reads a snapshot's colours at places in design units. */
function read(texture: RenderTexture): Picture {
  const { resolution } = texture.source;
  const { pixels, width } = stage.app.renderer.extract.pixels({ target: texture, resolution });
  // The pixels have been copied out by now, so the returned function works on without the texture.
  texture.destroy(true);
  return (x, y) => {
    // Rows follow each other with four bytes a pixel. At resolution 2 and 960 pixels a row, the
    // place (15, 8) is pixel 16 * 960 + 30 = 15390, whose bytes begin at 61560.
    const at = (Math.floor(y * resolution) * width + Math.floor(x * resolution)) * 4;
    return pixels.slice(at, at + 4).join();
  };
}

function picture(): Picture {
  return read(stage.snapshot(stage.main, view.visibleWidth, view.visibleHeight));
}

function channels(color: string): number[] {
  return color.split(',').map(Number);
}

async function resize(width: number, height: number): Promise<void> {
  await page.viewport(width, height);
  // The view learns of the new size some time after the viewport has changed, and counts in device
  // pixels.
  await expect.poll(() => view.canvasWidth).toBe(width * devicePixelRatio);
}

// The design size of 480 by 800 fits in whole, and the longer side shows more. 540 by 960 gives
// the factor 540 / 480 = 1.125 and a height of 960 / 1.125 = 853.33; 768 by 1024 gives 1024 / 800
// = 1.28 and a width of 600.
test.each([
  { shape: 'tall', width: 540, height: 960, visible: [480, 853.33] },
  { shape: 'wide', width: 768, height: 1024, visible: [600, 800] },
])('a snapshot on a $shape screen is the whole screen, upright', async ({ width, height, visible }) => {
  await resize(width, height);
  expect([view.visibleWidth, view.visibleHeight]).toEqual(visible.map(size => expect.closeTo(size, 1)));

  const { visibleWidth, visibleHeight } = view;
  // Marks in two opposite corners tell a mirrored or cut picture from the right one.
  stage.main.addChild(rect(0, 0, 10, 10, 'red'), rect(visibleWidth - 10, visibleHeight - 10, 10, 10, 'blue'));
  const snapshot = stage.snapshot(stage.main, visibleWidth, visibleHeight);
  expect([snapshot.source.pixelWidth, snapshot.source.pixelHeight]).toEqual([
    view.canvasWidth,
    view.canvasHeight,
  ]);
  const at = read(snapshot);
  expect(at(2, 2)).toBe(red);
  expect(at(visibleWidth - 2, visibleHeight - 2)).toBe(blue);
  expect(at(visibleWidth - 2, 2)).toBe(nothing);
  // Later tests name places that hold for this size only.
  await resize(480, 800);
});

test('a flat node moves and fades with its parent, and shows changes within once it is told', () => {
  const square = (x: number, tint: string) =>
    new Sprite({ texture: Texture.WHITE, x, width: 5, height: 5, tint });
  const parent = stage.main.addChild(new Container());
  const flat = parent.addChild(new Flat());
  const inner = flat.content.addChild(new Container({ x: 10, scale: 2 }));
  const first = inner.addChild(square(0, 'red'));
  // The squares are doubled by the inner scale and shifted by its 10 units and the parent's 100.
  // So a square at 0 covers 110 to 120, one at 5 covers 120 to 130 and one at 10 covers 130 to
  // 140, with a sample in the middle of each.
  const row = () => {
    const at = picture();
    return [115, 125, 135].map(x => at(x, 8));
  };
  expect(picture()(15, 8)).toBe(red);
  parent.x = 100;
  expect(row()).toEqual([red, nothing, nothing]);

  first.x = 5;
  // The change within is not seen before the refresh, whereas the parent's move above needed none.
  expect(row()).toEqual([red, nothing, nothing]);
  flat.refresh();
  expect(row()).toEqual([nothing, red, nothing]);
  inner.addChild(square(10, 'blue'));
  flat.refresh();
  expect(row()).toEqual([nothing, red, blue]);
  first.visible = false;
  flat.refresh();
  parent.alpha = 0.2;
  // Colours come out multiplied by their alpha: 255 * 0.2 = 51 in both blue and alpha.
  expect(row()).toEqual([nothing, nothing, '0,0,51,51']);
});

test('without WebGL a flat node is drawn too, and a streak is left out', async () => {
  const renderer = await autoDetectRenderer({ preference: 'canvas' });
  const flat = new Flat();
  flat.content.addChild(new Sprite({ texture: Texture.WHITE, width: 5, height: 5, tint: 'red' }));
  const scene = new Container({ children: [flat] });
  new MotionStreak(flat, 0.2, 10, new Color(0, 0, 255)).texture = Texture.WHITE;
  renderer.render(scene);
  expect(renderer.extract.pixels(scene).pixels.slice(0, 4).join()).toBe(red);
});

/**
 * Draws a red square from 100 to 200, with a black one from 140 to 160 in its middle, through the
 * named shader. Properties that are not given keep the effect's own defaults.
 */
async function shape(name: string, values: Record<string, Value>): Promise<Picture> {
  const file = await (await fetch(`/res/shaders/${name}/${name}.json`)).json();
  const material = new Effect(name, file).createMaterial();
  for (const [property, value] of Object.entries(values)) material.setProperty(property, value);
  const node = new Container();
  // Room around the shape, so that what a shader draws there is seen.
  node.addChild(rect(100, 100, 100, 100, 'red'), rect(140, 140, 20, 20, 'black'));
  stage.main.addChild(node);
  setMaterial(node, material);
  return picture();
}

const glow = { u_strength: 1, u_px: [1 / 256, 1 / 256], u_radius: 2, u_flow: [0.2, 2, 0.35, 0] };

test.each([
  ['HighLight', {}],
  ['NormalBlur', {}],
  ['GaussBlur', {}],
  ['FlowMap', { time: 3 }],
  ['OutlineGlow', {}],
  ['OutlineGlow', { ...glow, u_color: new Color(255, 255, 255, 0) }],
] as [string, Record<string, Value>][])('%s at rest leaves the picture as it is', async (name, values) => {
  const at = await shape(name, values);
  // Two places just inside the corners, the black middle, and two just outside the left and right
  // edges: a shift, a blur or a glow would change one of them.
  expect([at(101, 101), at(198, 198), at(150, 150), at(98, 150), at(202, 150)]).toEqual([
    red,
    red,
    '0,0,0,255',
    nothing,
    nothing,
  ]);
});

test('HighLight at its peak makes the shape white, the dark parts too', async () => {
  const at = await shape('HighLight', { rate: 6 });
  // The middle is black, so merely multiplying the colour would leave it dark.
  expect([at(110, 110), at(150, 150), at(90, 150)]).toEqual([white, white, nothing]);
});

test.each([
  ['NormalBlur', 0.1],
  ['GaussBlur', 0.5],
])('%s darkens and softens', async (name, blurAmount) => {
  const at = await shape(name, { brightness: 0.5, blurAmount });
  // Far from any edge only the brightness counts: 255 * 0.5 is about 127.
  const [middle] = channels(at(120, 120));
  expect(middle).toBeGreaterThan(120);
  expect(middle).toBeLessThan(132);
  // Two units beside the black square, red and black must mix: darker than the plain 127, yet not
  // black.
  const [edge] = channels(at(138, 150));
  expect(edge).toBeGreaterThan(30);
  expect(edge).toBeLessThan(115);
});

test('OutlineGlow lights up what lies around the shape, weaker with the distance', async () => {
  const at = await shape('OutlineGlow', { ...glow, u_color: new Color(0, 0, 255) });
  // These lie 2 and 8 units outside the left edge; the place at 80 below is 20 units away, out of
  // the glow's reach.
  const [near, far] = [at(98, 150), at(92, 150)].map(color => channels(color)[2]);
  expect(near).toBeGreaterThan(120);
  expect(far).toBeGreaterThan(0);
  expect(far).toBeLessThan(near / 2);
  expect([at(110, 110), at(80, 150)]).toEqual([red, nothing]);
});

test('FlowMap moves the picture along the map', async () => {
  const map = document.createElement('canvas');
  const context = map.getContext('2d');
  if (!context) throw new Error('No canvas');
  context.fillStyle = 'rgb(255, 128, 0)';
  context.fillRect(0, 0, map.width, map.height);
  const flowMap = Texture.from(map);
  const still = await shape('FlowMap', { flowMap, time: 0 });
  expect(still(141, 150)).toBe('0,0,0,255');
  // The still picture would otherwise lie below the moved one.
  stage.main.removeChildren();
  const moved = await shape('FlowMap', { flowMap, time: 0.5 });
  // This place is just inside the black square's left edge, so red there means that the picture
  // has moved across the edge.
  expect(channels(moved(140.5, 150))[0]).toBeGreaterThan(100);
});

test("the camera shows the map's four corners and leaves alone what lies beside the map", () => {
  const map = new Container();
  const marks = [
    [0, 0],
    [980, 0],
    [0, 1180],
    [980, 1180],
  ];
  map.addChild(...marks.map(([x, y]) => rect(x, y, 20, 20, 'red')));
  stage.main.addChild(map, rect(235, 395, 10, 10, 'blue'));
  // The camera takes over the children present now, so the marks must be on the map before.
  const camera = new GroupCamera(map);

  // The map is 1000 by 1200 and the screen 480 by 800, so the camera goes 1000 - 480 = 520 to the
  // right and 1200 - 800 = 400 down, which is negative because its y counts upwards.
  const corners = [
    { x: 0, y: 0, seen: [5, 5] },
    { x: 520, y: 0, seen: [475, 5] },
    { x: 0, y: -400, seen: [5, 795] },
    { x: 520, y: -400, seen: [475, 795] },
  ];
  for (const { x, y, seen } of corners) {
    camera.x = x;
    camera.y = y;
    const at = picture();
    const places = corners.map(corner => at(corner.seen[0], corner.seen[1]));
    // The map is larger than the screen both ways, so no two marks may be seen together.
    expect(places.filter(color => color === red)).toHaveLength(1);
    expect(at(seen[0], seen[1])).toBe(red);
    expect(at(240, 400)).toBe(blue);
  }
});

test('a streak follows its node, fades, and takes its new colour at once', () => {
  const node = new Container({ x: 100, y: 100 });
  const streak = new MotionStreak(node, 0.2, 10, new Color(255, 0, 0));
  stage.main.addChild(node);
  let at = picture();
  const run = (frames: number, distance: number) => {
    for (let i = 0; i < frames; i++) {
      testClock.advance(20);
      node.x += distance;
      at = picture();
    }
  };
  run(5, 20);
  // The node has moved from 100 to 200, but without a texture its streak shows nothing.
  expect(at(190, 100)).toBe(nothing);

  streak.texture = Texture.WHITE;
  run(5, 20);
  // A trace lasts 0.2 seconds and the node makes 20 units in 20 ms. With the node at 300, the
  // trace at 200 is 100 ms old and has half its alpha, about 127; at 290 it is nearly full, at 110
  // nearly gone.
  const [near, middle, far] = [290, 200, 110].map(x => channels(at(x, 100))[3]);
  expect(near).toBeGreaterThan(220);
  expect(middle).toBeGreaterThan(100);
  expect(middle).toBeLessThan(155);
  expect(far).toBeLessThan(40);
  // One place is beside the path, farther off than half the width of 10; the other is ahead of the
  // node.
  expect([at(250, 90), at(305, 100)]).toEqual([nothing, nothing]);

  // Here the colour object itself is changed, below it is replaced. Both must show although the
  // clock stands still.
  streak.color.a = 0;
  expect(picture()(290, 100)).toBe(nothing);
  streak.color = new Color(0, 0, 255);
  expect(channels(picture()(290, 100))[2]).toBeGreaterThan(220);

  // Eleven frames are 220 ms, longer than the trace lasts.
  run(11, 0);
  expect(at(290, 100)).toBe(nothing);
  node.destroy();
  streak.destroy();
  expect(stage.main.children).toHaveLength(0);
});

test('touches arrive in design units, end once, and miss what a tap of the loading display takes', async () => {
  // Twice the design size, so positions are halved on arrival: 200, 400 becomes 100, 200. The last
  // number of a call is passed on as it is.
  await resize(960, 1600);
  const heard: string[] = [];
  const hear =
    (name: keyof PointerTarget) =>
    (...values: number[]) =>
      void heard.push([name, ...values].join(' '));
  setPointerTarget({ begin: hear('begin'), move: hear('move'), end: hear('end'), cancel: hear('cancel') });
  const button = rect(0, 0, 50, 50, 'red');
  stage.loading.addChild(button);
  onTap(button, () => heard.push('tap'));

  pointers.begin(1, 200, 400, 16);
  pointers.move(1, 300, 400);
  // Pointer 2 has not begun, and pointer 1 has already ended when it is cancelled below, so
  // neither call is heard.
  pointers.move(2, 1, 1);
  pointers.end(1, 32);
  pointers.cancel(1);
  pointers.begin(3, 60, 60);
  pointers.end(3);
  pointers.begin(3, 60, 60);
  // This leaves the button, so the end is no tap, and the target does not hear of the pointer
  // either.
  pointers.move(3, 200, 60);
  pointers.end(3);
  button.destroy();
  // The same place as before now reaches the target, since the button is gone.
  pointers.begin(4, 60, 60, 48);
  pointers.cancel(4);
  expect(heard).toEqual([
    'begin 1 100 200 16',
    'move 1 150 200',
    'end 1 32',
    'tap',
    'begin 4 30 30 48',
    'cancel 4',
  ]);
});

test('a component lives in its frames until its node ends', () => {
  const calls: string[] = [];
  class Base extends NodeComponent {
    name = '';
    /**
     * The name is read when the call comes, by which time the given values are set.
     */
    override onLoad = () => void calls.push(`load ${this.name}`);
    override onEnable = () => void calls.push('enable');
    override start = () => void calls.push('start');
    override update = () => void calls.push('update');
    override onDestroy = () => void calls.push('destroy');
  }
  class Derived extends Base {}
  const node = new Container();
  const component = addComponent(node, Derived, { name: 'a' });
  expect(getComponent(node, Base)).toBe(component);
  const frame = () => Scheduler.inst.step(0.01);
  frame();
  component.enabled = false;
  frame();
  component.enabled = true;
  frame();
  node.destroy();
  frame();
  // The disabled frame adds nothing, enabling again does not start a second time, and the frame
  // after the destruction finds no component.
  expect(calls).toEqual(['load a', 'enable', 'start', 'update', 'enable', 'update', 'destroy']);
  expect(getComponent(node, Base)).toBeNull();
});

// About 17 characters of 18 units fit into a line of 312. So 143 make 9 lines, while 1500 make 89,
// higher than the whole screen, and the text has to be scaled down.
test.each([143, 1500])('the alert holds a notice of %i characters above its button', async length => {
  await resize(480, 800);
  const panel = createAlertPanel();
  stage.loading.addChild(panel);
  const alert = getComponent(panel, AlertPanelComponent);
  alert?.setTitle('维'.repeat(length));
  // The panel's second child is the box, which holds the frame, the text and the button in this
  // order.
  const [frame, text, button] = panel.children[1].children.map(child => child.getBounds());
  const edges = [0, frame.top, text.top, text.bottom, button.top, button.bottom, frame.bottom];
  // From top to bottom the edges must already be in rising order.
  expect(edges).toEqual(edges.toSorted((a, b) => a - b));
  panel.destroy({ children: true });
});

test('the alert calls back once and goes', async () => {
  await resize(480, 800);
  const panel = createAlertPanel();
  stage.loading.addChild(panel);
  const confirmed = vi.fn();
  const alert = getComponent(panel, AlertPanelComponent);
  alert?.setCallback(confirmed);
  for (let i = 0; i < 2; i++) {
    // With the short standard title the button's middle is 64 units below the screen's, at 464.
    // The first tap removes the panel, so the second finds no button there.
    pointers.begin(1, 240, 466);
    pointers.end(1);
  }
  expect(confirmed).toHaveBeenCalledOnce();
  expect(panel.parent).toBeNull();
});
