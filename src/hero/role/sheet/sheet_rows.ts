// How each of the hero's numbers is put before the player: its value, and what its help button explains.
import type { PlayerChar } from '../../../battle/hero/player_char';
import { resourceOf } from '../../../battle/skills/resource';
import { SkillDef } from '../../../battle/skills/skill_def';
import { formatStr } from '../../../core/misc/values';
import { Player } from '../../../core/player/player';
import type { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EquipPos } from '../../../equipment/equip/positions';
import { duration } from '../../../framework/text';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import { type Career, getCareerName } from '../career';
import { ElementType, getElementalName } from '../kinds';
import { Leader } from '../leader';
import { PropDict } from '../prop_dict';
import { getMainAttr } from '../stats';

/**
 * One line of the sheet, with its value already formatted as text.
 */
export interface SheetRow {
  readonly value: string;
  /** Makes the help of the description that the row carries; without it, the help is that description. */
  help?(description: string): string;
}

type Rows = Record<string, SheetRow>;
type Form = (value: number) => string;

/**
 * Only shown beside the level; it limits nothing here.
 */
const MAX_LEVEL = 100;
const MAX_SHOWN_APS = 10;
/** Before a value whose help breaks it down. */
const MARK = '▪';
const { PHY, ICE, FIRE, LIGHT, ROTE, SEC } = ElementType;
const ELEMENTS = [PHY, ICE, FIRE, LIGHT, ROTE, SEC];

const integer: Form = value => String(Math.round(value));
const tenths: Form = value => value.toFixed(1);
/**
 * Takes a share, not a percentage: 0.07 becomes `7.0%`.
 */
const percent: Form = value => `${tenths(100 * value)}%`;
/**
 * Caps what is shown, not the property itself: 12 attacks a second read `10.00`.
 */
const perSecond: Form = value => Math.min(value, MAX_SHOWN_APS).toFixed(2);

/** Properties that are shown as they are, by their form. */
const plainRows: readonly (readonly [Form, string])[] = [
  [integer, 'MHP MOV TRS AKR'],
  [tenths, 'RPS RPH RPK'],
  [percent, 'BLK BLC DGC HPI PTI HLI DMI CTR DMR CSR RMR EXI MFC GDI MOI HTC BKA ARI ARR'],
];

/** Shares that single skills have more of, each with the property that says how much more. */
const perSkillKeys = {
  ASI: 'SK_APS',
  CHC: 'SK_CHC',
  CHD: 'SK_CHD',
  AOC: 'SK_AOC',
  AOE: 'SK_AOE',
  SDI: 'SDI',
  SKE: 'SKE',
  CDR: 'CDR',
};

/** The rows by their names, with the numbers that the hero has now. */
export function sheetRows(hero: PlayerChar): Rows {
  // The help functions run later, at a click. They read this copy, so they explain the numbers on
  // display even if the hero's properties have changed since.
  const props = hero.props.clone();
  // Here the key is both the name of the row and the name of the property.
  const plain = plainRows.flatMap(([form, keys]) =>
    keys.split(' ').map(key => [key, { value: form(props.getNumber(key)) }]),
  );
  // On equal names a later spread replaces an earlier one, so a new row needs a name that none of
  // the others uses.
  return {
    ...Object.fromEntries(plain),
    ...basicRows(hero),
    ...attributeRows(props),
    ...weaponRows(hero, props),
    ...damageRows(props),
    ...defenceRows(hero.level, props),
    ...resourceRows(hero.career, props),
  };
}

/**
 * Name and levels come from the given hero, but id, game time and echo from the singletons of the
 * logged-in player. The rows fit together only for his own hero.
 */
function basicRows({ career, level, plevel }: PlayerChar): Rows {
  const unrated = { value: '--' };
  return {
    UID: { value: String(Player.inst.uid ?? '') },
    CRR: { value: getCareerName(career) },
    LVL: { value: `${level}(${MAX_LEVEL})` },
    PLV: { value: String(plevel) },
    GT: { value: duration(Leader.inst.gameTime, 'brief') },
    ECO: { value: integer(GemMgr.inst.echoVal) },
    IDX_1: unrated,
    IDX_2: unrated,
    IDX_3: unrated,
  };
}

function attributeRows(props: PropDict): Rows {
  const rows: Rows = {};
  for (const key of ['STR', 'DEX', 'INT', 'VIT']) {
    const value = integer(props.getNumber(key));
    // The help puts the shown, rounded value into the placeholder of the description.
    rows[key] = { value, help: description => formatStr(description, value) };
  }
  return rows;
}

function weaponRows(hero: PlayerChar, props: PropDict): Rows {
  // Half the main attribute is the bare damage per second, as in `calcBase`; it is 0 for a career
  // without a main attribute.
  const halfAttr = getMainAttr(hero.career, props) / 2;
  const explain = (description: string, aps: number, weapon: Equip | null, hit: string, second: string) => {
    // Turns damage per second into damage per hit: a main attribute of 12 gives 6 a second, which
    // at 1.5 attacks is 4 a hit. The check keeps an attack speed of 0 from showing as `Infinity`.
    const fromAttr = aps > 0 ? halfAttr / aps : 0;
    // Divides without a check of its own, because `weaponAt` returns only pieces with an attack
    // speed above 0.
    const fromWeapon = weapon ? weapon.getEqDps() / weapon.APS : 0;
    const parts = [fromAttr, fromWeapon, props.getNumber(hit)].map(integer);
    return `${formatStr(description, ...parts)}\n秒伤：${integer(props.getNumber(second))}`;
  };
  return {
    BDM: {
      value: integer(props.getNumber('BDM')),
      // The main hand is explained with the hero's attack speed, the off hand below with that of
      // the weapon itself.
      help: text => explain(text, props.getNumber('APS'), weaponAt(EquipPos.MainHand), 'BDM', 'DPS'),
    },
    ODM: {
      value: weaponAt(EquipPos.OffHand) ? integer(props.getNumber('ODM')) : '0',
      help: text => {
        // Looked up at the click, unlike the properties, so the help follows a weapon changed
        // while the window is open.
        const weapon = weaponAt(EquipPos.OffHand);
        return weapon ? explain(text, weapon.APS, weapon, 'ODM', 'ODS') : '副手武器未装备';
      },
    },
    APS: { value: perSecond(hero.getAps(true)) },
    APS_OFF: { value: perSecond(hero.getAps(false)) },
  };
}

