/** What a score allows, as the rules of the page list it. */
export const BANDS = [
  { from: 90, color: 'var(--sec-good)', range: '90–100 · 优秀', allows: '全部功能正常' },
  { from: 75, color: 'var(--sec-fine)', range: '75–89 · 良好', allows: '暂停视频帖与视频消息' },
  { from: 50, color: 'var(--sec-low)', range: '50–74 · 受限', allows: '暂停发帖与视频消息' },
  { from: 0, color: 'var(--sec-risk)', range: '0–49 · 高风险', allows: '仅可浏览，暂停互动' },
] as const;

export function secScoreColor(score: number): string {
  return BANDS.find(({ from }) => score >= from)?.color ?? BANDS[3].color;
}
