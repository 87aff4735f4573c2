import { setCareerSource } from '../../core/define';
import { outside as playerOutside } from '../../core/player/outside';
import { Player } from '../../core/player/player';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { Leader } from './leader';
import { outside } from './outside';
import { initRpc } from './pushes';

export { load } from './package';

const leader = () => Leader.inst;

export function init(): void {
  initRpc();
  setCareerSource(() => leader().career);
  outside.playSound = name => SoundMgr.inst.playSound(name);
  playerOutside.leader = leader;
  Player.inst.addEventListener(Player.LoginEvt, Leader.resetInst, Leader);
}
