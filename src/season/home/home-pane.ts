/*
 * Builds the season's home screen from the hero, the buttons to its other parts and the board's
 * sections, all drawn from the board that content receives. Taps on the buttons go through
 * openWay.
 */
import { html } from '../../core/markup/html';
import { voteClosed } from '../../core/rules/deadlines';
import { boardPane } from '../board/board-pane';
import { boardSections, heroHTML } from '../board/sections';
import { openWay, ways } from '../card';
import { head } from '../head';
import { close } from '../overlay';

/**
 * Worked out anew at each call, so the travel line changes once voting has closed.
 */
export const wayLines = () => ({
  board: '查看榜单',
  listen: '同频播放',
  mbti: '芷日计划内',
  travel: voteClosed() ? '投票已截止' : '投票助力家乡',
});

export const home = boardPane({
  id: 'svHomeBody',
  head: head('澄音季', '同好之间的回声与澄音'),
  content: (board) => html`
    ${heroHTML(board)}
    <div class="sv-home-acts">${ways(wayLines())}</div>
    ${boardSections(board)}`,
  taps: {
    'data-sv'(way) {
      // The journey has a layer of its own, and nothing behind it.
      if (way === 'travel') close();
      openWay(way);
    },
  },
});
