/*
 * Takes statuses through their whole life on fighters in a test arena: they are given, renewed,
 * stacked, refused and ended, and then the owner's list, properties, colour and life are read.
 * Giving the id of a status that is already carried renews the same object, so a test can keep the
 * first result and read it again later. Time is moved on with `pass`, and warnings are collected
 * with `takeLog`. The shield cases put damage between the gifts, and the last cases read the text
 * that a status shows.
 */
import { describe, expect, it } from 'vitest';
import { TriggerTiming } from '../../../hero/skill/consts';
import { StatusComponent } from '../../world/stores';
import { DIZZY, RepeatType } from '../consts';
import { arena, enemy, friend, pass, statusRow, takeLog, useArena } from '../testing';
import { StatusDef } from './status_def';
import { StatusHb } from './status_hb';

useArena();

/**
 * The last cell is the whole amount here, since the third names no quantity. With VAL in the
 * third, as further down, it is a factor.
 */
const shieldOf = (size: number) => ({ shield_value: [['1', '0', '', '', String(size)]] });
const stacking = { repeat_type: RepeatType.Stack };

describe('a status', () => {
  it('changes its owner while it lasts, and leaves nothing behind', () => {
    const owner = friend();
    const own = owner.getCurrentDisplayColor();
    owner.gets({
      du: 1,
      color: '#ff000080',
      effect: [['glow', '2']],
      trigger_modify: [['BDM', '0', '0', '', '', '50', '0']],
    });
    const state = () => [
      owner.getPropVal('BDM'),
      owner.getCurrentDisplayColor(),
      owner.getAllStatusEffInfo().size,
    ];

    // Still 0.05 seconds short of the end, so everything is in force. The last two digits of the
    // colour are hexadecimal: 80 is an alpha of 128.
    pass(0.95);
    expect(state()).toEqual([150, { r: 255, g: 0, b: 0, a: 128 }, 1]);
    pass(0.2);
    expect([...state(), owner.sts]).toEqual([100, own, 0, []]);
  });

  // `repeat` hands the status to the new giver unless it stacks; then it returns early, with one
  // more stack and the first giver kept.
  it.each([
    ['Ignore', RepeatType.Ignore, 'second', 1],
    ['Overwrite', RepeatType.Overwrite, 'second', 1],
    ['Stack', RepeatType.Stack, 'first', 2],
  ] as const)('given again with %s lasts anew', (_, repeat_type, source, depth) => {
    const [owner, givers] = [friend(), { first: enemy(), second: enemy() }];
    const status = owner.gets({ du: 2, depth_max: 3, repeat_type }, givers.first);
    // Uses up half of the time, so that a `du` of 2 can only come from the renewal.
    pass(1);

    owner.gets(status.id, givers.second);

    expect([status.du, status.depth, status.from === givers[source]]).toEqual([2, depth, true]);
  });

  it.each([
    ['up to its cap', 2, 0, 2],
    ['as far as its source raises the cap', 2, 1, 3],
    ['from 0 and without end when it has no cap', 0, 1, 4],
  ])('stacks %s', (_, depth_max, bonus, depth) => {
    const [owner, id] = [friend(), statusRow({ ...stacking, depth_max })];
    owner.props.setValue('SK_ST_DEP', id, bonus);
    // With a cap the first gift already makes one stack. Without one it makes none, so five gifts
    // run through 0, 1, 2, 3, 4, and the bonus of 1 does not become a cap.
    expect([1, 2, 3, 4, 5].map(() => owner.gets(id).depth).at(-1)).toBe(depth);
  });

  it('is refused during its cooldown, beside one that excludes it, and when unknown', () => {
    const owner = friend();
    const add = (id: string) => StatusDef.add(id, owner, owner, 0, null, null, 1);
    const rare = statusRow({ cd: 3 });
    // 3 - 1 leaves a cooldown of 2 seconds, which `pass(2)` below uses up.
    owner.props.setValue('SK_ST_CD', rare, -1);
    // The order counts: the first gift starts the cooldown that refuses the second, and is still
    // carried when the third is refused for it.
    expect([rare, rare, statusRow({ exclude: [rare] }), 'unknown'].map(add)).toEqual([
      true,
      false,
      false,
      false,
    ]);
    expect(takeLog('warn')).toHaveLength(1);
    pass(2);
    expect(add(rare)).toBe(true);
  });

  it.each([
    ['buff', ['curse']],
    ['debuff', ['blessing']],
    ['curse', ['blessing']],
  ])('that overwrites "%s" takes that off', (word, kept) => {
    const owner = friend();
    owner.gets(statusRow({ type: 1 }, 'blessing'));
    owner.gets(statusRow({ type: 2 }, 'curse'));
    const { id } = owner.gets({ overwrite: [word] });
    // The new status stands ahead of the older one that stayed. `curse` is no word for a type, so
    // it is matched as an id.
    expect(owner.sts.map(status => status.id)).toEqual([id, ...kept]);
  });

  it('lasts as its source lengthens it, and not at all during a pause', () => {
    const [owner, id] = [friend(), statusRow({ du: 1 })];
    owner.props.setValue('SK_ST_DU', id, 2);
    const status = owner.gets(id);
    pass(1);
    // The empty object only satisfies the types. If the system were missing, nothing would be
    // paused and the check below would fail.
    Object.assign(arena.world.getSystem(StatusHb) ?? {}, { pause: true });
    // Of 1 + 2 = 3 seconds one is gone; these five would end the status if its time ran on.
    pass(5);
    expect(status.du).toBeCloseTo(2);
  });

  it('with a period acts at once and then at each, until it runs out', () => {
    const owner = friend();
    owner.gets({
      du: 2.5,
      trigger_timing: TriggerTiming.Interval,
      trigger_action: 1,
      trigger_fixed_value: [['0', 'BDM', '0', '1']],
    });
    // Runs well past the 2.5 seconds, so a hit after the end would show up.
    pass(4);
    expect(owner.hitTimes).toEqual([0, 1, 2.1]);
  });

  it('that ends itself on arrival stuns and tints nobody', () => {
    const owner = friend();
    const own = owner.getCurrentDisplayColor();
    statusRow({ color: '#ff0000', depth_max: 1, trigger_status: [['1', '0', '-1', '0']] }, DIZZY);

    // Its action at AddSt ends it before it has a stack or a tint. `owner` is null from then on,
    // which makes `begin` skip both and `addStatus` return before it reaches the controller again.
    StatusDef.add(DIZZY, owner, owner, 0, null, null, 1);

    expect([owner.sts, owner.entity?.getComData(StatusComponent)?.dizzy]).toEqual([[], false]);
    expect(owner.getCurrentDisplayColor()).toBe(own);
  });

  it.each(['PreStDepth', 'AftStDepth', 'DelSt'] as const)('acts at its own %s', moment => {
    const [owner, trace] = [friend(), statusRow()];
    // The cap of 1 is needed: only then does a new status get a stack, and with it the moments
    // before and after a change of depth.
    const row = {
      depth_max: 1,
      trigger_timing: TriggerTiming[moment],
      trigger_status: [['1', trace, '1', '0']],
    };
    const status = owner.gets(row);
    expect(!!owner.getStatus(trace)).toBe(moment !== 'DelSt');
    // DelSt is triggered while `owner` is still set, so the dying status can still give the trace.
    status.del();
    expect(owner.sts.map(({ id }) => id)).toEqual([trace]);
  });

  it('counts among each of its kinds, and refuses a colour that is none', () => {
    const { def } = friend().gets({ stype: '3|5, 3,x', color: 'ff0000' });
    // The second 3 is a duplicate and x does not read. The colour lacks its #, so there is no
    // tint.
    expect([def.stypes, def.tint, takeLog('warn').length]).toEqual([[3, 5], null, 1]);
  });
});

