import { number } from './read';

// In a file of their own, since `read.ts` cuts texts, too, and this file needs `read.ts`.
export { cut, excerpt } from './cut';

/** Text for notices, previews and mails: a word for each sticker, and no character that cannot be shown. */
export function notifyText(value: string | null | undefined): string {
  return (
    (value ?? '')
      // Takes an unfinished token too, so that a text full of them is read only once.
      .replace(/\[\[表情:[^\]]*(\]\]?|$)/g, (token, end) => (end === ']]' ? '[表情]' : token))
      // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what has to go
      .replace(/[\u0000-\u0008\u000B\u000C\u000E-\u001F\u007F\uFFFD]/g, '')
  );
}

/** One line for previews and labels, from text that may hold markup. It is not safe markup itself. */
export function plain(value: string | null | undefined): string {
  return notifyText(value)
    .replace(/<[^>]*(>|$)/g, (tag, end) => (end ? ' ' : tag))
    .replaceAll('&nbsp;', ' ')
    .replaceAll('&amp;', '&')
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('&quot;', '"')
    .replace(/\s+/g, ' ')
    .trim();
}

/** 500 B, 2 KB, 1.5 MB, 15 MB */
export function fmtBytes(count: number | string | null | undefined): string {
  const bytes = Math.max(0, number(count));
  const mega = bytes / 1_048_576;
  if (mega >= 1) return `${mega.toFixed(mega < 10 ? 1 : 0)} MB`;
  return bytes >= 1024 ? `${Math.round(bytes / 1024)} KB` : `${Math.round(bytes)} B`;
}

/** 约 42 秒, 约 2 分, 约 2 分 5 秒; nothing when no time is left. */
export function fmtEta(value: number | null | undefined): string {
  const seconds = Math.round(Math.max(0, number(value)));
  if (!seconds) return '';
  if (seconds < 60) return `约 ${seconds} 秒`;
  const rest = seconds % 60;
  return `约 ${Math.floor(seconds / 60)} 分${rest ? ` ${rest} 秒` : ''}`;
}

export function pick<T>(choices: readonly [T, ...T[]]): T;
export function pick<T>(choices: readonly T[]): T | undefined;
export function pick<T>(choices: readonly T[]): T | undefined {
  return choices[Math.floor(Math.random() * choices.length)];
}

/** A six-digit account code that nobody in the list has. */
export function genCode(taken: readonly string[]): string {
  for (let tries = 0; tries < 200; tries++) {
    const code = String(100_000 + Math.floor(Math.random() * 900_000));
    if (!taken.includes(code)) return code;
  }
  return String(100_000 + taken.length);
}

/**
 * Digest of the demonstration account's password. Stored documents hold it, so it stays as it is; it
 * protects nothing, and a password of the server must never go through it.
 */
export function passwordDigest(text: string | null | undefined): string {
  let sum = 5381;
  const source = `wup:${text ?? ''}`;
  for (let i = 0; i < source.length; i++) sum = (sum * 33 + source.charCodeAt(i)) >>> 0;
  return `h${sum.toString(36)}`;
}
