import type { GomokuRecord } from './history';

type Row = readonly [upTo: number, comment: string];

/** By how many stones the game took; {n} is their number. */
const COMMENTS: Readonly<Record<'win' | 'lose', readonly Row[]>> = {
  win: [
    [16, '你只用了 {n} 手就把线连起来了，我还在补另一头。这个开局很干净，我输得不冤。'],
    [34, '你在第 {n} 手收住了这局。中段我挡得有点急，你换了个方向，我没跟上。下次我会更早看斜线。'],
    [225, '这局拖到 {n} 手，你一直没乱。最后那条线是一步一步做出来的，不是碰巧。'],
  ],
  lose: [
    [
      18,
      '这局结束得有点快，我在第 {n} 手前把两条线接上了。你有一处可以更早堵我，下次可以先看我的活三。',
    ],
    [
      40,
      '你中间有几手挡得很对，我一度以为要被你反做。第 {n} 手我抢到了关键点，这局算我运气好一点。',
    ],
    [
      225,
      '下到 {n} 手，棋盘已经很满了。你一直在找我的空档，只是最后我先连上。别急着否定自己，这局你下得很认真。',
    ],
  ],
};
const RESIGNED = '你认输了，这局我就不做绝杀分析了。棋还在，下次多撑几手。';
const AGREED = '这局是你申请的平局，我同意了。不是棋盘下满的和棋，是我们都说先到这里。';
const EMPTY = '这局还没真正开始，棋盘上什么都没留下。下次落第一颗子的时候，我会认真看。';
const FULL =
  '下到 {n} 手，棋盘满了也没分出胜负。你没漏掉我的活三，我也没让你连成五子。这局算我们一起把棋盘走完了。';
const WON_LATE = ['能把长局收住，比快赢更难。', '困难档也没挡住你，这局含金量很高。'] as const;

/** What she thinks of a game when she looks at it again. */
export function evalGame({ r, by, n, d }: GomokuRecord): string {
  if (by === 'resign') return RESIGNED;
  if (by === 'draw') return AGREED;
  if (!n) return EMPTY;
  const rows = r === 'draw' ? [] : COMMENTS[r];
  const [upTo, comment] = rows.find(([most]) => n <= most) ?? [0, FULL];
  const praise = r === 'win' && upTo === 225 ? WON_LATE[d === '困难' ? 1 : 0] : '';
  return comment.replace('{n}', String(n)) + praise;
}