/** What is worn there, if the hero can strike with it. */
function weaponAt(pos: EquipPos): Equip | null {
  const piece = EquipMgr.inst.pos2Equip.getValue(pos);
  // A piece without attack speed counts as an empty hand, which also lets callers divide by `APS`.
  return piece && piece.APS > 0 ? piece : null;
}

function damageRows(props: PropDict): Rows {
  const penetration = '降低目标抗性减伤比例，超出的部分无效，超出的部分可提升伤害，最多提升100%。';
  const rows: Rows = {
    EDM: bySkill(props, 'EDM', props.getNumber('EDM'), integer),
    EDI: byElement(props, 'EDI', '提高各类元素伤害', '加成'),
    BKE: byElement(props, 'BKE', penetration, '穿透'),
  };
  // The first key names the row and its base value, the second the property with the extras per
  // skill. Where both are the same, as for `CDR`, one property holds both.
  for (const [key, perSkill] of Object.entries(perSkillKeys)) {
    rows[key] = bySkill(props, perSkill, props.getNumber(key), percent);
  }
  return rows;
}

/** A value that holds for all skills; the help lists those to which the property `key` adds something. */
function bySkill(props: PropDict, key: string, base: number, form: Form): SheetRow {
  const extras = props.getValue(key);
  // A property that is no `PropDict` has no entries per skill and gives no lines. Entry `0`
  // belongs to no single skill and is skipped, as are ids without a definition.
  const lines = (extras instanceof PropDict ? extras.keys : []).flatMap(skId => {
    const def = skId === '0' ? null : SkillDef.getSkillDef(Number(skId));
    // Shows the total for the skill, not the extra: a base of 0.07 and an extra of 0.03 read
    // `10.0%`. The sum is formed before rounding.
    return def ? `${def.name}: ${form(base + props.getNumber(key, skId))}` : [];
  });
  return { value: MARK + form(base), help: description => `${description}\n${lines.join('\n')}` };
}

function byElement(props: PropDict, key: string, heading: string, word: string): SheetRow {
  const base = props.getNumber(key);
  // Each line is the general value plus that of the element: 0.1 in general and 0.25 for ice give
  // `35.0%`. An element without an entry shows the general value.
  const lines = ELEMENTS.map(
    element => `${getElementalName(element)}${word}：${percent(base + props.getNumber(key, element))}`,
  );
  return { value: MARK + percent(base), help: () => [heading, ...lines].join('\n') };
}

function defenceRows(level: number, props: PropDict): Rows {
  // The parts from which `calcTransProps` makes total life: vitality 8, 20 added life and an
  // increase of 0.5 read 80, 20 and `50.0%`, and stand for (80 + 20) * 1.5 = 150. The factor 10
  // must stay the same in both places.
  const life = [
    `体能转化：${integer(10 * props.getNumber('VIT'))}`,
    `生命提高：${integer(props.getNumber('MHP'))}`,
    `生命加成：${percent(props.getNumber('HPI'))}`,
  ];
  const resistance = props.getNumber('EDR');
  const rows: Rows = {
    THP: { value: integer(props.getNumber('THP')), help: () => life.join('\n') },
    DDM: { value: `-${integer(props.getNumber('DDM'))}` },
    AMR: reduction(props.getNumber('AMR'), level),
    EDR: reduction(resistance, level),
  };
  // An element's row includes the general resistance: 50 in general and 100 for the element show
  // 150.
  for (const element of ELEMENTS) {
    rows[`EDR_${element}`] = reduction(resistance + props.getNumber('EDR', element), level);
  }
  return rows;
}

/** Armour or a resistance; the help tells what it keeps off of an enemy of the hero's level. */
function reduction(value: number, level: number): SheetRow {
  // At level 1 a value of 50 keeps off 50 / (50 + 50), a half. A negative value leaves the divisor
  // at 50 per level, so -25 gives -50%, which is more damage taken; without the `Math.max`, -50
  // would divide by zero.
  const share = value / (Math.max(0, value) + 50 * level);
  // The description takes the level first, then the percentage without its sign.
  return { value: integer(value), help: text => formatStr(text, level, (100 * share).toFixed(2)) };
}

function resourceRows(career: Career, props: PropDict): Rows {
  // Careers keep their resource under different properties, so the keys are looked up. The
  // reduction adds the career's own to the general `RCR`: 0.1 and 0.05 show `15.0%`.
  const keys = resourceOf(career);
  return {
    FRY: { value: integer(props.getNumber(keys.max)) },
    FPS: { value: tenths(props.getNumber(keys.perSecond)) },
    FCR: bySkill(props, 'SK_RCR', props.getNumber(keys.reduction) + props.getNumber('RCR'), percent),
  };
}
