import { setCareerSource } from '../../core/define';
import { outside as playerOutside } from '../../core/player/outside';
import { Player } from '../../core/player/player';
import { homeButtonKinds } from '../../features/home/home_buttons';
import { homePageKinds, Tab } from '../../features/home/home_pages';
import { ScreenManager } from '../../framework/screens';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { Leader } from './leader';
import { outside } from './outside';
import { load } from './package';
import { initRpc } from './pushes';
import { RolePropWnd } from './sheet/role_prop_wnd';
import { TrainerCom } from './trainer/trainer_com';

export { load };

const leader = () => Leader.inst;

export function init(): void {
  initRpc();
  setCareerSource(() => leader().career);
  outside.playSound = name => SoundMgr.inst.playSound(name);
  playerOutside.leader = leader;
  Player.inst.addEventListener(Player.LoginEvt, Leader.resetInst, Leader);
  homePageKinds[Tab.Trainer] = { load, create: TrainerCom.create, hintTypes: () => [HintType.HtCareerLevel] };
  homeButtonKinds.avatar = {
    open: async () => (await load()) && ScreenManager.inst.open(RolePropWnd.URL, leader().playerChar),
  };
}
