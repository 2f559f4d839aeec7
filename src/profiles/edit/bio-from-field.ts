import { cut } from '../../core/base/text';
import { HOLDER } from '../../shell/page/format-text';
import { type BioRun, bioLines, type Mark, runsOf } from '../bio';

/** The server keeps no more signs, tags included. */
const LONGEST = 120;

export interface EditedBio {
  text: string;
  /** How many lines the level allows; those below them were left out. */
  mostLines: number;
  isCut: boolean;
  /** Its last words found no room. */
  isShortened: boolean;
}

/** The biography to be kept, from the markup of the field in which it was written. */
export function bioFromField(markup: string, level: number): EditedBio {
  const lines = bioLines(withoutElements(markup))
    .filter((line) => line.replace(/<\/?[biu]>/gi, '').trim())
    .map(withPlainBrackets);
  const mostLines = level >= 4 ? 3 : level === 3 ? 2 : 1;
  const kept = runsOf(lines.slice(0, mostLines)).map((line) =>
    line.map((run) => ({ ...run, text: decode(run.text) })),
  );
  return {
    text: writeWithin(LONGEST, kept),
    mostLines,
    isCut: lines.length > mostLines,
    isShortened: write(kept).length > LONGEST,
  };
}

/** Browsers put a new line into an element of its own, some after a first one without. */
const BREAK = /<(?:br|\/?div|\/?p)(?:\s[^>]*|\/)?>/gi;
const OTHER = /<(?!\/?[biu]>)(?=[a-z/!?])(?:"[^"]*"?|'[^']*'?|[^'">])*>?/gi;

function withoutElements(markup: string): string {
  return markup
    .replace(BREAK, '\n')
    .replace(OTHER, '')
    .replaceAll('&nbsp;', ' ')
    .replaceAll(HOLDER, '');
}

/** Profiles hide what stands between two brackets, as in ">_< … >_<", so none that is typed may open such a pair. */
function withPlainBrackets(line: string): string {
  return line.replace(/^.*&gt;/, (closed) => closed.replaceAll('&lt;', '＜'));
}

/** What an older version has kept between brackets: its member gets it back before they save anything else. */
export function withHiddenWords(bio: string): string {
  return bio.replace(/<(?![a-z/!?])(?=(?:[^&<>"'\n]|<\/?[biu]>)*>)/gi, '＜');
}

const SIGNS: Readonly<Record<string, string>> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  // Browsers write no quotes so, but a field in which nobody has typed yet still has the app's own markup.
  '&quot;': '"',
  '&#39;': "'",
};

/** Each sign once: whoever types "&lt;" wants to read that. */
function decode(text: string): string {
  return text.replace(/&(?:amp|lt|gt|quot|#39);/g, (sign) => SIGNS[sign] ?? sign);
}

/** As much of the words as fits in with their tags. */
function writeWithin(longest: number, lines: readonly BioRun[][]): string {
  for (let letters = longest; letters > 0; letters--) {
    const text = write(shortened(lines, letters));
    if (text.length <= longest) return text;
  }
  return '';
}

function shortened(lines: readonly BioRun[][], letters: number): BioRun[][] {
  let left = letters;
  return lines.map((line) =>
    line.flatMap((run) => {
      const text = cut(run.text, Math.max(0, left));
      left -= run.text.length;
      return text ? { ...run, text } : [];
    }),
  );
}

function write(lines: readonly BioRun[][]): string {
  return lines.map(writeLine).filter(Boolean).join('\n');
}

function writeLine(runs: readonly BioRun[]): string {
  const open: Mark[] = [];
  let line = '';
  const closeAllBut = (marks: readonly Mark[]): void => {
    while (open.some((mark) => !marks.includes(mark))) line += `</${open.pop()}>`;
  };
  for (const { text, marks } of runs) {
    closeAllBut(marks);
    for (const mark of marks) {
      if (open.includes(mark)) continue;
      open.push(mark);
      line += `<${mark}>`;
    }
    line += text;
  }
  closeAllBut([]);
  return line;
}
