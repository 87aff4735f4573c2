import { sdkStatisticUserSetOnce } from '../../core/native/analytics';
import { insistOn } from '../../core/res/screens';
import { type ScreenClass, ScreenManager } from '../../framework/screens';
import { getCareerName } from './career';
import { load } from './package';
import { RoleCreateView } from './role_create_view';
import { RoleListView } from './role_list_view';
import { RoleMgr } from './role_mgr';

/** Ends with the career that the player has confirmed. He cannot go on without one. */
export async function chooseRole(): Promise<number> {
  await insistOn(load);
  const created = createdCareers();
  reportCreated(created);
  const view: ScreenClass<RoleListView | RoleCreateView> =
    RoleMgr.inst.curRoleCareer > 0 ? RoleListView : RoleCreateView;
  const career = await new Promise<number>((resolve, reject) => {
    ScreenManager.inst.open(view, resolve).catch(reject);
  });
  if (!created.includes(career)) reportCreated([...created, career]);
  return career;
}

/** In the order in which the player made them. */
function createdCareers(): number[] {
  const created = RoleMgr.inst.roles.filter(({ CreateTime }) => CreateTime > 0);
  return created.sort((a, b) => a.CreateTime - b.CreateTime).map(({ Career }) => Career);
}

/** The analytics keep the first value of each. */
function reportCreated([first, second]: readonly number[]): void {
  if (first) sdkStatisticUserSetOnce({ character_first: getCareerName(first) });
  if (second) sdkStatisticUserSetOnce({ character_second: getCareerName(second) });
}
