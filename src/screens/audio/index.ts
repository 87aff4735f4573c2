import { getResAsync, release, retain } from '../../core/res/res';
import type { AudioClip } from '../../engine/audio';
import { assetLibrary } from '../../engine/library';
import { AssetType } from '../../engine/loader';
import { Root } from '../../kit/objects/root';
import { outside } from './outside';
import { SoundMgr } from './sound_mgr';

function pathOf(name: string): string {
  return `sound/${name}`;
}

/** To be called when the root exists: from then on its buttons are heard at the player's levels. */
export function init(): void {
  outside.files = {
    has: name => assetLibrary.find(pathOf(name), 'audio').length > 0,
    async load(name) {
      const clip = await getResAsync<AudioClip>(pathOf(name), AssetType.Audio);
      if (clip) retain(pathOf(name));
      return clip;
    },
    release: name => void release(pathOf(name), AssetType.Audio),
  };
  Root.inst.playSoundHandler = (name, volume) => SoundMgr.inst.playSound(name, volume);
}
