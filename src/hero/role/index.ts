import { setCareerSource } from '../../core/define';
import { outside as login } from '../../core/login/outside';
import { outside as playerOutside } from '../../core/player/outside';
import { Player } from '../../core/player/player';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { Leader } from './leader';
import { outside } from './outside';
import { initRpc } from './pushes';
import { chooseRole } from './role_choice';
import { RoleMgr } from './role_mgr';

export { load } from './package';

const leader = () => Leader.inst;

export function init(): void {
  initRpc();
  setCareerSource(() => leader().career);
  outside.playSound = name => SoundMgr.inst.playSound(name);
  playerOutside.leader = leader;
  playerOutside.roleMgr = RoleMgr.inst;
  login.leader = leader;
  login.roleMgr = { chooseRole, fetchRoleInfo: career => RoleMgr.inst.fetchRoleInfo(career) };
  Player.inst.addEventListener(Player.LoginEvt, Leader.resetInst, Leader);
}
