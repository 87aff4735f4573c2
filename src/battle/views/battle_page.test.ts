/*
 * Runs battles on the real page inside the home screen and compares what the views draw with what
 * the simulation holds. The home screen is opened once and shared, as are the hero and the
 * settings, so a test that changes these has to put them back. Most tests begin through `watch`,
 * which hands over a paused battle with its page and views; they then change the simulation, let
 * frames pass and look at the views. After each test the battle is ended and a few frames run
 * before the next begins.
 */
import '../../testing';
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { Event } from '../../core/define';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { KeyCode } from '../../engine/lifecycle';
import { runFrames } from '../../engine/testing';
import { Tab } from '../../features/home/home_pages';
import { HomeView } from '../../features/home/home_view';
import { SettingsMgr } from '../../features/settings/settings_mgr';
import { ModelBinding } from '../../framework/binding';
import { EventHub } from '../../framework/events';
import { Color } from '../../framework/geometry';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { Leader } from '../../hero/role/leader';
import type { Component } from '../../kit/objects/component';
import type { MovieClip } from '../../kit/pictures/clip';
import { Loader } from '../../kit/pictures/loader';
import { MapDataSchema } from '../../messages/battle_pb';
import { RewardListItemSchema } from '../../messages/reward_pb';
import { TestBattleInfoWnd } from '../../modes/stage/screens/test_battle_info_wnd';
import type { UI_other_drop } from '../../screen_bindings/common';
import { UI_text_popup } from '../../screen_bindings/common';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { ended, enterGame, give, readTips, screenOf, waitFor } from '../../testing';
import { BATTLE_RUNS, CombatFlow } from '../combat_flow';
import { UnitDir, UnitSt } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import { MapEventData } from '../map/map_event_data';
import { outside } from '../outside';
import { CastIntent } from '../skills/casting/cast_intent';
import { castLine } from '../skills/lines/beams';
import { Skill } from '../skills/skill';
import { StatusDef } from '../skills/statuses/status_def';
import { UIDataComponent } from '../world/stores';
import { MonsterCom } from './fighters/monster_com';
import { PlayerCharCom } from './fighters/player_char_com';
import type { DropCom } from './objects/drop_com';
import { FlyCom } from './objects/fly_com';
import { LineCom } from './objects/line_com';
import { type Brawl, endBrawl, startBrawl } from './testing';

let home: HomeView;
const pass = (seconds: number) => runFrames(testClock, seconds);
const hero = () => Leader.inst.playerChar;

beforeAll(async () => {
  await enterGame();
  home = await screenOf(HomeView);
});

afterEach(async () => {
  endBrawl();
  await pass(0.1);
});

/** A battle on its page, in which nobody does anything by himself until `pause` is taken off. */
async function watch(brawl: Brawl) {
  const { combat, monsters } = startBrawl(brawl);
  // Paused before the wait for the page, since the fighters would otherwise act while it opens.
  combat.pause = true;
  const page = await waitFor(() => home.battleCom);
  await pass(0.05);
  const map = page.mapCom;
  // Finds the first view of a kind on the layer of the fighters. If there is none, the result is
  // undefined in spite of the cast, so `view` is of use only in battles with monsters.
  const figure = <T>(kind: new () => T) => map.m_layer2.children.find(view => view instanceof kind) as T;
  return {
    combat,
    monster: monsters[0],
    page,
    map,
    view: figure(MonsterCom),
    heroView: figure(PlayerCharCom),
  };
}

/**
 * The hero is the source of the blow even when he is the victim himself.
 */
const strike = (victim: CombatUnit, amount: number, critical = false) =>
  victim.doDmg(amount, { source: hero(), skill: null, critical });
const clipsOn = (parent: Component) =>
  parent.children.flatMap(child => (child instanceof Loader ? child.url : []));
/**
 * Gives each text with its font size, as in "+7 18", so one string checks both.
 */
const textsOn = (layer: Component) =>
  layer.children.flatMap(cell =>
    cell instanceof UI_text_popup ? `${cell.m_text.text} ${cell.m_text.fontSize}` : [],
  );

