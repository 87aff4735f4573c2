/*
 * Runs short local combats and checks where the motion systems leave the fighters. The tests spawn
 * fighters at offsets from the hero at (450, 450), let time go by with pass, then read places and
 * states back. The hero and the running combat come from shared singletons, so they are looked up
 * at each use and not kept between tests.
 */
import { describe, expect, test } from 'vitest';
import { Leader } from '../../hero/role/leader';
import { CombatType } from '../../messages/battle_pb';
import type { Combat } from '../combat';
import { CombatFlow } from '../combat_flow';
import { CombatSt, UnitDir, UnitSt, DisplacementDirection as Way } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import { carry, pass, setUpBattleTests } from '../test_setup';
import { beginLocalCombat, spawn } from '../testing';
import { CombatObjComponent, TargetComponent, VelocityComponent } from '../world/stores';
import { DisplacementSystem } from './displacement_system';

const [POST, WOLF, SHAMAN, BITE] = [3000, 3001, 3002, 90000];
const STEADFAST = '10800120';
const wolf = { mhp: 999, mov: 100, akr: 40, aggroRange: 300 };

setUpBattleTests({
  npc_config: {
    [POST]: { mhp: 999, aggroRange: 1 },
    [WOLF]: wolf,
    [SHAMAN]: { ...wolf, akr: 200, origin_skill: [BITE] },
  },
  skill: { [BITE]: { lockTar: 1, originRange: 100, target_type: 210, cd: 99 } },
  status: {
    [STEADFAST]: {},
    dizzy: { du: 0.5 },
    asleep: { trigger_timing: 101, trigger_modify: [['MOI', '0', '0', '', '', '-1', '0']] },
  },
});

const hero = () => Leader.inst.playerChar;
const stateOf = ({ entity }: CombatUnit) => entity?.getComData(CombatObjComponent)?.combatSt;
/**
 * Rounded to whole units; a fighter without an entity reads as [0, 0].
 */
const placeOf = ({ entity }: CombatUnit) => [entity?.x, entity?.y].map(value => Math.round(value ?? 0));

/** The hero stands in the middle, at (450, 450), and neither walks nor casts. */
function withIdleHero(type = CombatType.TEST): Combat {
  const combat = beginLocalCombat({ type, constraint: { noFinishCheck: true, genStrategyParam: 999 } });
  carry(hero(), 'asleep');
  hero().teleportLock = true;
  return combat;
}

describe('walking', () => {
  test('the hero finds an enemy anywhere, says once that he walks, and stops within reach', async () => {
    const post = spawn(beginLocalCombat(), { x: 400, y: 0 }, POST);
    hero().teleportLock = true;
    const states: UnitSt[] = [];
    hero().watchProp('actSt', state => states.push(state));
    await pass(3);

    expect([states, hero().dir]).toEqual([[UnitSt.ST_WALK, UnitSt.ST_IDLE], UnitDir.D_RIGHT]);
    // A precision of -0.5 allows 10 ** 0.5 / 2, about 1.6 units, to either side of 219.
    expect(post.entity && hero().entity?.distance(post.entity)).toBeCloseTo(219, -0.5);
  });

  test('a figure stays on the map, and waits while it is stunned', async () => {
    beginLocalCombat();
    hero().entity?.getComData(VelocityComponent)?.set(300, 0);
    carry(hero(), 'dizzy');
    await pass(0.4);
    expect([placeOf(hero()), hero().actSt]).toEqual([[450, 450], UnitSt.ST_IDLE]);

    // The velocity outlasts the stun of 0.5 s, so about 1.9 s of walking remain: 450 + 300 * 1.9
    // would be 1020, and the edge holds the figure at 870.
    await pass(2);
    expect(placeOf(hero())).toEqual([870, 450]);
  });

  test('a chase ends when its target goes, in whichever frame', async () => {
    const combat = beginLocalCombat();
    const { entity } = spawn(combat, { x: 400, y: 0 }, POST);
    // One sixtieth short of a full second, close to a turn of FindTarget, which looks every 0.5 s.
    // Both it and the chase itself end a pursuit whose target has expired.
    await pass(59 / 60);
    if (entity) combat.world.deleteEntity(entity);
    await pass(1);

    expect([placeOf(hero()), hero().actSt]).toEqual([[500, 450], UnitSt.ST_IDLE]);
  });

  test('whoever stands lower is drawn in front, and of two that stand level the later one', async () => {
    const combat = withIdleHero();
    const posts = [50, -50, 50].map(y => spawn(combat, { x: 300, y }, POST));
    await pass(0.1);

    // The post at -50 comes first, then the hero at 0, then the two at 50 in the order they were
    // spawned.
    expect([hero(), ...posts].map(({ entity }) => entity?.siblingIndex)).toEqual([2, 3, 1, 4]);
  });
});

