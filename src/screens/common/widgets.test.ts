/*
 * Exercises the counter, the closing buttons and grounds, and the waiting masks on a headless kit,
 * with time driven by a test clock. The packages are loaded once for all tests; after that, frames
 * are run to let animations, timers and windows move on. The tests share the root, the resources,
 * the screen manager and the mask layer, so one that opens a screen, resizes the root or replaces
 * the package loader undoes that itself.
 */
import '../../kit/headless';
import { beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { outside as network } from '../../core/network/outside';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { areaLoader } from '../../core/res/screens';
import { runFrames, settle } from '../../engine/testing';
import { Deferred } from '../../framework/async';
import { textColors } from '../../framework/geometry';
import { LayerHost } from '../../framework/layers';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { touch } from '../../kit/input/touch';
import type { Component } from '../../kit/objects/component';
import type { Layer } from '../../kit/objects/layer';
import { Root } from '../../kit/objects/root';
import { build } from '../../kit/packages/binding';
import { factory } from '../../kit/packages/factory';
import type { Child } from '../../kit/packages/format';
import { packages } from '../../kit/packages/packages';
import { addItems } from '../../kit/testing';
import { UI_desc_tips, UI_res_label } from '../../screen_bindings/common';
import { BaseView } from '../base_view';
import { BaseWindow } from '../base_window';
import { loadScreens } from '../testing';
import type { ResLabel } from './res_label';
import type { WaitPanel } from './wait_panel';

beforeAll(() => settle(loadScreens('basic', 'common')));

describe('a counter', () => {
  let label: ResLabel;

  beforeEach(() => {
    label = Root.inst.addChild(factory.create<ResLabel>(UI_res_label.URL) as ResLabel);
    // Set before binding, so that 1,037 is the first amount the label sees and nothing floats at
    // the start of a test.
    ResourceMgr.inst.setResource(ResType.T_JL, 1037);
    label.bindRes(ResType.T_JL, 1200);
  });

  const texts = () => [label.m_title.text, label.m_change.text];

  test('shows the newest amount at once and lets only the newest change float', async () => {
    expect(texts()).toEqual(['1,037/1200', '']);
    ResourceMgr.inst.setResource(ResType.T_JL, 3037);
    expect(texts()).toEqual(['3,037/1200', '+2,000']);
    expect(label.m_change.color).toBe(textColors.green);
    await runFrames(testClock, 0.1);
    // Comes while +2,000 still floats. The change is counted from the last amount shown, 3,037,
    // and the end of the first float must not wipe out the text of the second.
    ResourceMgr.inst.setResource(ResType.T_JL, 1037);
    await runFrames(testClock, 0.05);
    expect(texts()).toEqual(['1,037/1200', '-2,000']);
    await runFrames(testClock, 3);
    expect(texts()).toEqual(['1,037/1200', '']);
    label.setMaxCnt(0);
    expect(texts()).toEqual(['1,037', '']);
  });

  test('stays empty when it is unbound while a change floats', async () => {
    ResourceMgr.inst.setResource(ResType.T_JL, 5);
    // The fall from 1,037 to 5 has just begun to float. After the reset neither its end nor the
    // next amount may write anything, and three seconds leave time for both.
    label.reset();
    ResourceMgr.inst.setResource(ResType.T_JL, 6);
    await runFrames(testClock, 3);
    expect(texts()).toEqual(['', '']);
  });

  test('explains what it is bound to', async () => {
    const explained = async () => {
      touch.tap(label);
      await runFrames(testClock, 0.2);
      return ScreenManager.inst.getView(UI_desc_tips.URL) !== null;
    };
    label.reset();
    // Shows the amount without binding the label, so a tap finds nothing to explain. The reset
    // before it is needed because each test starts with a bound label.
    label.updateRes(ResType.T_JL);
    expect([label.m_title.text, await explained()]).toEqual(['1,037', false]);
    label.bindRes(ResType.T_JL);
    expect(await explained()).toBe(true);
    await settle(ScreenManager.inst.close(UI_desc_tips.URL));
  });
});

describe('closing', () => {
  const ground: Child = { name: 'bg', is: 'basic/close_bg', at: [0, 0], data: 'true' };

  // The last two rows differ only in the data of the ground, which decides whether a tap on it
  // closes the window.
  test.each<[string, Child, typeof BaseWindow | typeof BaseView, boolean]>([
    ['a close button closes its window', { is: 'basic/btn_close', at: [0, 0] }, BaseWindow, true],
    ['a back button closes its view', { is: 'basic/btn_back', at: [0, 0] }, BaseView, true],
    ['a closing ground closes its window', ground, BaseWindow, true],
    ['any other ground does not', { ...ground, data: '' }, BaseWindow, false],
  ])('%s', async (_, child, cls, closes) => {
    const url = 'ui://test/screen';
    addItems({ screen: { children: [child] } });
    ScreenManager.inst.register(url, async () => build(url, cls as typeof BaseWindow));
    const screen = await settle(ScreenManager.inst.open({ URL: url, prototype: cls.prototype }));
    // The tested part is the only child of the screen, hence the first.
    touch.tap((screen as BaseWindow).children[0]);
    await runFrames(testClock, 0.5);
    expect(screen.disposed).toBe(closes);
    // The last row leaves its screen open, and all rows use the same address, so it is closed
    // here.
    await settle(ScreenManager.inst.close(url));
  });
});

describe('a mask', () => {
  // Undefined when no mask is up, since closing takes the panel out of the layer.
  const shownMask = () => (LayerHost.inst.mask as Layer).children[0] as WaitPanel;
  // The point lies on the button that the next test places at 200, 580.
  const hit = () => {
    touch.begin(1, 240, 600);
    touch.end(1);
  };

  test('of the connection blocks touches at once, and shows its sign after 800 ms', async () => {
    let taps = 0;
    const below = Root.inst.addChild(factory.create('ui://basic/btn_function1') as Component);
    below.setPosition(200, 580);
    below.on('click', () => taps++);
    hit();
    network.netMask?.show();
    hit();
    // Two taps were made, but the second met the mask, which blocks although its sign is still
    // hidden.
    expect(taps).toBe(1);
    const mask = shownMask();
    await runFrames(testClock, 0.75);
    // Showing a mask that is already up must not restart its delay. The sign is therefore due 0.8
    // s after the first call and seen at 0.95 s; a restarted delay would end only at 1.55 s.
    network.netMask?.show();
    expect(mask.m_circle.visible).toBe(false);
    await runFrames(testClock, 0.2);
    expect([mask.m_circle.visible, mask.m_circle.rotation > 0]).toEqual([true, true]);
    network.netMask?.hide();
    hit();
    expect(taps).toBe(2);
    // Whoever taps on while he waits is not kept waiting for that.
    testClock.advance(1000);
    network.netMask?.show();
    hit();
    network.netMask?.hide();
    hit();
    // Two more taps were made since the count stood at 2, and exactly one of them has reached the
    // button.
    expect(taps).toBe(3);
    below.dispose();
  });

  test('covers the whole of a tall screen', () => {
    // Taller than the 800 that the root is put back to below; the ground of the mask has to grow
    // with it and start at the very top.
    Root.inst.fit(480, 1040);
    network.netMask?.show();
    const { m_bg } = shownMask();
    expect([m_bg.y, m_bg.height]).toEqual([0, 1040]);
    network.netMask?.hide();
    Root.inst.fit(480, 800);
  });

  test('covers a package that loads, and tells a growing share', async () => {
    const file = new Deferred();
    const load = packages.load;
    // Holds every package back until the promise is resolved, so that the mask stays up for as
    // long as the test wants to look at it.
    packages.load = async path => {
      await file.promise;
      return load(path);
    };
    const loading = areaLoader([['basic']]).run();
    await runFrames(testClock, 1);
    const { m_hintText } = shownMask();
    // Gives NaN when the text has another form, and then the comparisons below fail.
    const share = () => Number(/^加载中\.\.\.(\d+)%$/.exec(m_hintText.text)?.[1]);
    const early = share();
    await runFrames(testClock, 1);
    expect([early > 8, share() > early, m_hintText.visible]).toEqual([true, true, true]);
    await runFrames(testClock, 10);
    // The package is still held back after these 12 s: the share grows with time, not with what
    // has arrived. It is rounded up, so anything above 99 already reads as 100.
    expect(share()).toBe(100);
    // Put back before the promise is resolved; the call that waits still goes on to the real
    // loader, which it holds itself.
    packages.load = load;
    file.resolve();
    await settle(loading);
    expect(shownMask()).toBeUndefined();
  });
});
