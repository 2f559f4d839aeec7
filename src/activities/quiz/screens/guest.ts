import { html, type Markup } from '../../../core/markup/html';
import { quizOver } from '../../../core/rules/deadlines';
import { state } from '../state';
import { box, closedBox, go, hero } from './parts';

const LINE = '题库已扩到 1.5 万道，覆盖檀芷歌、二次元、生活常识和文学知识，先易后难、答错即结束。';

export function guestScreen(): Markup {
  if (quizOver()) return html`${hero(LINE, 4)}${closedBox()}${go('login', '登录后查看榜单')}`;
  return html`
    ${hero(`登录后就能参加。${LINE}`, 4)}
    ${state.inviteToken && box('你收到了一份答题邀请', '登录后接受邀请，双方各增加 1 次答题机会。')}
    ${box('先登录再答题', '登录后，你的答题记录和名次才会保存。')}
    ${go('login', '去登录')}`;
}
