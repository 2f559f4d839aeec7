import { AudioBus } from '../../core/sound/audio-bus';
import { loopingMusic } from '../shared/music';

const loop = loopingMusic({ file: 'bgm-chess.wav?v=b18', volume: 0.18, staysRefused: true });

/** Plays from the first game until the player leaves, through every screen of the game. */
export const music = {
  start(): void {
    AudioBus.stopAll();
    loop.start();
  },
  stop: loop.stop,
};
