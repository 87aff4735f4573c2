// Every table: the kind of each column, what it means, and what an empty cell holds where that is no plain nothing.
import {
  among,
  asText,
  career,
  color,
  effect,
  effectRows,
  effectWithDetails,
  element,
  flag,
  fraction,
  type Kind,
  list,
  matching,
  needed,
  npcItem,
  num,
  numberedPicture,
  optional,
  pair,
  picture,
  range,
  ref,
  rows,
  sound,
  template,
  text,
  textRef,
  whole,
} from './kinds';
import { change, prop, scaled, share, shieldSize, valueRate } from './properties';
import { certainReward, ownAffixes, parts, reward, rewardTable } from './rewards';
import { cast, condition, statusChange, timing } from './statuses';

/**
 * One column, read from several sides: row_types.ts writes kind.type and the note into the
 * generated interface, resources.ts asks kind.resources which files a cell names, and kind.check
 * judges a cell by itself and against the rows of other tables. Columns are made by col(), which
 * fills in what is left out.
 */
export interface Column {
  /**
   * Its type and its check must agree on the shape of a cell, since nothing compares them.
   * pair(num(1)), for example, is typed as a tuple of two numbers, and its check refuses both
   * [300] and [300, 200, 1].
   */
  readonly kind: Kind;
  /**
   * It becomes the doc comment above the column in the generated rows.ts, so it must not contain
   * the characters that end a comment. With '' the column gets no comment there.
   */
  readonly note: string;
  /**
   * As it is unknown, the compiler does not hold it against the kind: a pair needs a pair such as
   * [1, 1], and an effect a text such as 'none', which names no clip.
   */
  readonly empty: unknown;
}

/**
 * One table as the schema describes it. The note and the type of the ids go into the generated
 * interface, as its comment and as the type of `_id_`, while `gapless` and `needs` say which ids
 * must be there. Tables are made by table(), so that only what differs from its defaults has to be
 * written.
 */
export interface Table {
  /** What a row stands for. */
  readonly note: string;
  /** The type of its ids. */
  readonly ids: 'number' | 'string' | 'number | string';
  /** Its ids are 1, 2, 3 … without gaps. */
  readonly gapless: boolean;
  /** Ids that the game names by itself. */
  readonly needs: readonly (string | number)[];
  /**
   * The keys are written into the generated interface as they stand, without quotes and in this
   * order, so each must be a valid property name. A name that ends in a single digit also opens
   * its family to look-ups by number: from affix1 comes a member for `affix${number}`.
   */
  readonly columns: Readonly<Record<string, Column>>;
}

/**
 * Also the shape of the fragments `battle`, `strength` and `affix`, which several tables spread
 * into their own columns. Where a name occurs twice the later one wins, so a table that spreads a
 * fragment first can replace one of its columns by its own. A change to a fragment changes every
 * table that spreads it.
 */
type Columns = Record<string, Column>;

/**
 * A table that gives no `also` has numbers as ids, may have gaps and needs no particular row. Each
 * option stands alone: item_config sets `ids` and `needs` and keeps gapless false,
 * difficulty_config sets only gapless and keeps its number ids.
 */
function table(note: string, columns: Columns, also: Partial<Table> = {}): Table {
  // The order of the spread matters: `also` comes behind the defaults, so it can replace them, and
  // `columns` comes last, so that columns inside `also` would have no effect.
  return { note, ids: 'number', gapless: false, needs: [], ...also, columns };
}

/**
 * Without a third argument the empty value is that of the kind: 0 for numbers, '' for texts, []
 * for lists. It is not checked here, so whole(1, 20) brings 0 along although its check would
 * refuse a 0; where the range leaves out 0 and the column has a natural default, that is given, as
 * the 200 of `pro` in rift_config. Columns of one kind share the same empty array, which must
 * therefore not be changed in place.
 */
const col = (kind: Kind, note = '', empty = kind.empty): Column => ({ kind, note, empty });

/**
 * For tables whose rows are levels or steps counted from 1. Rules in rules.ts build on such
 * counting: the number of rows in world_config is taken as the number of stages, and that of
 * artisan_level plus one as the highest level, which a gap in the ids would make wrong.
 */
const gapless = { gapless: true };
/**
 * For tables with a row for each of the rarities or ranks 1 to 5. Unlike `gapless` it asks only
 * that these five are there and leaves open whether more rows follow. Columns that count rarities
 * up to 10, as those of gems do, are not covered by it.
 */
const rarities = { needs: [1, 2, 3, 4, 5] };

/**
 * A list of [kind, id, amount], all of them texts. ['item', 'CL0011', '5'] passes when item_config
 * has the row CL0011, while an amount of "5.5" or "-5" is refused, since only digits may stand
 * there. An empty cell is [], a price with no parts. The `cost` of skill and of dungeon_config is
 * not this column but a plain number of their own.
 */
