/*
 * Fills one row of the realm list from a `Realm`, and on a tap opens the info window with the id
 * that the last `bind` kept.
 */
import { formatStr } from '../../../core/misc/values';
import { ScreenManager } from '../../../framework/screens';
import { UI_btn_boss } from '../../../screen_bindings/common';
import type { Realm } from './realm';
import { RealmInfoWnd } from './realm_info_wnd';

/** One realm in their list. */
export class RealmBtn extends UI_btn_boss {
  private realmId = 0;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', () => void ScreenManager.inst.open(RealmInfoWnd, this.realmId));
  }

  bind(realm: Realm): void {
    this.realmId = realm.realmId;
    this.m_level.text = realm.hardName;
    this.m_boss.text = formatStr('头目：{0}', realm.maxWave);
    // A factor of 1.5 reads as x150%; rounding hides float noise, as in 100 * 1.15 =
    // 114.99999999999999.
    this.m_title.text = formatStr('怪物强化x{0}%', Math.round(100 * realm.hp_enchance));
  }
}