describe('a monster', () => {
  test('has the size of its rank, once, and tells the simulation where its points are', async () => {
    const { monster, view, map } = await watch({ monsters: [1003], rare: 4 });
    map.onMonsterDie(monster);
    // The map has dropped the view but the monster still lives, so adding it again makes a second
    // view for it. Its scale has to stay at 1.5; applying the rank twice would give 2.25.
    monster.side?.combat.oside.addMonster(monster);
    await pass(0.05);
    const measures = monster.entity?.getComData(UIDataComponent);
    expect([view.disposed, monster.scale, measures?.width]).toEqual([true, 1.5, 144]);
    expect(measures?.emit.x).toBeLessThan(measures?.foot.x ?? 0);
  });

  test('stands with its body on its place, and mirrors its points when it turns', async () => {
    const { monster, view } = await watch({ monsters: [1003], rare: 5 });
    // The entity marks the middle of the body, not the top of the view, so the offset of the body
    // has to be added.
    expect(view.top + view.bodyPos.y).toBeCloseTo(monster.entity?.y ?? 0);
    const left = view.emitPos.x;
    monster.dir = UnitDir.D_RIGHT;
    // A point is mirrored across the width of the view: at a width of 100, a point at 30 moves to
    // 70.
    expect(view.emitPos.x).toBeCloseTo(view.width - left);
  });

  test('is drawn before the hero while it stands below him, and behind him above', async () => {
    const { combat, monster, view, heroView } = await watch({ monsters: [1002] });
    combat.pause = false;
    for (const side of [1, -1]) {
      // The y axis points down, so a side of 1 puts the monster 100 below the hero, where it must
      // be drawn before him, and -1 puts it above.
      monster.entity?.moveTo(hero().entity?.x ?? 0, (hero().entity?.y ?? 0) + 100 * side);
      await pass(0.2);
      expect(Math.sign(view.node.zIndex - heroView.node.zIndex)).toBe(side);
    }
  });

  test("keeps its name off the hero and off another's", async () => {
    const { combat, map, heroView } = await watch({ monsters: [1002, 1002] });
    const monsters = [...combat.oside.monsters.values()];
    const views = map.m_layer2.children.filter(view => view instanceof MonsterCom);
    // Each case gives how far below the hero the two monsters stand, and which names are then
    // seen. At 60 a name would lie on the hero, at 205 and 200 the two would cover each other and
    // only the second stays, and at 300 and 200 there is room for both.
    for (const [below, shown] of [
      [
        [60, 200],
        [false, true],
      ],
      [
        [205, 200],
        [false, true],
      ],
      [
        [300, 200],
        [true, true],
      ],
    ] as const) {
      for (const [index, { entity }] of monsters.entries())
        entity?.moveTo(heroView.x, heroView.y + below[index]);
      await pass(0.2);
      expect(views.map(view => !view.m_title.hidden)).toEqual(shown);
    }
  });

  test('keeps its name beside the hero too when it is a boss', async () => {
    const { monster, view, heroView } = await watch({ monsters: [1101], rare: 4 });
    // This is nearer than the 60 at which a common monster has to hide its name.
    monster.entity?.moveTo(heroView.x + 40, heroView.y + 40);
    await pass(0.2);
    expect([view.m_title.hidden, view.m_prop.hidden]).toEqual([false, false]);
  });

  test('strikes to the end before it walks on', async () => {
    const { monster, view } = await watch({ monsters: [1001] });
    const shown = () => view.figure.clipName;
    // The state turns to walking before a frame has passed. The clip of the attack must still be
    // running after 0.2 seconds and give way to walking within the next second.
    monster.actSt = UnitSt.ST_ATK;
    monster.entity?.showVelocity(-10, 0);
    monster.actSt = UnitSt.ST_WALK;
    await pass(0.2);
    expect(shown()).toBe(monster.atkRes);
    await pass(1);
    expect(shown()).toBe(monster.walkRes);
  });

  test('shows its life once it is hurt, and leaves nothing behind when it has died', async () => {
    const { monster, view, map } = await watch({ monsters: [1001], life: 100 });
    expect(view.m_hp.visible).toBe(false);
    // Losing 99.5% of its life leaves 0.5%, which the bar must show with its decimal.
    monster.doLose(monster.hp * 0.995);
    expect([view.m_hp.visible, view.m_hp.m_title.text]).toEqual([true, '0.5%']);
    // A blow of 0.1 is shown as 1, not as 0.
    monster.doDmg(0.1, { source: hero(), skill: null, blocked: true });
    strike(monster, 1e6, true);
    expect(textsOn(map.popupRoot)).toEqual(['格挡1 18', '暴1000000 28']);
    // The bar disappears at the moment of death, while the view itself stays until its dying
    // animation is over.
    expect([view.m_hp.visible, view.tra_die.playing]).toEqual([false, true]);
    await pass(2);
    expect([view.disposed, map.effectRoot.children, map.popupRoot.children]).toEqual([true, [], []]);
  });
});

