/*
 * Dresses real figures with pieces made from configuration ids and reads back what their slots
 * show. The game has to be entered before any figure or piece is made. The first two tests compare
 * holder and picture addresses, while the last follows the glow's colour through the shader, which
 * arrives later.
 */
import '../../../testing';
import { beforeAll, expect, test } from 'vitest';
import { getMaterial } from '../../../engine/material';
import { Equip } from '../../../equipment/equip/equip';
import { Career } from '../../../hero/role/career';
import type { Loader } from '../../../kit/pictures/loader';
import { UI_2_idle } from '../../../screen_bindings/char';
import { enterGame, waitFor } from '../../../testing';
import { handleHunterMainhand, handleOffhand } from './equipment_renderer';

beforeAll(async () => void (await enterGame()));

const piece = (ConfigId: number, UpgradeCnt = 0) =>
  Equip.from({ Id: 1, ConfigId, Level: 1, Rare: 5, UpgradeCnt });
const pictureIn = (slot: Loader) => slot.component?.child<Loader>('etype');
/**
 * Holder without its prefix, then the picture inside it; an emptied slot gives an empty string.
 */
const held = (slot: Loader) => `${slot.url.replace('ui://char/', '')} ${pictureIn(slot)?.url ?? ''}`.trim();

// The knife's row shows the derived bow: 701 % 10 is 1, and 10700 + 1 gives picture 10701.
test.each([
  ['nothing', null, '', 'def_2 icon/equip/etype_107', 1],
  ['a bow', 10701, '', 'etype_107 icon/equip/10701', 1],
  ['a crossbow', 10501, '', 'etype_105 icon/equip/10501', 0],
  ['a knife', 701, 'etype_7 icon/equip/701', 'def_2 icon/equip/10701', 1],
])('a hunter who wears %s', (_, id, hand, bow, arrow) => {
  const figure = UI_2_idle.create();
  const worn = id ? piece(id) : null;
  // A knife goes on first, so that every row also proves that the earlier weapon is cleared from
  // the main hand.
  handleHunterMainhand(figure, piece(701), 'icon/equip/701');
  handleHunterMainhand(figure, worn, worn?.resUrl ?? '');
  expect([held(figure.m_mainhand), held(figure.m_bow), figure.m_arrow.alpha]).toEqual([hand, bow, arrow]);
});

test('a shield and another piece of the off hand take turns', () => {
  const figure = UI_2_idle.create();
  const hands = () => [held(figure.m_offhand), held(figure.m_shield)];
  handleOffhand(figure, piece(1201), Career.HUNTER, 'icon/equip/1201');
  expect(hands()).toEqual(['', 'etype_12 icon/equip/1201']);
  // A piece that is no shield goes to the other slot, and the shield's slot must be emptied in the
  // same call.
  handleOffhand(figure, piece(701), Career.HUNTER, 'icon/equip/701');
  expect(hands()).toEqual(['etype_7 icon/equip/701', '']);
});

test('only a weapon with all its upgrades glows, in the colour of its rarity', async () => {
  const figure = UI_2_idle.create();
  // `missing` counts the upgrades still to be made: 0 reaches the maximum and glows, 1 stays just
  // below it.
  const wear = (missing: number) =>
    handleHunterMainhand(figure, piece(10701, piece(10701).maxUpgradeCnt - missing), '');
  const glow = () =>
    getMaterial(pictureIn(figure.m_bow)?.view ?? figure.node)?.filter.resources.properties.uniforms.u_color;
  wear(0);
  // The shader is added asynchronously; until then there is no colour, or one with alpha 0, and
  // the wait goes on.
  await waitFor(() => glow()?.[3]);
  expect(glow()).toEqual([1, 0.6, 0, 1]);
  // The glow is there already, so its colour changes within the call and needs no wait. This newer
  // call also ends the pulsing of the first.
  wear(1);
  expect(glow()[3]).toBe(0);
  figure.dispose();
});
