// The properties that every fighter has, by their codes.
import type { PropRecord } from './prop_dict';

const words = (...lines: string[]): string[] => lines.flatMap(line => line.split(' '));

/** Those that are one number. */
export const plainProps = words(
  'STR DEX INT VIT',
  'BDM ODM DPS ODS ADM DMI APS ASI HTC CHC CHD AOC AOE AOR BKA',
  'AMR BLK BLC DGC TRS DDM DMR CTR RMR CSR',
  'THP MHP HPI RPS RPH RPK HLI',
  'RCR FRY FPS FRC SPT SPS SPC MAN MPS MNC',
  'EXI GDI MFC MOV MOI AKR',
  'CUR_HP CUR_FRY CUR_SPT CUR_MAN LOS_HP EQ_SET_SUB',
);

/** Of these the hero's are worked out from the others, so nothing that he owns can raise them. */
export const derivedProps = words('BDM ODM DPS ODS THP CUR_HP CUR_FRY CUR_SPT CUR_MAN LOS_HP');

/** Those that have a number for each element, skill or status, by what their sub-keys can be. */
export const mappedProps = {
  all: words('ARI ARR'),
  elementOrAll: words('EDI BKE EDR'),
  skillOrAll: words('SDI EDM SKE CDR SK_CHC SK_CHD SK_AOC SK_AOE SK_BCNT SK_SU_CNT SK_SU_DU'),
  skill: words(
    'SDA SK_GCD SK_APSCD SK_APS SK_SP SK_CD SK_RSP SK_ETYPE SK_TCNT SK_EXEC SK_WAVE SK_INT SK_FINT',
    'SK_BREP SK_BDMG SK_BRNG SK_SU_ID SK_DMG_RATE SK_TAR_ST SK_LEVEL',
    'SK_RNG SK_SIZE SK_APS_RATE SK_FLY_SPEED SK_DIS SK_HITS SK_RCR SK_SPR_ANG SK_MUL_DIS',
  ),
  status: words('SK_ST_DU SK_ST_DEP SK_ST_CD'),
};

/** Nothing reads these, so the tables may not name them. */
const unread = { plain: words('SMD SMA GCD'), mapped: words('DMG AGC SK_CNL_BAN SK_CNL SK_CNL_INT') };

const fill = <V>(keys: readonly string[], value: V): Record<string, V> =>
  Object.fromEntries(keys.map(key => [key, value]));

/** A 0 for each of so many sub-keys, from "0" on. */
function zeros(count: number): PropRecord {
  return Object.fromEntries(Array.from({ length: count }, (_, key) => [key, 0]));
}

/** Every property, without any effect. */
export const props: PropRecord = {
  ...fill([...plainProps, ...unread.plain], 0),
  ...fill([...Object.values(mappedProps).flat(), ...unread.mapped], {}),
};

/** What a fighter has before anything is added. */
export const baseProps: PropRecord = {
  BDM: 5,
  APS: 0.5,
  CHC: 0.05,
  CHD: 1.5,
  AOC: 0.05,
  AOE: 0.1,
  AOR: 100,
  GCD: 1,
  DGC: 0.05,
  FRY: 100,
  SPT: 100,
  SPS: 5,
  MAN: 200,
  MPS: 10,
};

/** The same with a place for every property, so that whatever adds to a map finds one. */
export const initFixProps: PropRecord = {
  ...props,
  ...baseProps,
  EDI: zeros(7),
  BKE: zeros(7),
  EDR: zeros(7),
  ARI: zeros(6),
  ARR: zeros(6),
};
