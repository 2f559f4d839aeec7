/*
 * Moves between the hub's screens: gomoku is left before another screen is shown, and the games'
 * rooms are fetched ahead.
 */
import { fetchRoomsWhenIdle } from '../../shell/page/room';
import { silenceOthers } from '../shared/music';
import { games } from './games';
import { gomoku } from './gomoku';
import { show } from './layer';

/** Only one game is heard. */
export function stopOtherBgm(): void {
  gomoku.music.stop();
  silenceOthers();
}

/** The way back from every game. */
export function showHub(): void {
  gomoku.leave();
  stopOtherBgm();
  show('hub');
}

export function showRecords(): void {
  gomoku.leave();
  show('list');
}

export function fetchGames(): void {
  // A game without a `room` adds nothing.
  void fetchRoomsWhenIdle(games.flatMap(({ room }) => room ?? []));
}