describe('a shield', () => {
  it('absorbs before life, is full again when renewed, and goes when it is used up', () => {
    const [owner, source] = [friend(), enemy()];
    const shield = owner.gets({ name: '盾', desc: '吸收伤害', ...shieldOf(100) });
    owner.doDmg(60, { source });
    expect(shield.def.getDetail(shield)).toBe('#cy盾#n\n吸收伤害\n#cy剩余护盾：40/100#n');

    owner.gets(shield.id);
    // The renewal made the shield 100 again, so 30 of the 130 reach life: 10000 - 30 = 9970. With
    // only the 40 that were left it would be 9910.
    owner.doDmg(130, { source });

    expect([owner.hp, owner.sts]).toEqual([9970, []]);
  });

  it('grows with its stacks, and at the cap only fills up', () => {
    const [owner, source] = [friend(), enemy()];
    const shield = owner.gets({ ...shieldOf(100), ...stacking, depth_max: 2 });
    const again = (damage: number) => {
      owner.doDmg(damage, { source });
      return [owner.gets(shield.id).shieldRemaining, shield.shieldMax];
    };
    // 100 - 30 = 70, and the second stack adds 100: 170 of 200. Then 170 - 150 = 20, and at the
    // cap one more base makes 120. Last, 110 + 100 is cut to 200.
    expect([again(30), again(150), again(10)]).toEqual([
      [170, 200],
      [120, 200],
      [200, 200],
    ]);
  });

  it.each([0, 1])('that is sized by a blow has its size from the first, with a cap of %d', depth_max => {
    const owner = friend();
    const id = statusRow({ depth_max, shield_value: [['1', '1', 'VAL', '', '0.5']] });
    owner.gets({ trigger_timing: TriggerTiming.AftDmg, trigger_status: [['1', id, '1', '0']] });
    // Half of 80 is 40. With a cap of 0 only `measure` sets the size; with 1 `growShield` works it
    // out again, so the value of the blow must reach both.
    owner.trigger(TriggerTiming.AftDmg, null, null, 80);
    expect(owner.getStatus(id)?.shieldRemaining).toBe(40);
  });
});

describe('the tooltip of a status', () => {
  it.each([
    ['the value and level that its source has', true, 0.25, '5级：提高25%'],
    ['no value when the source has none', true, 0, '5级：提高'],
    ['the bare text without a skill', false, 0.25, '$sklv级：提高'],
  ])('shows %s', (_, bySkill, value, text) => {
    const owner = friend();
    const skill = owner.learns({}, 9);
    const id = statusRow({ name: '名', desc: '$sklv级：提高{$value}%' }, `${skill.skId}_1`);
    owner.props.setValue('SDA', skill.skId, value * 100).setValue('SK_LEVEL', skill.skId, 5);
    const status = owner.gets(id, owner, bySkill ? skill : null);
    // Without a value the percent sign goes too, while `$sklv` stays as it is written when there
    // is no skill to give a level.
    expect(status.def.getDetail(status)).toBe(`#cy名#n\n${text}`);
  });
});
