/*
 * Reads the sources as text and fails when a line or an import breaks a rule of the house. Most
 * tests search for a pattern and expect an empty list, so a failure shows the offending places
 * themselves. The last ones compare folders: each has a place in an order, and imports and uses of
 * G are checked against it.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { expect, test } from 'vitest';

/**
 * Paths are relative to this folder and have the separators of the system, which is why exceptions
 * are built with join.
 */
const all = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' });
const files = all.filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'));
const sheets = all.filter((file) => file.endsWith('.css'));

/**
 * Looks at one line at a time, so a pattern cannot match across a line break. It must not have the
 * g flag, with which test() would go on from its last match. Results begin with the path, and some
 * tests filter by that.
 */
function breaches(pattern: RegExp, except: string[] = [], among = files): string[] {
  return among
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
  expect(breaches(ways, [join('core', 'markup', 'dom.ts')])).toEqual([]);
});

test('nothing is used that phones with web view 88 lack', () => {
  const newer =
    /\.(toSorted|toReversed|toSpliced|with)\(|structuredClone|randomUUID|AbortSignal\.(timeout|any)|Object\.groupBy|Promise\.withResolvers|Intl\.Segmenter/;
  // An option that a browser does not know is left out without a word.
  const options = /\b(dayPeriod|roundingMode|roundingPriority|trailingZeroDisplay):/;
  // The build leaves this syntax as it is. What follows a spread makes version 88 call a function that isn't there.
  const syntax = /\?\.[\w.?!]*\([^(){}[\]]*\.{3}\w[^(){}[\]]*,\s*[^\s)]|^await |#\w+ in /m;
  // Searched in the whole source, as a call may run over several lines. A call like a?.b(...c, d)
  // is caught, while a?.b(...c) passes.
  const newSyntax = files.filter((file) => syntax.test(sourceOf(file)));
  expect([...breaches(newer), ...breaches(options), ...newSyntax]).toEqual([]);
});

/** Adds the file with all that it cannot run without. */
function addNeeds(file: string, found: Set<string>): void {
  // Files may import each other in a circle; without this the walk would not end.
  if (found.has(file)) return;
  found.add(file);
  const source = readFileSync(join(import.meta.dirname, file), 'utf8');
  // Follows relative imports and re-exports, also those over several lines. What begins with
  // import type is passed over, since it is gone when the code runs.
  for (const [, name = ''] of source.matchAll(/^(?:im|ex)port (?!type )[^;]*'(\.[^']+)';/gm)) {
    addNeeds(`${join(dirname(file), name)}.ts`, found);
  }
}