describe('the hero', () => {
  test('shows a status with its icon and its effect for as long as he has it', async () => {
    const { page, heroView } = await watch({});
    const shown = () => [
      page.m_list_buff.children.length,
      clipsOn(heroView).filter(url => url.includes('effect')).length,
    ];
    // The second round shows that removing a status leaves nothing that would stop it from being
    // shown again, or show it twice.
    for (const time of ['The first time', 'Again']) {
      StatusDef.add('dizzy', hero(), hero(), 10, null, null, 1);
      // The status lasts 10 seconds, so after 3 its icon and its effect must both still be there,
      // once each.
      await pass(3);
      expect(shown(), time).toEqual([1, 1]);
      StatusDef.del('dizzy', hero());
      await pass(0.05);
      expect(shown(), time).toEqual([0, 0]);
    }
  });

  test('walks where the arrow keys send him, and backwards while he cannot turn', async () => {
    const { combat, heroView } = await watch({});
    const { x, y } = heroView;
    const backwards = vi.spyOn(heroView.m_walk.tra_ani, 'playReverse');
    combat.pause = false;
    for (const key of [KeyCode.LEFT, KeyCode.UP]) EventHub.inst.dispatch(Event.KeyDownEv, key);
    await pass(1);
    // A precision of -1 allows a difference of less than 5. He covers this way on both axes, since
    // both keys are down.
    const way = expect.closeTo(hero().getMov(), -1);
    expect([x - heroView.x, y - heroView.y, backwards.mock.calls]).toEqual([way, way, []]);
    expect(heroView.m_walk.scaleX, 'He faces left').toBeLessThan(0);

    // With his direction locked he goes right while still facing left, so the walk has to play
    // backwards. It is started just once, not anew in each frame.
    hero().lockDir = true;
    EventHub.inst.dispatch(Event.KeyDownEv, KeyCode.RIGHT);
    await pass(0.2);
    hero().lockDir = false;
    expect([hero().dir, backwards.mock.calls]).toEqual([UnitDir.D_LEFT, [[-1]]]);
  });

  test('has a bar that follows a hail of blows', async () => {
    const { page } = await watch({});
    const full = hero().hp;
    // The blows fall in ten successive frames. The bar has to move while they are still falling,
    // and rest exactly 10 below full a tenth of a second after the last.
    for (let blow = 0; blow < 10; blow++) {
      hero().doLose(1);
      await pass(1 / 60);
    }
    expect(page.m_hp.value).toBeLessThan(full);
    await pass(0.1);
    expect(page.m_hp.value).toBe(full - 10);
  });

  test('sees how much of his resource is left when his numbers change', async () => {
    const { page, heroView } = await watch({});
    hero().cost(10);
    // The new calculation announces the numbers again. Both bars must then keep the 10 that were
    // spent instead of jumping back to full.
    hero().calculate();
    for (const { m_sp: bar } of [page, heroView]) {
      expect([bar.value, bar.max]).toEqual([hero().maxSp - 10, hero().maxSp]);
    }
  });

  test('sees no new hearts when the run is over, though the next one has them all again', async () => {
    const { page } = await watch({});
    // Stands apart from the battle's own map data, so the test alone decides when the lives
    // change.
    const lives = new MapEventData();
    const has = (LoseCnt: number) => lives.update(create(MapDataSchema, { LoseCnt, MaxLoseCnt: 2 }));
    has(1);
    ModelBinding.bind(page, lives);
    expect(page.m_life.ctr_lose_cnt.selectedIndex).toBe(1);
    // The last life goes, the data of the next run brings two, and the run is quit, all without a
    // frame in between. The page has to stay at 0 hearts.
    has(0);
    has(2);
    lives.onQuit();
    expect(page.m_life.ctr_lose_cnt.selectedIndex).toBe(0);
  });

  test('greys the map for five seconds when he dies', async () => {
    const { map } = await watch({});
    strike(hero(), 1e6);
    // Five seconds after the blow the map is still grey; half a second later it no longer is.
    await pass(5);
    expect(map.grayed).toBe(true);
    await pass(0.5);
    expect(map.grayed).toBe(false);
  });

  test('sees the experience rise over him that he wins in this battle', async () => {
    // Won before the battle begins, so these 5 must not float up; only the 7 won during it do.
    await give('addres 100 5');
    const { map } = await watch({});
    expect(textsOn(map.popupRoot)).toEqual([]);
    await give('addres 100 7');
    expect(textsOn(map.popupRoot)).toEqual(['+7 18']);
  });
});

