import { G } from '../core/app';
import { toast } from '../shell/toast';
import { stopBgm } from './sound/music';

/** The games are played at her table, and sound themselves. */
export function game(): void {
  stopBgm();
  if (G.Games?.open) G.Games.open();
  else if (window.QNL_SV?.open) window.QNL_SV.open('mbti', { inside: true });
  else toast('小游戏还在加载，稍等一下');
}
