/*
 * Changes the sound settings in place, brings the music in line with them, then saves and shows
 * the result.
 */
import { toast } from '../../shell/frame/toast';
import { allowMusic } from '../../shell/phone/music';
import { saveAndShow } from '../state/panes';
import { ensure } from '../state/state';
import { applyAudioSettings, stopBgm } from './music';
import { musicLabel, nextMusic } from './music-slots';

export function toggleSetting(key: string | undefined): void {
  const { settings } = ensure();
  // Any other key changes no setting, though the music is still matched and the hut saved.
  if (key === 'sfx' || key === 'bgm') settings[key] = !settings[key];
  if (key === 'bgm') allowMusic();
  if (settings.bgm) applyAudioSettings();
  else stopBgm();
  saveAndShow('tap');
}

/** The next time of day whose piece shall play, whatever the hour. */
export function cycleMusic(): void {
  const { settings } = ensure();
  settings.music = nextMusic(settings);
  allowMusic();
  // Reads the settings itself, so the new choice must be stored before; a piece whose slot stays
  // the same plays on.
  applyAudioSettings();
  saveAndShow('tap');
  toast(`曲目时段：${musicLabel(settings)}`);
}