const cost = col(parts, 'Price.');
/**
 * Each #TEXT_ with a number in it must have a row in text, text2 or text99, so a name can point to
 * a text that is kept there. An empty name passes; a kind that must not be empty is wrapped in
 * needed().
 */
const name = col(text);
/**
 * A plain text, whose braces are not looked at. The descriptions of skills, statuses and affixes
 * are of kind `template` instead, as theirs hold expressions in braces, and a brace left open
 * there is refused.
 */
const desc = col(text);
/**
 * For cells in rows of texts, where even numbers are written as strings. "-0.5" passes, a plain
 * -0.5 is refused because it is no text, and so is a cell that is empty or holds only spaces: a
 * zero has to be written as "0".
 */
const dec = asText(num());
/**
 * whole() starts at 0 unless told otherwise, so the lowest bound is given to let numbers below 0
 * pass: "-500" is right, "1.5" is not.
 */
const int = asText(whole(Number.MIN_SAFE_INTEGER));
/** -1 for all. */
const skillOrAll = asText(optional(ref('skill'), -1));
/**
 * The ids are texts even where they look like numbers: ['10800120'] is looked up, [10800120] is
 * refused before any look-up, because textRef() first asks for a text. The status table has both
 * sorts of ids, so one way of writing them serves for both.
 */
const statuses = list(textRef('status'));
/**
 * Numbers from 0 to 7. The check does not ask for an order, nor does it refuse a number that
 * stands there twice. What an empty list means is up to the column, and most notes read it as all
 * careers.
 */
const careers = list(career);
/**
 * Every entry must be the id of a row in equip_type, so -1 is refused here unless the table has
 * such a row; columns that need a word for "none" use typesOrNone.
 */
const equipTypes = list(ref('equip_type'));
/**
 * optional() lets -1 pass before ref() looks for a row. That keeps two cases apart: [] puts no
 * limit on the types, [-1] fits none of them. [12] still needs row 12 in equip_type.
 */
const typesOrNone = list(optional(ref('equip_type'), -1));
/**
 * Who moves comes from the caller, because skill.displacement counts it from 1 to 3 and
 * status.trigger_move from 0 to 2. Behind it stand the direction, a distance that is not below 0,
 * and whole milliseconds. All four cells are required, as texts: ['2', '1', '150', '300'] passes
 * for both, ['0', '1', '150', '300'] only for trigger_move.
 */
const moves = (who: Kind) => rows([asText(who), asText(whole(1, 7)), asText(num(0)), int]);
/**
 * An empty cell counts as 1, which changes nothing when multiplied; the 0 that num() brings along
 * would wipe out the value. A 0 written on purpose still passes the check, and a number below 0
 * does not.
 */
const factor = (note: string) => col(num(0), note, 1);

/** What all kinds of battle have in common. */
const battle: Columns = {
  map: col(ref('map_config'), 'Map on which it is fought.'),
  name: col(text, 'Title.'),
  diff: col(ref('difficulty_config'), 'Difficulty.', 1),
  key: col(whole(), 'Stamina that one attempt costs.'),
  npc_level: col(range, "Level of the monsters: the hero's, kept within the two."),
  npc_buff: col(statuses, 'Statuses with which every monster starts.'),
  player_buff: col(statuses, 'Statuses with which the hero starts.'),
  res: col(picture(''), 'Picture of the cards.'),
  npc: col(list(ref('npc_config')), 'Monsters of ordinary waves.'),
  boss: col(list(ref('npc_config')), 'Monsters of boss waves.'),
  boss_reward: col(list(rewardTable), 'Reward tables shown as possible drops.'),
};

/**
 * Spread into difficulty_config, rift_config and world_config, but not into adventure_config,
 * which takes only `battle`. Because of the squaring a small step weighs more than it looks: 1.5
 * works as 2.25 and 0.5 as 0.25, while the 1 of an empty cell stays 1. Rows of rift_config and
 * world_config also point to a difficulty through `diff`, and that row carries the same three
 * factors.
 */
const strength: Columns = {
  npc_mhp: factor("Factor of the monsters' life; battle and preview square it."),
  npc_bdm: factor("Factor of the monsters' damage; squared like the life."),
  npc_amr: factor("Factor of the monsters' armour; squared like the life."),
};

/** What one point of an affix gives, for equipment, runes and gems. */
const affix: Columns = {
  title: col(text, 'Word for names and lists; empty: the name of the first skill.'),
  desc: col(template),
  icon: col(numberedPicture('icon/rune/r'), 'Number of its picture.'),
  prop: col(prop, 'Property that it raises, as [key] or [key, sub-key].'),
  skill: col(list(ref('skill')), 'Passive skills that it gives.'),
  score: col(whole(), 'Score at the highest roll.'),
  force_int: col(flag, '1: whole numbers only.'),
};

/**
 * Both passes, battlepass_config and battlepass_gold_config, are described by this, so a column
 * added here appears in both. A reward is one text, such as "item:CL0011:5", whose id is looked up
 * in item_config; '' stands for no reward on that tier. Since the three names differ only in their
 * number, readers can also ask for `reward${tier}`.
 */
