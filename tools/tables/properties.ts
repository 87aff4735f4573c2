// Which properties a fighter has, what their sub-keys are, and the cells that name them.
import { asText, type HasRow, type Kind, num, rows, text, whole } from './kinds';

const words = (list: string): string[] => list.trim().split(/\s+/);

/** Properties that are one number. */
const plain = new Set(
  words(`
    STR DEX INT VIT BDM ODM DPS ODS ADM DMI APS ASI HTC CHC CHD AOC AOE AOR BKA SMD SMA GCD AMR BLK BLC DGC
    TRS DDM DMR CTR RMR CSR AGC THP MHP HPI RPS RPH RPK HLI RCR FRY FPS FRC SPT SPS SPC MAN MPS MNC EXI GDI
    MFC MOV MOI AKR CUR_HP CUR_FRY CUR_SPT CUR_MAN LOS_HP EQ_SET_SUB`),
);

const isElement = (sub: string): boolean => /^[0-6]$/.test(sub);
const isAll = (sub: string): boolean => sub === '0';
const isSkill = (sub: string, hasRow: HasRow): boolean => hasRow('skill', sub);
const isSkillOrAll = (sub: string, hasRow: HasRow): boolean => isAll(sub) || isSkill(sub, hasRow);
const isStatus = (sub: string, hasRow: HasRow): boolean => hasRow('status', sub);

/** Properties that are a number for each sub-key, with the test of their sub-keys. */
const mapped = new Map<string, (sub: string, hasRow: HasRow) => boolean>(
  (
    [
      [isElement, 'EDI BKE EDR'],
      [isAll, 'ARI ARR'],
      [isSkillOrAll, 'SDI EDM SKE CDR SK_CHC SK_CHD SK_AOC SK_AOE SK_BCNT SK_SU_CNT SK_SU_DU'],
      [isStatus, 'SK_ST_DU SK_ST_DEP SK_ST_CD'],
      [
        isSkill,
        `SDA SK_GCD SK_APSCD SK_APS SK_SP SK_CD SK_RSP SK_ETYPE SK_TCNT SK_EXEC SK_WAVE SK_INT SK_FINT SK_BREP
         SK_BDMG SK_BRNG SK_SU_ID SK_DMG_RATE SK_TAR_ST SK_LEVEL SK_RNG SK_SIZE SK_APS_RATE SK_FLY_SPEED SK_DIS
         SK_HITS SK_RCR SK_SPR_ANG SK_MUL_DIS`,
      ],
    ] as const
  ).flatMap(([test, keys]) => words(keys).map(key => [key, test] as const)),
);

/** What formulas can read of a fighter or a moment besides its properties. */
const quantities = new Set(words('LVL PLV CD COST APS EQ_RARE MAIN VAL GEM DIST LOST_HP TAR FRIEND'));

/** A plain property written under a sub-key of its own would become a map and lose its number. */
function wrongProperty(key: string, sub: string, hasRow: HasRow): string | null {
  if (plain.has(key)) return sub === '0' || sub === '' ? null : `property ${key} has no sub-key "${sub}"`;
  const test = mapped.get(key);
  if (!test) return `there is no property "${key}"`;
  return test(sub, hasRow) ? null : `property ${key} has no sub-key "${sub}"`;
}

const wrongQuantity = (key: string, sub: string, hasRow: HasRow): string | null =>
  quantities.has(key) ? null : wrongProperty(key, sub, hasRow);

/** The two cells behind the kind of a value: unused, a quantity, or a status and whether its stacks count. */
function wrongSource(kind: string, key: string, sub: string, hasRow: HasRow): string | null {
  if (kind === '0') return null;
  if (kind === '2') return hasRow('status', key) ? null : `status has no row "${key}"`;
  return wrongQuantity(key, sub, hasRow);
}

const who = asText(whole(0, 2));
const dec = asText(num());

/** A property as [key] or [key, sub-key]; empty for none. */
export const prop: Kind = {
  type: 'readonly string[]',
  empty: [],
  check(value, hasRow) {
    if (!Array.isArray(value) || value.length > 2) return `${JSON.stringify(value)} is not a property`;
    return value.length === 0 ? null : wrongProperty(`${value[0]}`, `${value[1] ?? ''}`, hasRow);
  },
};

/** [who, kind, key, sub-key, rate] */
export const formula = rows([who, asText(whole(0, 2)), text, text, dec], 5, ([, kind, key, sub], hasRow) =>
  wrongSource(`${kind}`, `${key}`, `${sub}`, hasRow),
);

/** [who, key, sub-key, rate] */
export const share = rows([who, text, text, dec], 4, ([, key, sub], hasRow) =>
  wrongProperty(`${key}`, `${sub}`, hasRow),
);

/** [attribute, its sub-key, kind, key, sub-key, rate, limit] */
export const change = rows(
  [text, text, asText(whole(0, 4)), text, text, dec, dec],
  7,
  ([attribute, sub, kind, key, keySub], hasRow) =>
    (attribute === 'VAL' || attribute === 'MAIN' ? null : wrongProperty(`${attribute}`, `${sub}`, hasRow)) ??
    wrongSource(`${kind}`, `${key}`, `${keySub}`, hasRow),
);

/** A value of `last`, or a property times it: cells [key, sub-key, value] behind `first`, "0" or "" as key for none. */
export const scaled = (first: readonly Kind[], last: readonly Kind[]): Kind =>
  rows([...first, text, text, ...last], first.length + 2 + last.length, (row, hasRow) => {
    const [key = '', sub = ''] = row.slice(first.length);
    return key === '' || key === '0' ? null : wrongProperty(key, sub, hasRow);
  });
