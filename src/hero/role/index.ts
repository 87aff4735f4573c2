/*
 * Prepares the role's area: registers its pushes, gives outside its way to play sounds, and drops
 * the old Leader at login.
 */
import { Player } from '../../core/player/player';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { Leader } from './leader';
import { outside } from './outside';
import { initRpc } from './pushes';

export { load } from './package';

export function init(): void {
  initRpc();
  outside.playSound = name => SoundMgr.inst.playSound(name);
  Player.inst.addEventListener(Player.LoginEvt, Leader.resetInst, Leader);
}
