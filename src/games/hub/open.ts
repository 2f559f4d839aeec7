import { fetchRoomsWhenIdle } from '../../shell/room';
import { silenceOthers } from '../shared/music';
import { games } from './games';
import { guest } from './guest';
import { show } from './layer';

/** Only one game is heard. */
export function stopOtherBgm(): void {
  guest.music.stop();
  silenceOthers();
}

/** The way back from every game. */
export function showHub(): void {
  guest.leave();
  stopOtherBgm();
  show('hub');
}

export function showRecords(): void {
  guest.leave();
  show('list');
}

export function fetchGames(): void {
  void fetchRoomsWhenIdle(games.flatMap(({ room }) => room ?? []));
}