test('workers do without what the page adds for those phones: they never load it', () => {
  const run = new Set<string>();
  for (const file of files) if (file.endsWith('-worker.ts')) addNeeds(file, run);
  // Shows that the walk really gets from a worker to its imports. With an empty set the check
  // below would pass without having read anything.
  expect([...run]).toContain(join('games', 'jungle', 'search.ts'));
  const added = /Object\.hasOwn|\.(at|findLast|findLastIndex)\(|\{[^}]*\bsignal\b/;
  expect(breaches(added, [], [...run])).toEqual([]);
});

test('the shell asks pages how they behave, and knows none by name', () => {
  const named = breaches(/\bview [!=]== '/, [join('shell', 'state', 'where.ts')]);
  // Comparisons with a named view are a breach in these three folders; the other rooms may make
  // them.
  expect(named.filter((line) => /^(core|shell|dispatch)\b/.test(line))).toEqual([]);
});

test('the phone stores by one way only, which asks what becomes of it when a member leaves', () => {
  expect(
    breaches(/\b(local|session)Storage\b|indexedDB/, [join('core', 'base', 'storage.ts')]),
  ).toEqual([]);
});

test('whose answer it is, `sameAccount` says: a changed password is no other account', () => {
  // These two ask for the token itself.
  const except = ['change-password.ts', 'register.ts'].map((file) => join('accounts', file));
  const compared = breaches(/\btoken [!=]== (?!'')/, except);
  expect(compared.filter((line) => !line.startsWith('core'))).toEqual([]);
});

test('text has the sizes of the tokens', () => {
  // A pixel size in font or font-size is a breach, such as font-size: 14px; a size taken from a
  // variable passes.
  const own = /\bfont(-size)?:[^;]*\dpx/;
  expect(breaches(own, [join('assets', 'styles', 'tokens.css')], sheets)).toEqual([]);
});

/**
 * Each part of a folder may lean on those before it. What a room needs of a later one it finds on G, or behind
 * an action.
 */
const ORDERS = {
  '.': [
    ...['core', 'shell', 'media', 'posts', 'profiles', 'messaging', 'accounts', 'safety'],
    ...['hut', 'games', 'season', 'activities', 'foyer', 'dispatch'],
  ],
  core: [
    ...['records', 'base', 'rules', 'readers', 'server'],
    ...['markup', 'sound', 'files', 'api', 'document'],
  ],
  shell: [
    ...['state', 'words', 'frame', 'phone', 'page', 'accessibility'],
    ...['members', 'news', 'sync', 'events', 'start'],
  ],
};

/** Which part of the folder holds the file; -1 for none that has a place in its order. */
function placeIn(folder: keyof typeof ORDERS, file: string): number {
  // From core, core/base/read.ts becomes base/read.ts and has place 1. A file outside the folder
  // begins with two dots, which leaves an empty part and so -1.
  const [part = ''] = relative(folder, file).split(/[\\/.]/);
  return ORDERS[folder].indexOf(part);
}

const floorOf = (file: string): number => placeIn('.', file);
const sourceOf = (file: string): string => readFileSync(join(import.meta.dirname, file), 'utf8');

test.each([
  ['rooms', '.'],
  ['folders of the core', 'core'],
  ['folders of the shell', 'shell'],
] as const)('%s lean on those before them only', (_, folder) => {
  // Files directly in the folder and files outside it may lack a place; those in a subfolder may
  // not, or the check below would skip them silently.
  const withoutPlace = files.filter(
    (file) => placeIn(folder, file) < 0 && /^\w[^\\/]*[\\/]/.test(relative(folder, file)),
  );
  expect(withoutPlace, 'a new folder needs its place in the order').toEqual([]);
  // Type imports count here too. An import within the same part passes, and so does one that
  // leaves the folder, as its place is -1. In the order of the rooms, shell has 1 and hut 8, so
  // shell may not import from hut.
  const upwards = files.flatMap((file) => {
    const place = placeIn(folder, file);
    const imports = sourceOf(file).matchAll(/\b(?:from |import |import\()'(\.[^']+)'/g);
    return [...imports]
      .map(([, name = '']) => join(dirname(file), name))
      .filter((needed) => place >= 0 && placeIn(folder, needed) > place)
      .map((needed) => `${file} → ${needed}`);
  });
  expect(upwards).toEqual([]);
});

test('what lies in a room below is imported: G only points upwards', () => {
  const owners = new Map<string, number>();
  for (const file of files) {
    // Relies on the formatting: members are indented by four spaces and the closing brace by two.
    // Each name gets the floor of the file that declares it.
    const [, members = ''] = /interface App \{\n(.*?)\n {2}\}/s.exec(sourceOf(file)) ?? [];
    for (const [, name = ''] of members.matchAll(/^ {4}(\w+)/gm)) owners.set(name, floorOf(file));
  }
  const downwards = files.flatMap((file) =>
    [...sourceOf(file).matchAll(/\bG\.(\w+)\b(?! = )/g)]
      .filter(([, name = '']) => (owners.get(name) ?? -1) < floorOf(file))
      .map(([, name]) => `${file} → G.${name}`),
  );
  expect(downwards).toEqual([]);
});
