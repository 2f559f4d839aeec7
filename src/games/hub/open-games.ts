import { G } from '../../core/app';
import { askForTest } from '../../hut/for-test';
import { toast } from '../../shell/toast';
import { gomokuMusic } from '../gomoku/music';
import { isPlaying } from '../gomoku/state';
import { leaveGame } from '../gomoku/turns';
import { mustWait } from '../shared/history';
import { silenceOthers } from '../shared/music';
import { layer, show } from './layer';

/** Only one game is heard. */
export function stopOtherBgm(): void {
  gomokuMusic.stop();
  silenceOthers();
}

/** The way back from every game. */
export function showHub(): void {
  leaveGame();
  stopOtherBgm();
  show('hub');
}

export function openChess(): void {
  stopOtherBgm();
  G.Chess?.open({ onClose: showHub });
}

export function openJungle(): void {
  stopOtherBgm();
  G.Jungle?.open?.({ onClose: showHub });
}

/** Its layer closes onto the hub, which stays open beneath it. */
export function openMine(): void {
  stopOtherBgm();
  G.Mine?.open?.();
}

/** A finished game of jungle chess, by its place in that game's own list. */
export function openJungleHistory(i: number, onClose: () => void): void {
  if (mustWait(isPlaying())) return;
  stopOtherBgm();
  G.Jungle?.showHistoryDetail?.(i, { onClose });
}

export function openMbti(): void {
  const begin = (): void => {
    layer.close();
    if (window.QNL_SV?.open) window.QNL_SV.open('mbti', { inside: true });
    else toast('小游戏还在加载，稍等一下');
  };
  void askForTest(begin, () => {
    toast('先给芷歌起个称呼，再来做 MBTI');
    layer.close();
    G.app?.go('zhiri');
  });
}