const passLevel = () =>
  table(
    'Pass level.',
    {
      reward1: col(reward, 'Free reward.'),
      reward2: col(reward, 'Reward of the advanced tier.'),
      reward3: col(reward, "Reward of the collector's tier."),
    },
    gapless,
  );

/**
 * For text, text2 and text99, which have to stay alike because a #TEXT_ with a number may be found
 * in any of the three. The texts themselves are checked the same way, so one that mentions another
 * needs that other one to exist.
 */
const textTable = () => table('Text id.', { cn: col(text) });

/** By rarity of the gem, 1 to 5. */
function byRarity(prefix: string, note: string): Columns {
  // byRarity('res', 'Gem energy for the next level') makes res1 to res5, and the note of res3 ends
  // in "at rarity 3.". The prefix must not end in a digit, or row_types.ts would not see the five
  // as one family. Through that family a reader can ask for `res${rarity}`, and gets undefined as
  // a possible answer, since the type covers numbers beyond 5 as well.
  return Object.fromEntries(
    [1, 2, 3, 4, 5].map(r => [`${prefix}${r}`, col(whole(), `${note} at rarity ${r}.`)]),
  );
}

/**
 * The key is the name of the table, from which row_types.ts also makes the name of its row type;
 * the order here is the order in rows.ts. Tables refer to each other by name through ref() and
 * textRef(), so their order does not matter, but the compiler does not notice a misspelt name, and
 * a renamed table must be renamed in every such call. Reward tables are looked up as info_reward_
 * with their id behind it, while a single entry, info_reward, describes their columns.
 */
