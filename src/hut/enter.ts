import { forgetPlace } from '../shell/page/render';
import { allowMusic } from '../shell/phone/music';
import { refreshWeather } from './day/weather-request';
import { sfx } from './sound/cues';
import { isPlaying, startBgm } from './sound/music';
import { ensure } from './state/state';
import { cloudPull, save } from './state/sync';

const SAME_VISIT = 1000;

let enteredAt = 0;

/** The member comes in: the room, the door, the music, the sky, and news of their other phones. */
export function enter(): void {
  Object.assign(ensure(), { pane: 'room', confirmBuy: '' });
  save();
  forgetPlace('zhiri|room');
  const now = Date.now();
  if (!isPlaying() && now - enteredAt > SAME_VISIT) sfx('door');
  enteredAt = now;
  allowMusic();
  startBgm();
  void refreshWeather(false);
  cloudPull();
}
