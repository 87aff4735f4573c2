/*
 * Loads two loadouts into a TalentMgr and checks what the current one adds to a PropDict.
 */
import { create } from '@bufbuild/protobuf';
import { expect, test } from 'vitest';
import { fillData } from '../../core/config/data';
import { TalentDataSchema } from '../../messages/skill_pb';
import { PropDict } from '../role/prop_dict';
import { TalentMgr } from './talent_mgr';

test('the points of the current loadout add an amount, or else a share', () => {
  const paragon_config = {
    1: { prop: ['DEX'], value1: 5, value2: 0.5 },
    2: { prop: ['EDI', '3'], value1: 0, value2: 0.01 },
  };
  fillData({ paragon_config }, null);
  const points = (WearId: number, Idx: number, Pts: number) => ({ WearId, Idx, Pts });
  const manager = new TalentMgr();
  // Loadout 1 is not current, so its 9 points add nothing, and node 7 has no row and is skipped.
  const Items = [points(1, 1, 9), points(2, 1, 3), points(2, 2, 4), points(2, 7, 1)];
  manager.init(create(TalentDataSchema, { CurWearId: 2, Items }));
  const props = new PropDict({ DEX: 1, EDI: {} });
  manager.curWear?.calculate(props);
  // 1 + 5 × 3 = 16, with value2 ignored beside a positive value1; 0.01 × 4 = 0.04.
  expect([props.getNumber('DEX'), props.getNumber('EDI', 3)]).toEqual([16, 0.04]);
});
