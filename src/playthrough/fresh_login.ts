import { expect } from 'vitest';
import type { World } from '../../server/testing/world';
import { enterAgain } from '../testing';
import { readState } from './state';

/** Ends this client, and has another log in: it shares no module with the first, and has to find all as that one had it. */
export async function expectSameAtFreshLogin(server: World): Promise<void> {
  const left = await readState();
  await enterAgain(server);
  const newClient = await import('./state');
  expect(left).toEqual(await newClient.readState());
}
