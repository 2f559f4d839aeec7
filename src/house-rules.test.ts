import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';

const files = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' }).filter(
  (file) => file.endsWith('.ts') && !file.endsWith('.test.ts'),
);

function breaches(pattern: RegExp, except: string[] = []): string[] {
  return files
    .filter((file) => !except.includes(file))
    .flatMap((file) =>
      readFileSync(join(import.meta.dirname, file), 'utf8')
        .split('\n')
        .flatMap((line, i) => (pattern.test(line) ? [`${file}:${i + 1} ${line.trim()}`] : [])),
    );
}

test('markup enters the page in one place only', () => {
  const ways =
    /\.(inner|outer)HTML\b|insertAdjacentHTML|createContextualFragment|document\.write|setHTMLUnsafe/;
  expect(breaches(ways, [join('core', 'dom.ts')])).toEqual([]);
});

test('nothing is used that phones with web view 88 lack', () => {
  const newer =
    /\.(toSorted|toReversed|toSpliced|with)\(|structuredClone|randomUUID|AbortSignal\.(timeout|any)|Object\.groupBy|Promise\.withResolvers|Intl\.Segmenter/;
  expect(breaches(newer)).toEqual([]);
});
