/** What she says while a game runs, by who has just placed a stone and how many lie on the board. */
const WORDS = {
  player: {
    opening: [
      '你先手，我跟在后面看。',
      '这一步落得很稳。',
      '我先记住这个角。',
      '棋盘还空，慢慢来。',
    ],
    middle: [
      '我看见你的连子了。',
      '这里得挡一下。',
      '你在做一条斜线吗？',
      '这一步比上局快。',
      '嗯，我换个方向。',
    ],
    late: [
      '下到这里，不能走神了。',
      '你这一步很关键。',
      '我数了一下，还差两颗。',
      '别急，轮到我喘口气。',
      '棋盘越来越热闹了。',
    ],
  },
  ai: {
    opening: ['我落在你旁边。', '先占住中间一点。', '这一步不抢，只跟着你。', '唔，我先看看四周。'],
    middle: [
      '我挡在这里试试。',
      '这条线不能让你连下去。',
      '我也做一条斜线。',
      '这一步是我刚学会的。',
    ],
    late: ['我得认真算了。', '这里先补住。', '你那边要留意了。', '差一点，我还能追。'],
  },
} as const;

export const FIRST_WORDS = '棋盘空着，你先落子吧。';

export function pickLine(who: keyof typeof WORDS, stones: number): string {
  const time = stones < 4 ? 'opening' : stones < 10 ? 'middle' : 'late';
  const lines = WORDS[who][time];
  return lines[Math.floor(Math.random() * lines.length)] ?? '';
}