describe('a monster', () => {
  // The wolf's aggro range of 300 lies between 350 and 250. The shaman at 150 has the hero within
  // its aggro range, but its skill reaches only 100, less than its attack range of 200, which
  // makes it half in combat.
  test.each([
    ['out of combat beyond its aggro range', WOLF, 350, CombatSt.ST_OUT_COMBAT, false],
    ['in combat within it', WOLF, 250, CombatSt.ST_IN_COMBAT, true],
    ['half in combat beyond the reach of a ready skill', SHAMAN, 150, CombatSt.ST_HALF_COMBAT, true],
  ])('is %s', async (_, id, x, state, chases) => {
    const monster = spawn(withIdleHero(), { x, y: 0 }, id);
    await pass(0.5);

    expect([stateOf(monster), monster.entity?.hasComponent(TargetComponent)]).toEqual([state, chases]);
  });

  // The wolf at 400 is too far from the hero to notice him, but stands 150 from the one at 250,
  // which does.
  test.each([
    [CombatType.TEST, CombatSt.ST_IN_COMBAT],
    [CombatType.RIFT, CombatSt.ST_OUT_COMBAT],
  ])('joins the fight of its pack, but not in a rift (%d)', async (type, state) => {
    const combat = withIdleHero(type);
    const [, behind] = [250, 400].map(x => spawn(combat, { x, y: 0 }, WOLF));
    await pass(0.5);

    expect(stateOf(behind)).toBe(state);
  });

  // Each of the ten neighbours, 10 units away, pushes by (1 - 10 / 100) / 10 * 10 = 0.9, so the
  // aim is 760 + 9 = 769. Sliding stops less than 1 short of that, hence the bounds 768 and 769.
  test.each([1 / 60, 1 / 10])('gives way to a crowd after two seconds, with frames of %d s', async frame => {
    const combat = withIdleHero();
    const pushed = spawn(combat, { x: 310, y: 0 }, POST);
    for (let count = 0; count < 10; count++) spawn(combat, { x: 300, y: 0 }, POST);
    await pass(1.9, frame);
    expect(placeOf(pushed)).toEqual([760, 450]);

    await pass(2, frame);
    expect(pushed.entity?.x).toBeGreaterThan(768);
    expect(pushed.entity?.x).toBeLessThanOrEqual(769);
  });
});

describe('a displacement', () => {
  /** Of a post that faces left, with the hero as the one that it refers to. */
  function displace(from: readonly number[], way: Way, distance: number, seconds: number) {
    // The second call within a test joins the combat that the first one began.
    const combat = CombatFlow.inst.combat ?? withIdleHero();
    const post = spawn(combat, { x: from[0] - 450, y: from[1] - 450 }, POST);
    const again = (other = way) =>
      combat.world.getSystem(DisplacementSystem)?.addDisplacement(post, other, distance, seconds, hero());
    again();
    return { post, again };
  }

  // The columns are the start, the end of the eased way and the end of the jump. A pull from 200
  // away covers min(100, 200) - 20 = 80 when eased, but the full 100 at once. From (850, 750) the
  // direction is (0.8, 0.6) and x would end at 930, off the map: eased, x turns to -1.4 before
  // normalizing, which gives (758, 789); the jump just flips x and lands on (770, 810).
  test.each([
    ['on along the own way', Way.SELF_DIRECTION, [650, 450], [550, 450], [550, 450]],
    ['back along it', Way.SELF_OPPOSITE, [650, 450], [750, 450], [750, 450]],
    ['back along it, at an edge', Way.SELF_OPPOSITE, [850, 450], [750, 450], [750, 450]],
    ['away', Way.CASTER_DIRECTION, [450, 650], [450, 750], [450, 750]],
    ['away, from the same point', Way.CASTER_DIRECTION, [450, 450], [350, 450], [350, 450]],
    ['away, at an edge', Way.CASTER_DIRECTION, [450, 850], [450, 750], [450, 750]],
    ['sharply back from an edge', Way.TARGET_OPPOSITE, [850, 750], [758, 789], [770, 810]],
    ['in a pull', Way.CASTER_OPPOSITE, [650, 450], [570, 450], [550, 450]],
    ['in a pull from near by', Way.CASTER_OPPOSITE, [500, 450], [470, 450], [400, 450]],
    ['in a charge', Way.CHARGE_TO_TARGET, [650, 450], [550, 450], [550, 450]],
    ['in a charge from near by', Way.CHARGE_TO_TARGET, [550, 450], [470, 450], [450, 450]],
    ['aside', Way.TRANSLATE, [650, 450], [579, 379], [579, 379]],
  ])('of 100 goes %s, eased or at once', async (_, way, from, eased, instant) => {
    const { post } = displace(from, way, 100, 0.4);
    await pass(0.45);
    expect([placeOf(post), post.lockDir]).toEqual([eased, false]);

    // A side-step chooses its side by the way the hero faces, so that is set before the second
    // run.
    hero().dir = UnitDir.D_LEFT;
    expect(placeOf(displace(from, way, 100, 0).post)).toEqual(instant);
  });

  test('eases out, ignores a second one, and stops where a status makes the fighter steadfast', async () => {
    const { post, again } = displace([650, 450], Way.CASTER_DIRECTION, 100, 0.4);
    again(Way.CASTER_OPPOSITE);
    // The first step only starts the clock, so 13 frames make 12 / 60 = 0.2 s, half the duration:
    // 1 - 0.5 ** 2 = 0.75 of the way, 650 + 75 = 725. The post still faces left because its
    // direction is locked.
    await pass(13 / 60);
    expect([placeOf(post), post.dir]).toEqual([[725, 450], UnitDir.D_LEFT]);

    carry(post, STEADFAST);
    await pass(0.1);
    again();
    await pass(0.5);
    expect(placeOf(post)).toEqual([725, 450]);
  });

  // Off the right edge the way turns back to the left, and clamping ends it at 0.
  test.each([0, 0.4])('never leaves the map, however far it goes in %d s', async seconds => {
    const { post } = displace([650, 450], Way.CASTER_DIRECTION, 5000, seconds);
    await pass(0.45);

    expect(placeOf(post)).toEqual([0, 450]);
  });
});
