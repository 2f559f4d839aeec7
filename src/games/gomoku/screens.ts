/*
 * Maps each gomoku view to its title, subtitle and body. The entries are functions, so every call
 * reads the level and the chosen record as they are then.
 */
import { html } from '../../core/markup/html';
import type { Gomoku } from '../hub/gomoku';
import { gameBody } from './game-screen';
import { gomokuHistory } from './history';
import { LEVELS } from './levels';
import { pickBody } from './pick-screen';
import { replayBody, replaySub } from './replay';
import { gomokuState } from './state';

const title = '和芷歌下五子棋';

export const SCREENS: Gomoku['screens'] = {
  pick: () => ({ title, sub: '先选择本局难度', body: pickBody() }),
  game: () => {
    const level = LEVELS[gomokuState.difficulty].label;
    return { title, sub: `你执黑先行 · 难度：${level}`, body: gameBody() };
  },
  detail: () => {
    // `replayed` is a place in the history; if no record is there, the screen stays empty under
    // its title.
    const record = gomokuHistory()[gomokuState.replayed];
    const [sub, body] = record ? [replaySub(record), replayBody(record)] : ['', html``];
    return { title: '对局详情', sub, body };
  },
};
