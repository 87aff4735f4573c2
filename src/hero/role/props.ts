// The properties that every fighter has, by their codes.
import type { PropRecord } from './prop_dict';

const plainKeys = [
  'STR DEX INT VIT',
  'BDM ODM DPS ODS ADM DMI APS ASI HTC CHC CHD AOC AOE AOR BKA SMD SMA GCD',
  'AMR BLK BLC DGC TRS DDM DMR CTR RMR CSR',
  'THP MHP HPI RPS RPH RPK HLI',
  'RCR FRY FPS FRC SPT SPS SPC MAN MPS MNC',
  'EXI GDI MFC MOV MOI AKR',
  'CUR_HP CUR_FRY CUR_SPT CUR_MAN LOS_HP EQ_SET_SUB',
];

/** These have a value for each element, rank, skill or status, and "0" for what counts for all of them. */
const mapKeys = [
  'DMG SDI SDA SKE EDI ARI BKE CDR EDM EDR ARR AGC',
  'SK_GCD SK_APSCD SK_APS SK_SP SK_CD SK_RSP SK_ETYPE SK_TCNT SK_EXEC SK_WAVE SK_INT SK_FINT',
  'SK_BREP SK_BDMG SK_BCNT SK_BRNG SK_SU_ID SK_SU_CNT SK_SU_DU SK_ST_DU SK_ST_DEP SK_ST_CD',
  'SK_DMG_RATE SK_TAR_ST SK_CHC SK_CHD SK_AOC SK_AOE SK_LEVEL SK_CNL_BAN SK_CNL SK_CNL_INT',
  'SK_RNG SK_SIZE SK_APS_RATE SK_FLY_SPEED SK_DIS SK_HITS SK_RCR SK_SPR_ANG SK_MUL_DIS',
];

function fill<V>(lines: readonly string[], value: V): Record<string, V> {
  return Object.fromEntries(lines.flatMap(line => line.split(' ')).map(key => [key, value]));
}

/** A 0 for each of so many sub-keys, from "0" on. */
function zeros(count: number): PropRecord {
  return Object.fromEntries(Array.from({ length: count }, (_, key) => [key, 0]));
}

/** Every property, without any effect. */
export const props: PropRecord = { ...fill(plainKeys, 0), ...fill(mapKeys, {}) };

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
