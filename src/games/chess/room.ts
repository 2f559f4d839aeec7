/** The game itself: screens, rules and her thinking. */
// The wallet comes along with whoever pays into it.
import '../../hut/offer';
import './chess.css';
import '../shared/board/sheets';
import './actions';

import { G } from '../../core/app';
import { attempt } from '../../core/attempt';
import { AudioBus } from '../../core/audio-bus';
import { followPage } from '../shared/music';
import { hooks } from './hooks';
import { layer } from './layer';
import { close, enter } from './leave';
import { music } from './music';

const { pauseForBackground, resumeForBackground } = followPage(music, layer.isOpen);

G.Chess = {
  ready: true,
  open({ onClose } = {}) {
    AudioBus.stopAll();
    attempt(() => G.Zhiri?.stopAudio?.());
    enter(onClose ?? null);
  },
  close,
  isOpen: layer.isOpen,
  pauseForBackground,
  resumeForBackground,
  _test: () => hooks,
};
