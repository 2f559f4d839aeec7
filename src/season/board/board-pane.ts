import { html, type Markup } from '../../core/markup/html';
import { onNewDay } from '../../shell/sync/new-day';
import { head } from '../head';
import { paint } from '../overlay';
import type { Pane } from '../pane';
import { getBoard } from './board';
import type { SeasonBoard } from './record';
import { boardSections, heroHTML } from './sections';

interface BoardPane {
  id: string;
  head: Markup;
  content(board: SeasonBoard): Markup;
  taps?: Pane['taps'];
}

/** A pane that shows the board once it is there. It asks anew on every opening, and each day. */
export function boardPane({ id, head, content, taps = {} }: BoardPane): Pane {
  let board: SeasonBoard | null = null;
  return {
    draw: () => html`
      ${head}
      <div class="sv-body" id="${id}">${board ? content(board) : html`<p class="sv-loading">正在读取澄音数据……</p>`}</div>`,
    enter(left) {
      const load = async (): Promise<void> => {
        const answer = await getBoard();
        if (left.aborted) return;
        board = answer;
        paint();
      };
      left.addEventListener('abort', () => {
        board = null;
      });
      onNewDay(load, left);
      void load();
    },
    taps,
  };
}

export const board = boardPane({
  id: 'svBoardBody',
  head: head('澄音榜', '把喜欢，记成看得见的澄音', '全服 · 前三'),
  content: (board) => html`
    ${heroHTML(board)}
    ${boardSections(board)}
    <p class="sv-note"><b>规则说明：</b>澄音值只统计本期开始之后的帖子、评论、点赞、签到、邀请与听歌时长；更早的历史记录不计入新赛季。删除帖子会同步扣回对应澄音。</p>`,
});
