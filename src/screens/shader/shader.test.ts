/*
 * Adds shaders to kit objects and looks at the material on their views, at the update components
 * that come back and at the logged errors. Adds are started together without waiting, since
 * `addShader` itself has to put those for one object in order.
 */
import '../../kit/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { getMaterial } from '../../engine/material';
import { runFrames, settle } from '../../engine/testing';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { Component } from '../../kit/objects/component';
import { Loader } from '../../kit/pictures/loader';
import { TextField } from '../../kit/text/text';
import { SH_FLOW_MAP, SH_FLUXAY, SH_HIGHLIGHT, SH_OUTLINE_GLOW } from './consts';
import { addShader, delAllShader, delShader } from './shader';

let logged: unknown[] = [];

beforeEach(() => {
  logged = [];
  vi.spyOn(Logger, 'error').mockImplementation((...values) => void logged.push(values[0]));
});

test('an object has one shader, the one added last, and a material of its own', async () => {
  const [loader, text] = [new Loader(), new TextField()];
  const adds = [
    addShader(loader, SH_OUTLINE_GLOW),
    addShader(loader, SH_HIGHLIGHT, [{ name: 'rate', value: 3 }]),
    addShader(loader, SH_HIGHLIGHT),
    addShader(text, SH_HIGHLIGHT),
  ];
  const [glow, highlight, again, other] = await settle(Promise.all(adds));
  // The highlight took its place, and a removed component no longer holds its material.
  expect(glow?.material).toBeNull();
  // Adding the shader that is already there gives back the same component.
  expect(again).toBe(highlight);
  expect(getMaterial(loader.view)).toBe(highlight?.material);
  expect(other?.material).not.toBe(highlight?.material);

  // The loader no longer has this shader, so the highlight must stay.
  delShader(loader, SH_OUTLINE_GLOW);
  expect(getMaterial(loader.view)).not.toBeNull();
  delShader(loader, SH_HIGHLIGHT);
  // Nothing is left to remove from the loader, while the text still has its own shader.
  expect([getMaterial(loader.view), delAllShader(loader), delAllShader(text)]).toEqual([null, false, true]);
});

test('what cannot have the shader stays as it is and can have another one', async () => {
  const loader = new Loader();
  const gone = new Loader();
  const adds = [
    addShader(new Component(), SH_HIGHLIGHT),
    addShader(loader, SH_HIGHLIGHT),
    addShader(loader, SH_FLUXAY),
    addShader(gone, SH_HIGHLIGHT),
  ];
  // The add is already under way here; it has to notice that its object has gone.
  gone.dispose();
  const [onComponent, highlight, missing, onGone] = await settle(Promise.all(adds));
  expect([onComponent, missing, onGone]).toEqual([null, null, null]);
  // The old shader is taken off only when the new material is there, so a missing one changes
  // nothing.
  expect(getMaterial(loader.view)).toBe(highlight?.material);
  expect(logged).toHaveLength(3);
});

test('a moving shader is told the time', async () => {
  const shader = await settle(addShader(new Loader(), SH_FLOW_MAP));
  const told = vi.spyOn(shader?.material ?? expect.fail(), 'setProperty');
  await runFrames(testClock, 1);
  // A precision of 1 allows the time to be off by less than 0.05.
  expect(told).toHaveBeenLastCalledWith('time', expect.closeTo(1, 1));
});
