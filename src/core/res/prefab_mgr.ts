import { AssetType, type Prefab } from '../../engine/loader';
import { singleton } from '../../framework/singleton';
import { getResAsync } from './res';

/** Gives prefabs by their name; they stay loaded. */
export class PrefabMgr {
  @singleton static accessor inst: PrefabMgr;

  getPrefab(name: string): Promise<Prefab | null> {
    return getResAsync<Prefab>(`prefabs/${name}`, AssetType.Prefab);
  }
}
