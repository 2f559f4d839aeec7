import { html, join, type Markup } from '../core/markup/html';

/** Words of a biography that look alike. */
export interface BioRun {
  text: string;
  /** The names of the tags around it: b, i and u. */
  marks: readonly Mark[];
}

export type Mark = 'b' | 'i' | 'u';

/** The level from which each may be used. */
export const MARK_LEVELS: Readonly<Record<Mark, number>> = { b: 3, i: 4, u: 5 };

const MARKS = Object.keys(MARK_LEVELS) as Mark[];

/** Profiles show as many lines at every level. */
export function bioMaxLines(): number {
  return 3;
}

/** A biography as its visitors see it. Members write it, so nothing but its three tags may reach the page. */
export function bioHTML(text: string | undefined, level: number): Markup {
  const lines = bioLines(text ?? '').slice(0, bioMaxLines());
  const shown = runsOf(lines.map(withoutOtherTags));
  return join(
    shown.map((line) => line.map((run) => runHTML(run, level))),
    html`<br>`,
  );
}

/** The lines with something in them. */
export function bioLines(text: string): string[] {
  return text
    .replaceAll('\r', '')
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
}

/** What else stands between two brackets goes with them, unless there are quotes or an "&" in it. */
function withoutOtherTags(line: string): string {
  return line.replace(/<(?:(\/?[biu])>|(?:[^&<>"']|<\/?[biu]>)*>)/gi, (tag, own) =>
    own ? tag : '',
  );
}

function runHTML({ text, marks }: BioRun, level: number): Markup {
  return MARKS.filter((mark) => marks.includes(mark) && level >= MARK_LEVELS[mark]).reduceRight(
    (inner, mark) => WRAP[mark](inner),
    html`${text}`,
  );
}

const WRAP: Readonly<Record<Mark, (inner: Markup) => Markup>> = {
  b: (inner) => html`<b>${inner}</b>`,
  i: (inner) => html`<i>${inner}</i>`,
  u: (inner) => html`<u>${inner}</u>`,
};

/**
 * Cuts lines where their tags begin and end. One that is never closed ends with the text, and a line
 * begins as the one before it has ended.
 */
export function runsOf(lines: readonly string[]): BioRun[][] {
  const open = new Map<string, number>();
  return lines.map((line) => {
    const runs: BioRun[] = [];
    let read = 0;
    const take = (end?: number): void => {
      const text = line.slice(read, end);
      if (text) runs.push({ text, marks: MARKS.filter((mark) => open.get(mark)) });
    };
    for (const { 0: tag, 1: slash, 2: name = '', index } of line.matchAll(/<(\/?)([biu])>/gi)) {
      take(index);
      read = index + tag.length;
      const mark = name.toLowerCase();
      open.set(mark, Math.max(0, (open.get(mark) ?? 0) + (slash ? -1 : 1)));
    }
    take();
    return runs;
  });
}
