/*
 * Checks how a map is cut into ranges, in which order they are visited, which event each gets, and
 * where hero and monsters stand in a battle. The first group drives the map manager directly; the
 * second starts a local combat and then reads positions through the same manager. That manager is
 * one shared instance, so a test has to set up its own map before it asks about ranges.
 */
import { describe, expect, test } from 'vitest';
import { EnhanceArg, GenMonsterStrategy, type MapArg } from '../combat_arg';
import { setUpBattleTests, takeErrors } from '../test_setup';
import { beginLocalCombat } from '../testing';
import { MapMgr } from './map_mgr';

const [MAP, STRIP, CRYPT, COMMON, ELITE, BOSS] = [900, 901, 902, 3000, 3001, 3002];
const [ONE, FORTY, GROWING, OWN, LOST] = [21, 22, 23, 24, 25];
const plain = { mhp: 1, dmg: 1, amr: 1, edr: 1 };

// Before the first stage a full wave is one monster.
setUpBattleTests({
  map_config: {
    [MAP]: { size: [1200, 1200], res: 'random' },
    [STRIP]: { size: [1000, 100] },
    [CRYPT]: { size: [1000, 100], res: 'crypt', portals: ['tomb', 'abyss'] },
  },
  npc_config: { [COMMON]: plain, [ELITE]: plain, [BOSS]: plain },
  world_event: {
    [ONE]: { npc_rare1: [1] },
    [FORTY]: { npc_rare1: [30], npc_rare3: [10], npc_rate: 3 },
    [GROWING]: { npc_rare1: [50], amount_grow: 0.1 },
    [OWN]: { npc_rare1: [1], npc: [ELITE] },
    [LOST]: { npc_rare1: [2], npc: [7] },
    6: { npc_rare4: [0] },
    9: { npc_rare1: [4] },
  },
});

const map = MapMgr.inst;
const npc = { mpool: [COMMON], bpool: [BOSS], levels: [1, 1] as const, enhance: new EnhanceArg() };

function argOf(segVec: [number, number], ranges: number[], events: number[], ridx = 1, eidx = 1): MapArg {
  return { id: MAP, segVec, ranges, events, ridx, eidx };
}

/**
 * The ranges are looked up when called, so a second call also finds monsters that came later. They
 * follow the order in which the monsters were added.
 */
function waveOf(arg: MapArg, genMonsterStrategy?: GenMonsterStrategy) {
  const combat = beginLocalCombat({ map: arg, npc, constraint: { noFinishCheck: true, genMonsterStrategy } });
  const monsters = () => [...combat.oside.monsters.values()];
  const ranges = () => monsters().map(({ entity }) => entity && map.getRangeByPos(entity)?.idx);
  return { combat, monsters, ranges, hero: combat.mside.playerChar?.entity };
}

describe('the grid', () => {
  // The last column lists events by range number, not by visiting order. In the square, range 4
  // comes sixth, four places after the first range with an event, and 4 % 4 leads back to event
  // 11. In the row, the visiting order is sorted, yet events follow the order as sent: range 3
  // stands first there and gets 11, range 2 gets 12.
  test.each([
    [
      'square',
      argOf([2, 3], [1, 2, 3, 6, 5, 4], [11, 12, 13, 14]),
      [1, 2, 3, 6, 5, 4],
      [0, 11, 12, 11, 14, 13],
    ],
    ['row', argOf([1, 4], [3, 1, 2, 4], [11, 12, 13]), [1, 2, 3, 4], [0, 12, 11, 13]],
    ['column', argOf([4, 1], [1, 2, 3, 4], [11, 12, 13]), [4, 3, 2, 1], [13, 12, 11, 0]],
    ['single range', argOf([1, 1], [1], [11]), [1], [11]],
  ])('of a %s has its order and its events', (_, arg, order, events) => {
    map.initialize(arg);

    expect(map.getOrderRanges().map(range => range.idx)).toEqual(order);
    expect(events.map((_, at) => map.getRange(at + 1)?.eventId)).toEqual(events);
    expect(map.rangeCnt).toBe(events.length);
  });

  test('gives the next event to the range where the run stands, unless that is safe', () => {
    map.initialize(argOf([1, 2], [1, 2], [11, 12, 13]));
    // Range 2 had 11 from the start and now takes the third event, 13. Range 1 keeps 0.
    map.setNext(2, 3);
    map.setNext(1, 2);

    expect(map.getOrderRanges().map(range => range.eventId)).toEqual([0, 13]);
  });

  test('always changes to another picture', () => {
    map.initialize(argOf([1, 1], [1], []));
    for (let change = 0; change < 30; change++) {
      const before = map.mapRes;
      map.rerollMapRes();
      expect([before, 'random']).not.toContain(map.mapRes);
    }
  });

  test('begins in its own place, and changes to those of its portals', () => {
    map.initialize({ ...argOf([1, 1], [1], []), id: CRYPT });
    // The first change may pick either portal, as neither shows the crypt. The second must pick
    // the other one, so sorting removes the only randomness.
    const seen = [map.mapRes];
    for (let change = 0; change < 2; change++) {
      map.rerollMapRes();
      seen.push(map.mapRes);
    }
    expect([seen[0], ...seen.slice(1).sort()]).toEqual(['crypt', 'abyss', 'tomb']);
  });
});

