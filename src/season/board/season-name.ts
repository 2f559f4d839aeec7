/** "澄音季 · 夏" is 夏 beside the season's own mark. */
export function seasonLabel(name: string | null | undefined): string {
  return (name ?? '')
    .trim()
    .replace(/^澄音季\s*[·•・\-—–]\s*/, '')
    .trim();
}

/** 3 月 1 日; nothing for no time. */
export function fmtSeasonStart(startAt: number | null | undefined): string {
  const date = new Date(startAt || Number.NaN);
  if (Number.isNaN(date.getTime())) return '';
  return `${date.getMonth() + 1} 月 ${date.getDate()} 日`;
}
