import { G } from '../../core/app';
import { attempt } from '../../core/attempt';
import { AudioBus } from '../../core/audio-bus';
import { toast } from '../../shell/toast';
import { gomokuMusic } from '../gomoku/music';
import { stopThinking } from '../gomoku/thinking';
import { leaveGame } from '../gomoku/turns';
import { addControls, useControl } from './controls';
import { closeCard, layer, paint, show } from './layer';
import {
  openChess,
  openJungle,
  openJungleHistory,
  openMbti,
  openMine,
  showHub,
} from './open-games';
import { stage } from './stage';

/** What the controls of the hub do. Those of gomoku stand beside it. */
addControls({
  back,
  mbti: openMbti,
  chess: openChess,
  mine: openMine,
  jungle: openJungle,
  jdetail: (control) => openJungleHistory(Number(control?.dataset.i) || 0, showHistoryList),
  list: showHistoryList,
  'detail-back': showHistoryList,
  music: toggleBgm,
  'confirm-back': showHub,
  'cancel-back': closeCard,
  left: afterClose,
});

/** The way back of the head and of the phone. From the levels of gomoku it leads out of the games. */
function back(): void {
  if (stage.view === 'game') useControl('ask-back');
  else if (stage.view === 'detail') showHistoryList();
  else if (stage.view === 'list') showHub();
  else layer.close();
}

function showHistoryList(): void {
  leaveGame();
  show('list');
}

function toggleBgm(): void {
  stage.bgmOn = !stage.bgmOn;
  if (stage.bgmOn) gomokuMusic.start();
  else gomokuMusic.stop();
  toast(stage.bgmOn ? '五子棋背景音乐已开启' : '五子棋背景音乐已关闭');
  paint();
}

/** However the layer was closed, nothing of it goes on. */
function afterClose(): void {
  leaveGame();
  stopThinking();
  gomokuMusic.stop();
  attempt(() => AudioBus.stopAll());
  stage.view = 'hub';
  attempt(() => G.Zhiri?.gamesClosed?.());
  attempt(() => G.Zhiri?.rerender?.());
}