describe('a battle', () => {
  // Here `next` is a range number. In the square, position 5 is range 5 and position 6 is range 4.
  // In the last row no position follows the third, and range 2 is expected.
  test.each([
    ['row', argOf([1, 3], [1, 2, 3], [ONE]), [1], 2],
    ['column', argOf([3, 1], [1, 2, 3], [ONE]), [3], 2],
    ['square', argOf([3, 3], [1, 2, 3, 6, 5, 4, 7, 8, 9], [ONE], 5), [2, 4, 6, 8], 4],
    ['row at its end', argOf([1, 3], [1, 2, 3], [ONE], 3), [3], 2],
  ])(
    'on a %s puts the hero at the start, and a lone monster in the middle of the next range',
    (_, arg, starts, next) => {
      const { hero, monsters } = waveOf(arg);

      expect(starts.map(idx => map.getRange(idx)?.centerPos)).toContainEqual(hero?.pos);
      expect(monsters().map(({ entity }) => entity?.pos)).toEqual([map.getRange(next)?.centerPos]);
    },
  );

  // FORTY draws 30 + 10 monsters, and its rate of 3 is halved to 1.5. For GROWING, 50 * 1.1 lands
  // just above 55 in floating point, so rounding up needs the correction first. Event 6 has a
  // share of 0, but rank 4 is raised to at least one.
  test.each([
    ['weakens a crowd, to a half at most', FORTY, 40, COMMON, 1.5],
    ['grows with the events, without a monster too many', GROWING, 55, COMMON, 0.5],
    ['prefers the monsters of the event', OWN, 1, ELITE, 1],
    ['makes at least one boss, from the pool of bosses', 6, 1, BOSS, 1],
  ])('%s', (_, event, count, id, strength) => {
    const { monsters, ranges } = waveOf(argOf([1, 2], [1, 2], [event]));
    const [first] = monsters();

    expect(ranges()).toEqual(Array(count).fill(2));
    // Rank 4 has its own factor of 4, divided out here.
    expect([first.conf?._id_, first.enhance.mhp / (first.rare === 4 ? 4 : 1)]).toEqual([id, strength]);
  });

  test('keeps the monsters of a narrow range to its middle', () => {
    const { monsters } = waveOf({ ...argOf([1, 2], [1, 2], [FORTY]), id: STRIP });

    // Each range is 500 by 100, so only 0.6 of the height is used: 30 to either side of 50.
    for (const { entity } of monsters()) expect(Math.abs((entity?.y ?? 0) - 50)).toBeLessThanOrEqual(30);
  });

  test('brings those of the ring from the corners, apart from each other', () => {
    const places = waveOf(argOf([1, 2], [1, 2], [9], 2))
      .monsters()
      .flatMap(({ entity }) => entity ?? []);

    expect(places).toHaveLength(4);
    for (const place of places) {
      // Half the diagonal is about 849, and 0.8 of it about 679; rounding down moves a point by
      // less than 2.
      expect(place.distance({ x: 600, y: 600 })).toBeGreaterThan(670);
      expect(places.filter(other => other.distance(place) < 110)).toEqual([place]);
    }
  });

  test('fills all ranges but the last at once, and brings the boss to the hero', () => {
    const { combat, ranges } = waveOf(
      argOf([1, 4], [1, 2, 3, 4], [ONE, ONE, 6]),
      GenMonsterStrategy.MONSTER_AND_BOSS,
    );
    expect(ranges()).toEqual([2, 3]);

    combat.genBossByLastEvent({ x: 10, y: 10 });
    expect(ranges()).toEqual([2, 3, 1]);
  });

  test('says so when no monster of a wave can be made', () => {
    expect(waveOf(argOf([1, 2], [1, 2], [LOST])).monsters()).toEqual([]);
    expect(takeErrors()).toHaveLength(3);
  });
});