test('a shot hits with its point, is drawn where it is, and goes with its entity', async () => {
  const { combat, map } = await watch({ monsters: [1003], life: 100, distance: 170 });
  combat.pause = false;
  const shot = await waitFor(() => [...combat.world.flyMgr.units.values()].find(unit => !unit.effectNoScale));
  // The point of a scaled shot is the middle of its upper edge.
  expect(shot.collisionPoint).toEqual({ x: shot.width / 2, y: 0 });
  // The view is found by the place it shares with the shot, so this has to happen before more
  // frames pass.
  const view = map.effectRoot.children.find(child => child instanceof FlyCom && child.x === shot.entity.x);
  await pass(0.1);
  expect([view?.x, view?.y]).toEqual([shot.entity.x, shot.entity.y]);
  await waitFor(() => shot.entity.expired);
  expect(view?.disposed).toBe(true);
});

test('a line lasts as long as its clip', async () => {
  const { combat, map, monster } = await watch({ monsters: [1001] });
  const skill = new Skill(33000, hero());
  // Cast directly, as nobody attacks by himself in the paused battle.
  castLine(new CastIntent(skill, monster, combat.world), () => {});
  const [line] = combat.world.lineMgr.units.values();
  const view = map.effectRoot.children.find(child => child instanceof LineCom);
  const clip = view?.children[0] as MovieClip;
  // Clips run at 20 frames a second, so one of 30 frames makes the line last 1.5 seconds.
  expect(line.obj.maxDu).toBeCloseTo(clip.frameCount / 20);
  // The clip is stretched until its width equals the length of the line.
  expect(clip.width * clip.scaleX).toBeCloseTo(line.l);
});

test('drops show what they are and go to the hero; experience is not seen', async () => {
  const { combat, map } = await watch({});
  const resource = (Id: string) => create(RewardListItemSchema, { Type: 'resource', Id, Amount: 350n });
  // Three drops are made but only two are seen: the first is experience and gets no view, the
  // second is gold with its amount, and the last, without a reward, has an icon but no text.
  for (const reward of [resource('100'), resource('1'), null])
    combat.world.dropMgr.drop(reward, { x: 300, y: 300 }, hero());
  const shown = map.behindEffRoot.children.map(drop => (drop as DropCom).children[0] as UI_other_drop);
  expect(shown.map(drop => [drop.m_icon.url, drop.m_name.text])).toEqual([
    [ResourceMgr.resType2Icon(ResType.T_GOLD), '350'],
    ['icon/item/rs1003', ''],
  ]);
  combat.pause = false;
  await pass(4);
  expect(map.behindEffRoot.children).toEqual([]);
});