export const schema: Readonly<Record<string, Table>> = {
  activity_config: table('Activity id, 1 to 99.', { sort: col(whole(), 'Order in its group.') }),
  activity_group: table('Group of activities.', { name: col(text, 'Title of the group.') }),

  adventure_config: table(
    '1 the gold adventure, 2 the dungeon adventure.',
    {
      ...battle,
      eventCnt: col(whole(1, 20), 'Waves.'),
      enchance: factor('Factor of the monsters in the preview of the gold adventure.'),
    },
    { needs: [1, 2] },
  ),
  adventure_dungeon_buff: table('Blessing of the dungeon adventure.', {
    sk: col(ref('skill'), 'Skill that it gives and whose icon, name and description stand for it.'),
    prop: col(prop, 'What one level adds to the hero.'),
    value: col(num(), 'How much of it.'),
    max: col(whole(1), 'Highest level.'),
    type: col(whole(1, 3), 'Look of its cell.'),
  }),
  adventure_dungeon_diffculty: table(
    'Difficulty of the dungeon adventure; one without a row is not offered.',
    {
      level: col(optional(ref('world_config')), 'Stage that must be passed.'),
      res: col(whole(), 'Gem energy for each won wave.'),
    },
    gapless,
  ),

  advert_config: table(
    'Advert point.',
    { name: col(text, 'Its name in the analytics.') },
    { needs: [1, 2, 3, 4] },
  ),
  artisan_level: table(
    'Artisan level.',
    { level: col(whole(), 'Role level needed for the next artisan level.'), cost },
    gapless,
  ),
  bag_level: table('Expansion of the bag.', { size: col(whole(), 'Places added in all.'), cost }, gapless),
  battlepass_config: passLevel(),
  battlepass_gold_config: passLevel(),
  battlepass_pay: table(
    '1 the advanced tier, 2 the collector’s tier.',
    { price: col(whole(), 'Coupons.') },
    { needs: [1, 2] },
  ),
  boardcast_config: table('Template of a broadcast.', { content: col(text, 'With {0} to {3}.') }, rarities),
  boss_config: table('Realm.', {
    hp_enchance: factor('Factor of the life.'),
    other_enchance: factor('Factor of everything else.'),
    res_enchance: factor('Factor of the rewards.'),
    wave_enchance: col(list(num(0)), 'Factor by wave.'),
    level: col(range, 'The second is used.'),
  }),

  career_level: table(
    'Career level.',
    { gold: col(whole(), 'Price of the next level.'), level: col(whole(), 'Role level needed for it.') },
    gapless,
  ),
  depot_level: table(
    'Size of the depot, in steps.',
    { size: col(whole(), 'Places after this step.'), cost },
    gapless,
  ),
  difficulty_config: table(
    'Difficulty.',
    { name, ...strength, res_reward: factor('Factor of the rewards.') },
    gapless,
  ),
  dungeon_config: table('Dungeon floor.', {
    level: col(range, 'The second is shown.'),
    time: col(whole(), 'Milliseconds.'),
    hp_enchance: factor('Factor of the life.'),
    other_enchance: factor('Factor of everything else.'),
    res_enchance: factor('Factor of the rewards.'),
    wave: col(whole(), 'Waves.'),
    npc: col(list(ref('npc_config'))),
    npc_amount: col(list(whole()), 'The first is used.'),
    boss_reward: col(list(rewardTable), 'Reward tables shown as possible drops.'),
    cost: col(whole(), 'Stamina.'),
  }),

  eff_conf: table(
    'Name of an effect; without row: pivot in the middle, scale unchanged, no turning, with streak.',
    {
      scale: col(pair(num(0)), 'Scale of the clip, [x, y].', [1, 1]),
      k_point: col(pair(fraction), 'Its pivot, [x, y].', [0.5, 0.5]),
      t_point: col(
        pair(num()),
        'Where a projectile hits, seen from its position: [along, across] in map units.',
        [0.5, 0.5],
      ),
      ban_rot: col(flag, '0: the clip turns with its flight.', 1),
      ban_motion: col(flag, '1: no streak behind it.'),
      k_frame: col(whole(), 'Frame of the clip at which its skill delivers.'),
    },
    { ids: 'string' },
  ),

  equip_config: table('Piece of equipment.', {
    type: col(ref('equip_type')),
    name,
    desc,
    res: col(picture('equip/', 'icon/equip/'), 'Its pictures.'),
    rare: col(list(whole(1, 5)), 'Rarities in which it exists.'),
    class: col(careers, 'Careers that may use it; empty: all.'),
    set: col(optional(ref('equip_set')), 'Its set, 0 none.'),
    dmg: col(num(0), 'Damage a second, for each level.'),
    amr: col(num(0), 'Armour, for each level.'),
    aps: col(num(0), 'Attacks a second.'),
    dmi: col(fraction, 'Damage increase.'),
    blc: col(fraction, 'Chance to block.'),
    blk: col(fraction, 'Share of the damage that a block takes off.'),
    asi: col(fraction, 'Attack speed increase.'),
    chc: col(fraction, 'Critical chance.'),
    affix1: col(ownAffixes, 'What its first affix can be.'),
    affix2: col(ownAffixes, 'The second.'),
    affix3: col(ownAffixes, 'The third.'),
    affix4: col(ownAffixes, 'The fourth.'),
    affix5: col(ownAffixes, 'The fifth.'),
    affix: col(ownAffixes, 'What any of them can be.'),
  }),
  equip_random_affix: table('Affix of equipment and runes; ids above 1000000 are special runes.', {
    ...affix,
    base_grow: col(num(0), 'Value for each level of the piece.'),
    base_percent: col(num(0), 'Value without level; one of the two is set.'),
    delta: col(num(0), 'Highest roll, 0.5: up to half more.'),
    rune_base_grow: col(num(0), 'Value as a rune, times the roll.'),
    rune_base_percent: col(num(0), 'The same as a share.'),
    group: col(whole(), 'Family of affixes, shown together.'),
    alias_grp: col(whole(), 'Affixes of one such group exclude each other; 0: only itself.'),
    refine: col(flag, '1: refining can bring it.'),
    banSplit: col(flag, '1: cannot be split off into a rune.'),
    equip_type: col(equipTypes, 'Types that can have it; empty: all.'),
    class: col(careers, 'Careers that can have it; empty: all.'),
    equip_level: col(whole(), 'Lowest level of the piece.'),
    affix1: col(typesOrNone, 'Types that can roll it at rarity 1; empty all, -1 none.'),
    affix2: col(typesOrNone, 'The same at rarity 2.'),
    affix3: col(typesOrNone, 'The same at rarity 3.'),
    affix4: col(typesOrNone, 'The same at rarity 4.'),
    affix5: col(typesOrNone, 'The same at rarity 5.'),
    extra1: col(equipTypes, 'Types whose previewed range is half more.'),
    extra2: col(equipTypes, 'The same, once more.'),
  }),
  equip_rare: table(
    'Rarity of a piece.',
    {
      harden_cost: col(parts, 'Price of one hardening.'),
      magically_cost: col(parts, 'Price of one re-roll.'),
      refine_cost: col(parts, 'Price of one refining.'),
    },
    rarities,
  ),
  equip_set: table('Equipment set.', {
    name,
    ...Object.fromEntries(
      [2, 3, 4, 5, 6].map(n => [`set${n}`, col(list(ref('skill')), `Skills with ${n} of its pieces worn.`)]),
    ),
  }),
  equip_type: table(
    'Type of equipment; 1 to 50 and 101 to 150 are weapons.',
    {
      name,
      posName: col(text, 'Name of its position.'),
      posNameNu: col(whole(1, 13), 'Position group, by which runes match pieces.'),
      pos: col(list(whole(1, 13)), 'Positions that it fits.'),
      clast: col(careers, 'Careers that may use it; empty: all.'),
      double: col(careers, 'Careers that may hold it in the off hand.'),
      twohand: col(flag),
      ban: col(equipTypes, 'Types that cannot be held beside it.'),
    },
    { needs: [12, 14, 105, 107] },
  ),
  equip_upgrade: table(
    'Upgrade level of a piece.',
    { value: col(fraction, 'What this level adds to every affix.', 0.02), cost },
    gapless,
  ),
  forge_config: table('Piece that can be forged.', {
    eqid: col(ref('equip_config')),
    rare: col(ref('equip_rare')),
    level: col(whole(1), 'Level of the piece.'),
    artisan_level: col(whole(1), 'Artisan level needed.'),
    forge_cost: cost,
  }),
  function_unlock: table('Stage after which a function opens.', {
    page: col(whole(1, 6), '1 shop, 2 enchanter, 3 exploration, 4 gems, 5 artisan, 6 rift.'),
  }),

  gem_config: table('100 x gem type + rarity.', {
    name,
    res: col(picture('gem/'), 'Its picture.'),
    rare: col(whole(1, 10)),
    pos: col(list(optional(whole(1, 13), -1)), 'Positions that it fits; -1: all.'),
  }),
  gem_level: table('Read by nothing.', {}),
  gem_level_new: table(
    'Gem level.',
    {
      ...byRarity('res', 'Gem energy for the next level'),
      ...byRarity('cost', 'Gem essence for the next level'),
      ...byRarity('eng', 'Gem energy back from a gem that was never upgraded'),
      ...byRarity('elite', 'Gem essence back from a gem that was never upgraded'),
      ...byRarity('echo', 'Echo value (1/10000 of vitality and main attribute)'),
    },
    gapless,
  ),
  gem_random_affix: table('Affix of gems.', {
    ...affix,
    base: col(num(0), 'Value for each level of the gem.'),
    gem_type: col(list(whole(1, 5)), 'Types of gems that can have it.'),
    gem_rare: col(list(whole(1, 10)), 'Rarities of gems that can have it.'),
    class: col(careers, 'Careers that can use it; empty: all. Only the server reads it.'),
  }),

  info_reward: table('Entry of a reward table, from 1.', {
    type: col(text, 'Kind of the reward.'),
    item: col(text, 'Its id.'),
    amount: col(list(whole(1), 1), 'How much of it.'),
    show: col(flag, '1: previews list it.'),
    odds: col(whole(0, 10000), 'Chance to draw it, in 1/10000; only the server reads it.'),
  }),
  item_config: table(
    'Item: two letters and four digits.',
    {
      name,
      desc,
      icon: col(picture('icon/item/'), 'Its picture.'),
      sort: col(whole(), 'Order in the bag.'),
      rare: col(whole(0, 6)),
      usable: col(
        matching(/^(REWARD|SELECT)?$/, 'a use'),
        '"REWARD" gives its reward table, "SELECT" lets the player choose.',
      ),
      selectable: col(whole(), 'How many entries the player chooses.'),
      reward: col(optional(rewardTable, ''), 'Its reward table.'),
      bonus_reward: col(certainReward, '[uses until it is certain, reward table], or empty.'),
    },
    { ids: 'string', needs: ['CL0011', 'BX0001', 'BX0002', 'BX0003', 'BX0004'] },
  ),
  jeweler_level: table('Level of the gem slots.', { cost }, gapless),
  mail_config: table('Type of mail.', { title: col(text, 'Replaces the title of every mail of the type.') }),
  map_config: table(
    'Map.',
    {
      size: col(pair(num(1)), '[width, height] in map units.'),
      out_size: col(pair(num(1)), 'The same with the surrounding picture.'),
      res: col(optional(picture(''), 'random'), 'Picture, or "random" for one of those of its portals.'),
      portals: col(
        list(picture('')),
        'Pictures of the places to which its portals lead; empty: of all maps.',
      ),
    },
    { needs: [9999] },
  ),
  newbie_gift: table('Tier of the first-recharge gift.', {}),

  npc_affix: table('Affix of monsters.', {
    name,
    rare: col(whole(1, 5), 'Lowest rank that draws it.'),
    skill: col(list(ref('skill')), 'Passive skills.'),
  }),
  npc_config: table(
    'Monster or summon.',
    {
      name,
      char: col(needed(npcItem), 'Figure in package npc.'),
      res: col(needed(npcItem), 'Idle clip.'),
      walkRes: col(npcItem, 'Walk clip.'),
      atkRes: col(npcItem, 'Attack clip.'),
      atkFrame: col(whole(), 'Frame of the clip at which an attack hits.'),
      scale: col(num(0), 'Size.', 1),
      cate: col(whole(1, 11), 'Kind of monster.'),
      elemental: col(element),
      ranged: col(whole(1, 2), '1 near, 2 far.', 1),
      mhp: col(num(0), 'Life, as a multiple of that of its level.'),
      dmg: col(num(0), 'Damage, likewise.'),
      amr: col(num(0), 'Armour, likewise.'),
      edr: col(num(0), 'Resistance, likewise.'),
      aps: col(num(0), 'Attacks a second.'),
      mov: col(num(0), 'Speed in map units a second.'),
      akr: col(num(0), 'Attack range in map units.'),
      aggroRange: col(num(0), 'Range in which it attacks.', 300),
      origin_skill: col(list(ref('skill')), 'Its skills, in slot order.'),
      flyEff: col(effect, 'Projectile of its attack; empty: by element.'),
      hitEff: col(effect, 'Hit effect of its attack; empty: by element.'),
      atk_sound: col(sound),
      hit_sound: col(sound),
      rare: col(whole(0, 5), 'Rank of a summon.'),
    },
    { needs: [1000] },
  ),
  npc_level: table(
    'Monster level.',
    {
      mhp: col(num(0.001), 'Life.'),
      dmg: col(num(0.001), 'Damage of one hit.'),
      amr: col(num(0.001), 'Armour.'),
      edr: col(num(0.001), 'Resistance.'),
    },
    gapless,
  ),
  npc_rare: table(
    'Rank of a monster.',
    {
      mhp: factor('Factor of the life.'),
      bdm: factor('Factor of the damage.'),
      amr: factor('Factor of the armour.'),
      rwd: factor('Factor of the reward.'),
      affix_cnt: col(whole(), 'Random affixes.'),
      scale: factor('Size.'),
    },
    rarities,
  ),
  offline_explore_config: table(
    'Exploration level.',
    { cost, reward: col(list(rewardTable), 'Reward tables that together make the yield of one hour.') },
    gapless,
  ),
  paragon_config: table('Talent node.', {
    type: col(whole(1, 4), 'Its page.'),
    max: col(whole(), 'Highest level, 0 none.'),
    class: col(careers),
    icon: col(picture('')),
    title: col(text),
    value1: col(num(), 'What one point adds.'),
    value2: col(num(), 'The same as a share.'),
    prop: col(prop),
  }),
  purchase_diamond: table('Pack of jade.', {
    icon: col(picture('')),
    needRecharge: col(whole(), 'Yuan paid before it is shown.'),
    price: col(whole(), 'Coupons; only the server reads it.'),
    jade: col(whole(), 'What it holds; only the server reads it.'),
  }),
  recharge: table('Pack of coupons.', {
    icon: col(picture('')),
    desc: col(text, "The pack's name."),
    coupon: col(text, 'Its description.'),
    price: col(whole(), 'Yuan; only the server reads it.'),
    amount: col(whole(), 'Coupons; only the server reads it.'),
  }),
  rift_buff: table('Blessing of the rift.', {
    sk: col(ref('skill'), 'Passive skill of the hero on every floor.'),
  }),
  rift_config: table(
    'Rift floor.',
    {
      ...battle,
      ...strength,
      pro: col(whole(1), 'Progress that calls the boss.', 200),
      time: col(whole(1), 'Seconds.', 600),
    },
    gapless,
  ),
  rune_compose: table(
    'Rarity of a rune.',
    { compose: col(parts, 'Price of composing.'), lock: col(whole(), 'Lock keys that protect it.') },
    rarities,
  ),
  rune_refine: table('Rarity of a rune.', { refine: col(parts, 'Price of one refining.') }, rarities),

  shop_goods: table('Offer, 1 to 999999.', {
    reward: col(reward),
    price: col(reward, 'What one costs.'),
    dynamic_price: col(reward, 'The same for each role level, where there is no price.'),
    showLevel: col(whole(), 'Stage that must be passed for it to show.'),
    isGift: col(flag),
    isGoods: col(flag),
    isEquip: col(flag),
    group: col(whole(0, 1), "0 the shop, 1 the enchanter's."),
    sort: col(whole()),
    career: col(career, '0: all.'),
    discount: col(num(0, 10), 'Shown with 折, 0 none.'),
    limit: col(whole(0, 4), '0 none, 1 daily, 2 weekly, 3 monthly, 4 once; only the server reads it.'),
    cnt: col(whole(), 'Purchases in that time; only the server reads it.'),
    ad: col(optional(ref('advert_config')), 'Advert point that pays for it; only the server reads it.'),
  }),

  skill: table(
    'Skill; a main skill is a multiple of 1000, its sub-skills lie in the same thousand.',
    {
      name,
      desc: col(template),
      icon: col(picture('')),
      gname: col(text, 'Name of the group.'),
      type: col(whole(1, 2), '1 active, 2 passive.', 1),
      stype: col(whole(0, 5), '1 basic, 2 advanced, 3 ultimate, 4 support, 5 special.'),
      group: col(whole(), 'Skill group; 0 for all that a player cannot choose.'),
      class: col(career),
      unlock: col(whole(), 'Role level at which it opens.'),
      parent: col(optional(ref('skill')), 'Main skill of a sub-skill.'),
      bind: col(list(ref('skill')), 'Passive skills that come with it.'),
      cost: col(num(), 'Resource.'),
      cd: col(num(0), 'Cooldown in seconds.'),
      gcd: col(whole(0, 3), 'Cooldown group.'),
      apscd: col(whole(), 'Above 0: the cooldown follows the attack speed.'),
      aps_rate: col(num(0), 'Factor of that cooldown when above 0.'),
      dmg: col(scaled([text], [dec]), '[unread, property, sub-key, rate]; property "0": the rate itself.'),
      heal: col(scaled([text], [dec]), 'Likewise.'),
      elemental: col(element, "0: the caster's."),
      ranged: col(whole(0, 2), "0: the caster's."),
      rph: col(num(0), 'Share of life on hit, 0 counts as 1.'),
      target_type: col(
        among(0, 100, 101, 102, 103, 210, 220),
        '100 own side, 101 the same without the caster, 102 the caster, 103 the hero, 210 enemies, 220 any.',
        210,
      ),
      target_cnt: col(whole(), 'Highest number of targets.', 1),
      lockTar: col(flag, '1: counts for the distance that the hero keeps.'),
      outCombat: col(flag, '1: also cast out of combat.'),
      rangeType: col(whole(0, 2), '0 the target, 1 a circle, 2 along a line.'),
      rangeSize: col(num(0), 'Radius of the circle or half width of the line.'),
      originRange: col(num(0), 'Cast range when above 0,'),
      castRange: col(num(), 'else this is added to the attack range.'),
      multi_dis: col(num(0), 'Radius in which falling objects scatter.'),
      limit_status: col(statuses, 'Statuses that forbid casting.'),
      tar_limit_status: col(statuses, 'Statuses that forbid being its target.'),
      pre_self_status: col(statuses, 'Put on the caster before the hit,'),
      self_status: col(statuses, 'with it,'),
      aft_self_status: col(statuses, 'after it.'),
      first_tar_status: col(statuses, 'Put on the first target at each execution.'),
      pre_tar_status: col(statuses, 'Put on every target before the hit,'),
      tar_status: col(statuses, 'with it,'),
      aft_tar_status: col(statuses, 'after it.'),
      exec: col(whole(), 'Extra executions.'),
      interval: col(num(1), 'Milliseconds between them.', 100),
      exec_rep: col(flag, '1: they prefer new targets.'),
      waves: col(whole(), 'Waves of falling objects.'),
      hits: col(whole(), 'Hits of a projectile, 0 counts as 1.'),
      fly_speed: col(num(0), 'Map units a second, 0 counts as 400.'),
      fly_interval: col(num(0), 'Milliseconds between pulses on its way, 0 none.'),
      fly_ease: col(whole(0, 3), 'Course of the projectile.'),
      spread_ang: col(num(0, 360), 'Degrees of the fan of spread arrows.'),
      dynamic_return: col(flag, '1: spread arrows return.'),
      bounce: col(list(dec, 4), '[repeats, chains, share of the damage, radius (0: 200)], or empty.'),
      cddec: col(rows([skillOrAll, asText(whole(1))]), '[skill or -1 for all, seconds]'),
      spadd: col(
        rows([asText(among(-1, 1, 2, 3, 4, 5, 6, 7)), asText(whole(1))]),
        '[career whose resource it is, -1 all; amount]',
      ),
      summon: col(
        rows([asText(ref('npc_config')), asText(whole(1)), dec]),
        '[monster, count, seconds (0: no end)]',
      ),
      displacement: col(
        moves(whole(1, 3)),
        '[1 caster 2 target 3 from the main target; direction; distance; milliseconds]',
      ),
      effect_res_cast: col(effectWithDetails, '[effect, "1" = behind]'),
      effect_res_tar: col(
        effectWithDetails,
        '[effect, "1" = behind, any text = once a cast]; empty: by element.',
      ),
      effect_res_fly: col(effect, 'Projectile; empty: by element.', 'none'),
      effect_res_line: col(effectWithDetails, '[effect, repeats of the picture]'),
      effect_res_global: col(effect, 'Shown on every target at the start.'),
      effect_res_enter: col(effect, 'Falling object.'),
      sound_cast: col(sound),
      sound_hit: col(sound),
      ban_eff_scale: col(flag, '1: effects keep their size.'),
      ban_action: col(flag, '1: no attack movement.'),
      ban_indicator: col(flag, '0: telegraphs are drawn.', 1),
    },
    { needs: [10010, 10020, 10150] },
  ),
  specialize: table('Place in a specialization tree.', {
    skill: col(ref('skill'), 'Sub-skill.'),
    layer: col(whole(1, 5)),
    max: col(whole(1), 'Points.'),
    career_level: col(whole(), 'Role level needed.'),
    icon: col(picture(''), "Empty: the skill's."),
  }),
  status: table(
    'Status. Those of a skill are its id, then id + "_1", "_2" … without gaps.',
    {
      name,
      desc: col(template),
      icon: col(picture(''), 'Without icon it is not shown.'),
      du: col(num(0), 'Seconds, 0 for ever.'),
      cd: col(num(0), 'Least seconds between two actions and two gains; period of an interval status.'),
      type: col(whole(1, 2), '1 buff, 2 debuff.', 1),
      stype: col(matching(/^(\d+(\|\d+)*)?$/, 'a list of kinds'), 'Kinds of status, "1|3".'),
      depth_max: col(whole(), 'Highest stack.'),
      repeat_type: col(whole(0, 2), 'Gained again: 1 refresh, 2 stack.', 1),
      exclude: col(statuses, 'Refused while one of these is carried.'),
      overwrite: col(
        list(optional(optional(textRef('status'), 'buff'), 'debuff')),
        'Taken off first; also "buff", "debuff".',
      ),
      trigger_timing: col(timing, 'When it acts; 101 when gained, 999 every period.', 101),
      multiple: col(flag, '0: its result is added to the value in question, 1: value x (1 + result).'),
      effect: col(effectRows, '[effect, place 1 top 2 body 3 bottom, "1" = behind]'),
      effect_play_timing: col(whole(1, 3), '1 while it lasts, 2 when it acts, 3 when gained.', 1),
      color: col(color, 'Tint.'),
      shield_value: col(
        shieldSize,
        'Rows [who, kind, key, sub-key, rate], multiplied: makes it a shield of that size.',
      ),
      value_rate: col(valueRate, 'The same: factor of everything below.'),
      trigger_action: col(
        among(0, 1, 2, 3, 4, 5, 6, 7, 9, 10),
        '1 to 6 damage of that element, 7 of the skill’s, 9 loss of life, 10 healing.',
      ),
      trigger_tar: col(whole(0, 3), 'Damages 1 the carrier, 2 the target, 3 the other’s fighter.'),
      trigger_fixed_value: col(share, 'Rows [who, key, sub-key, rate], added up.'),
      trigger_value: col(share, 'The same, multiplied.'),
      trigger_modify: col(change, '[attribute, its sub-key, kind, key, sub-key, rate, limit]'),
      trigger_skill: col(
        cast,
        '[1 skill, 2 the same again, 3 the slotted skill of that stype; id; 0 same target, 1 nearest]',
      ),
      trigger_status: col(
        statusChange,
        '[who, status or "0" for itself, 1 adds -1 removes, number of stacks instead]',
      ),
      trigger_sp: col(
        scaled([int], [dec, asText(flag)]),
        '[career, 0 own; key; sub-key; amount; 1 = share of the maximum]',
      ),
      trigger_cd: col(
        scaled([optional(skillOrAll, '0')], [dec]),
        '[skill, -1 all, 0 the acting one; key; sub-key; seconds]',
      ),
      trigger_move: col(
        moves(whole(0, 2)),
        '[0 source 1 carrier 2 target; direction; distance; milliseconds]',
      ),
      trigger_odd: col(
        scaled([], [int]),
        '[key, sub-key, rate]: chance in 1/10000, key "0" = the rate itself.',
      ),
      trigger_cond: col(condition, '[condition, parameter, second parameter]; all must hold.'),
    },
    { ids: 'number | string', needs: ['dizzy', '10800120'] },
  ),
  summon_level: table('Level of a summon.', { dmg: col(num(0), 'Factor of its damage.') }, gapless),
  tavern_quest: table(
    'Task; row 1 also holds the rewards of the bounty.',
    {
      desc: col(text, 'With {0} for the target count.'),
      reward: col(list(reward)),
      event: col(
        matching(/^(wave|sell|upgrade|stage)$/, 'an event'),
        'What counts; only the server reads it.',
      ),
      cnt: col(whole(1), 'How often; only the server reads it.'),
    },
    { needs: [1] },
  ),
  vip_config: table('Privilege.', {
    value: col(whole(), 'Days in its name.'),
    price: col(whole(), 'Coupons; only the server reads it.'),
    buff: col(whole(), 'Kind of buff; only the server reads it.'),
  }),

  world_config: table(
    'Stage.',
    {
      ...battle,
      ...strength,
      eventCnt: col(whole(1), 'Waves.'),
      npc_amount: col(whole(), 'Monsters of a full wave.'),
      time1: col(whole(1), 'Seconds for the first star,'),
      time2: col(whole(1), 'for the second,'),
      time3: col(whole(1), 'for the third.'),
      rwd1: col(parts, 'Reward of the first star box,'),
      rwd2: col(parts, 'of the second,'),
      rwd3: col(parts, 'of the third.'),
    },
    gapless,
  ),
  world_event: table('Event of a wave.', {
    ...Object.fromEntries(
      [1, 2, 3, 4, 5].map(rank => [
        `npc_rare${rank}`,
        col(
          list(num(0), 2),
          `Monsters of rank ${rank} as a share of the amount: [], [0.5] or between [0.5, 0.75].`,
        ),
      ]),
    ),
    npc_rate: factor('Strength.'),
    rate_grow: col(num(0), 'Growth of the strength with each wave.'),
    amount_grow: col(num(0), 'Growth of the amount with each wave.'),
    cd: col(num(0), 'Rest afterwards in seconds.'),
    npc: col(list(ref('npc_config')), 'Own monsters in place of the pool.'),
  }),

  text: textTable(),
  text2: textTable(),
  text99: textTable(),
};
