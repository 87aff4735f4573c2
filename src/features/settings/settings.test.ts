/*
 * Checks how settings are stored, for SettingsMgr alone and through SettingWnd. Each test starts
 * with nothing stored and a new SettingsMgr. The sound levels live in SoundMgr, which is not
 * replaced, so tests that look at them call `login` first, whose load sets them again.
 */
import '../../kit/headless';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { LocalStorageKey } from '../../core/define';
import { load as loadLoginScreens } from '../../core/login';
import { PrivacyDetailWnd } from '../../core/login/privacy_detail_wnd';
import { Player } from '../../core/player/player';
import { registerView } from '../../core/res/screens';
import { lifecycle } from '../../engine/lifecycle';
import { settle } from '../../engine/testing';
import { ScreenManager } from '../../framework/screens';
import { LocalStore } from '../../framework/store';
import { TipToaster } from '../../framework/tips';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { loadScreens } from '../../screens/testing';
import { SettingWnd } from './setting_wnd';
import { SettingsMgr } from './settings_mgr';

const key = LocalStorageKey.LSK_SETTING_INFO;
/**
 * Null as long as nothing has been saved, although the cast does not say so.
 */
const stored = () => LocalStore.getJson(key) as Record<string, Record<string, unknown>>;

function login(uid: bigint): void {
  // The uid must be set before `load`, which uses it to pick the player's record.
  Player.inst.uid = uid;
  SettingsMgr.inst.load();
}

beforeAll(async () => {
  await settle(loadScreens('basic', 'common'));
  registerView(SettingWnd);
});

beforeEach(() => {
  LocalStore.remove(key);
  SettingsMgr.inst = new SettingsMgr();
});

test('two players of a device keep settings of their own', () => {
  login(1n);
  SettingsMgr.inst.hideDmgPopup = true;
  SettingsMgr.inst.musicLevel = 30;
  SettingsMgr.inst.save();
  login(2n);
  // Player 2 has no record, so `load` must put back the defaults over the true and 30 that player
  // 1 left in memory.
  expect([SettingsMgr.inst.hideDmgPopup, SoundMgr.inst.musicLevel]).toEqual([false, 100]);
  SettingsMgr.inst.soundLevel = 0;
  SettingsMgr.inst.save();
  login(1n);
  expect(SettingsMgr.inst.hideDmgPopup).toBe(true);
  expect([SoundMgr.inst.musicLevel, SoundMgr.inst.soundLevel]).toEqual([30, 100]);
  // Saving player 2 keeps the record of player 1, as `save` merges into what is stored. It writes
  // every setting, so the untouched `vib` is there too.
  expect(stored()).toMatchObject({
    1: { mlv: 30, hdp: true, vib: true },
    2: { slv: 0, mlv: 100, hdp: false },
  });
});

// In turn: JSON that breaks off, a list instead of a record, a number as the player's record, and
// single values of the wrong type. In the last, "loud" is no number and gives 100, and 1 is no
// boolean and gives false.
test.each(['{"1":', '[1]', '{"1":7}', '{"1":{"slv":"loud","hdp":1}}'])(
  'a stored text that does not read, %s, counts as none',
  text => {
    LocalStore.set(key, text);
    login(1n);
    expect(SettingsMgr.inst).toMatchObject({ soundLevel: 100, hideDmgPopup: false, vibrate: true });
  },
);

test('the window shows the settings, changes them at once and keeps them when it closes', async () => {
  login(1n);
  // Set before the window opens, because its controls take their values once, in `initUI`.
  SettingsMgr.inst.hideFlyEff = true;
  const window = await settle(ScreenManager.inst.open(SettingWnd));
  expect([window.ctr_hide_fly_eff.selectedIndex, window.m_music_value.value]).toEqual([1, 100]);
  window.ctr_hide_fly_eff.selectedIndex = 0;
  window.m_music_value.value = 0;
  // The slider's change is announced by hand, as the window listens for the event; the controller
  // above announces its own.
  window.m_music_value.emit('change');
  expect([SettingsMgr.inst.hideFlyEff, SoundMgr.inst.musicVolume]).toEqual([false, 0]);
  // The changes already act, but nothing is written before the window closes.
  expect(stored()).toBeNull();
  await settle(ScreenManager.inst.closeView(window));
  expect(stored()[1]).toMatchObject({ HFE: false, mlv: 0 });
});

test('changes are kept when the player leaves for another role', async () => {
  login(1n);
  // Answers the question with yes; otherwise `leave` returns before it saves.
  vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  const restart = vi.spyOn(lifecycle, 'restart').mockImplementation(() => {});
  const window = await settle(ScreenManager.inst.open(SettingWnd));
  window.ctr_hide_fly_eff.selectedIndex = 1;
  window.m_btn_restart.click();
  // `leave` saves before it restarts, so the store can be read once this call is seen. The window
  // stays open here, so its `close` has no part in the saving.
  await vi.waitFor(() => expect(restart).toHaveBeenCalled());
  expect(stored()[1]).toMatchObject({ HFE: true });
});

test('of two long texts that are tapped at once the first is shown', async () => {
  const terms = vi.spyOn(PrivacyDetailWnd, 'openTermsWnd').mockResolvedValue();
  const privacy = vi.spyOn(PrivacyDetailWnd, 'openPrivacyWnd').mockResolvedValue();
  const window = await settle(ScreenManager.inst.open(SettingWnd));
  window.m_btn1.click();
  window.m_btn2.click();
  // The first tap is still waiting for the login package when the second comes, and `reading`
  // turns the second away. This wait lets the first go on to its text.
  await settle(loadLoginScreens());
  expect([terms.mock.calls.length, privacy.mock.calls.length]).toEqual([1, 0]);
});