test('the switches of the settings leave only the fighters on the map', async () => {
  const switches = ['hideDmgPopup', 'hideNonDmgPopup', 'hideFlyEff', 'hideHitEff', 'hideIndicator'] as const;
  // The settings outlive this test, so the switches are turned off again at its end.
  for (const name of switches) SettingsMgr.inst[name] = true;
  const { combat, map, monster, page } = await watch({ monsters: [1101, 1003], life: 100, distance: 100 });
  await pass(1.5);
  combat.pause = false;
  const full = monster.hp;
  // Looks after every frame for 4 seconds, since a number or an effect that shows only briefly
  // would escape a single look at the end.
  for (let frame = 0; frame < 240; frame++) {
    await pass(1 / 60);
    // Only texts that begin with bare digits count as damage here; other popups may appear.
    expect([map.m_layer0.children, textsOn(map.popupRoot).filter(text => /^\d+ /.test(text))]).toEqual([
      [],
      [],
    ]);
    // Views of effects may exist as long as nothing is drawn in them.
    expect(map.effectRoot.children.filter(view => view.node.children.length > 0)).toEqual([]);
  }
  expect(combat.mside.playerChar?.hp).toBeLessThan(full);
  // What is not seen counts all the same.
  expect(page.m_btn_dps.title).not.toBe('0');
  for (const name of switches) SettingsMgr.inst[name] = false;
});

test('nothing floats up or sounds while the player looks at another tab', async () => {
  const { page, map } = await watch({});
  const playSound = vi.spyOn(SoundMgr.inst, 'playSound');
  // What happens while the page is hidden is dropped and not saved up: after its return only the
  // second popup and the second sound are there.
  page.hidden = true;
  hero().popupMgr.add('1', new Color());
  outside.sound('blow');
  page.hidden = false;
  hero().popupMgr.add('2', new Color());
  outside.sound('blast');
  expect([textsOn(map.popupRoot), playSound.mock.calls]).toEqual([['2 18'], [['blast']]]);
});

test('whoever turns to a battle that has gone on without him sees what happens from now on', async () => {
  // The other tab is opened first, so the battle begins and runs for 20 seconds without its page.
  await ended(home.turnTo(Tab.Role));
  const { combat } = startBrawl({ monsters: [1101, 1003], life: 100, distance: 50 });
  await pass(20);
  // Paused before the return, so no new popup can arise. Any text found then would be left over
  // from the time without the page.
  combat.pause = true;
  await ended(home.turnTo(Tab.Home));
  const { mapCom } = await waitFor(() => home.battleCom);
  expect(textsOn(mapCom.popupRoot)).toEqual([]);
});

test('the test window begins a battle by its sliders, but not a second one', async () => {
  const tips = readTips();
  async function enter(): Promise<TestBattleInfoWnd> {
    await ended(ScreenManager.inst.open(TestBattleInfoWnd));
    const window = await screenOf(TestBattleInfoWnd);
    // The sliders are moved before the last button enters the battle with their values.
    for (const button of [window.m_addBtn1, window.m_addBtn2, window.m_subBtn3, window.m_btn_enter])
      button.click();
    await pass(1);
    return window;
  }
  const ranks = () =>
    [...(CombatFlow.inst.combat?.oside.monsters.values() ?? [])].map(monster => monster.rare);
  // The window closes by itself once the battle has begun.
  expect((await enter()).disposed).toBe(true);
  expect(ranks()).toEqual([2, 2, 2, 2, 2, 2]);
  expect([home.battleCom?.m_title.text, home.battleCom?.m_level_pro.visible]).toEqual(['训练场', false]);
  await enter();
  // The second attempt only gives the tip that a battle is running, and the six monsters of the
  // first remain.
  expect([tips, ranks().length]).toEqual([[BATTLE_RUNS], 6]);
});
