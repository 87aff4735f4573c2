import { AssetType, type Prefab } from '../../engine/loader';
import { getResAsync } from './res';

/** Gives prefabs by their name; they stay loaded. */
export class PrefabMgr {
  private static instance: PrefabMgr | null = null;

  static get inst(): PrefabMgr {
    PrefabMgr.instance ??= new PrefabMgr();
    return PrefabMgr.instance;
  }

  getPrefab(name: string): Promise<Prefab | null> {
    return getResAsync<Prefab>(`prefabs/${name}`, AssetType.Prefab);
  }
}
