import { attempt } from '../../core/base/attempt';
import { AudioBus } from '../../core/sound/audio-bus';
import { resumeAudio } from '../../hut/sound/follow';
import { repaintHut } from '../../hut/state/repaint';
import { toast } from '../../shell/frame/toast';
import { allowMusic } from '../../shell/phone/music';
import type { Controls } from '../shared/controls';
import { mustWait } from '../shared/history';
import { type Game, games } from './games';
import { gomoku } from './gomoku';
import { addManners, layer, paint } from './layer';
import { showHub, showRecords, stopOtherBgm } from './open';
import { stage } from './stage';

/** The hub's own controls by the name in their `data-gm`. */
export const controls = { back, list: showRecords, music: toggleBgm } satisfies Controls;

addManners({ controls, left: afterClose });
for (const game of games) addManners({ controls: controlsOf(game) });

/** A game's card, and its records. */
function controlsOf({ control, open, records }: Game): Controls {
  const openRecord = records?.open;
  return {
    [control]() {
      stopOtherBgm();
      open({ show: showHub, close: layer.close });
    },
    ...(openRecord && {
      [records.control](row) {
        if (mustWait(gomoku.isPlaying())) return;
        stopOtherBgm();
        openRecord(Number(row?.dataset.i) || 0, showRecords);
      },
    }),
  };
}

/** The way back of the head and of the phone. From the levels of gomoku it leads out of the games. */
function back(): void {
  if (stage.view === 'game') gomoku.askBack();
  else if (stage.view === 'detail') showRecords();
  else if (stage.view === 'list') showHub();
  else layer.close();
}

function toggleBgm(): void {
  stage.bgmOn = !stage.bgmOn;
  allowMusic();
  if (stage.bgmOn) gomoku.music.start();
  else gomoku.music.stop();
  toast(stage.bgmOn ? '五子棋背景音乐已开启' : '五子棋背景音乐已关闭');
  paint();
}

/** However the layer was closed, nothing of it goes on. */
function afterClose(): void {
  gomoku.leave();
  gomoku.music.stop();
  attempt(() => AudioBus.stopAll());
  stage.view = 'hub';
  attempt(resumeAudio);
  attempt(repaintHut);
}
