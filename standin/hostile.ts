/**
 * Turns a normal reply into one that a bad member, a broken server or somebody on the line could
 * send. It works on any JSON, so every endpoint has its hostile twin.
 */
export type Malice = 'markup' | 'addresses' | 'ids' | 'huge' | 'types' | 'missing';

/** Runs when the page takes a member's words for markup; pages that do have this set. */
const MARK = 'globalThis.attacked=1';

const MARKUP = [
  `<img src=x onerror="${MARK}">`,
  `"><b id="stage" data-act="logout" onclick="${MARK}">`,
  `' onmouseover='${MARK}' x='`,
  `</textarea></style><script>${MARK}</script>`,
  `[[表情:<svg/onload=${MARK}>]]`,
].join('');

const ADDRESSES = [
  `javascript:${MARK}`,
  '@evil.example/x.png',
  `/media/x.jpg" onerror="${MARK}" x="`,
  `data:text/html,<script>${MARK}</script>`,
  `/media/x.jpg');background:url(//evil.example`,
];

const IDS = [
  '__proto__',
  'constructor',
  'hasOwnProperty',
  'toString',
  `"><i data-act="logout">`,
  '../../x?y=1#z',
];
const COLOUR = `red;position:fixed;inset:0;background:url(//evil.example)`;

const ADDRESS = /^(\/media\/|https?:|data:)/;
/** Fields that name something. Those that steer the protocol itself stay as they are. */
const ID = /^(id|uid|cid|clientId|code|peer|owner|createdBy|postId|replyUid|frame|key)$/;
const STEERING = /^(type|kind|token|chatId|url|uploadId|today|version|visibility|reviewStatus)$/;
const WORDS = /[^\x20-\x7e]|\s/;

export function hostile(reply: unknown, malice: Malice, seed = 1): unknown {
  let count = seed;
  /** One field in three, other ones for another seed. */
  const chosen = () => (Math.imul(++count, 2654435761) >>> 16) % 3 === 0;
  const pick = <T>(list: readonly T[]) => list[count++ % list.length];

  const visit = (value: unknown, name: string): unknown => {
    if (Array.isArray(value)) {
      const list = value.map((entry) => visit(entry, name));
      if (malice === 'types') return [...list, null, 7, 'x', []];
      return list;
    }
    if (typeof value === 'object' && value !== null) {
      const fields = Object.entries(value).flatMap(([key, inner]): [string, unknown][] => {
        const steers = STEERING.test(key);
        if (malice === 'missing' && !steers && chosen()) return [];
        if (malice === 'types' && !steers && chosen()) return [[key, wrong(inner)]];
        return [[key, steers ? inner : visit(inner, key)]];
      });
      return Object.fromEntries(fields);
    }
    return typeof value === 'string' ? twist(value, name) : value;
  };

  const twist = (value: string, name: string): unknown => {
    if (ADDRESS.test(value)) return malice === 'addresses' ? pick(ADDRESSES) : value;
    if (ID.test(name)) return malice === 'ids' && chosen() ? pick(IDS) : value;
    if (value.startsWith('#')) return malice === 'markup' ? COLOUR : value;
    if (!WORDS.test(value) && name !== 'name' && name !== 'text') return value;
    if (malice === 'markup') return value + MARKUP;
    if (malice !== 'huge') return value;
    // Long ones everywhere, and now and then one that no screen can show.
    const length = count++ % 20 ? 2000 : 200_000;
    return value.repeat(Math.ceil(length / (value.length || 1)));
  };

  return visit(reply, '');
}

function wrong(value: unknown): unknown {
  if (typeof value === 'string') return { toString: 1, length: -1 };
  if (typeof value === 'number') return Number.isInteger(value) ? `${value}x` : [value];
  if (typeof value === 'boolean') return 'false';
  return Array.isArray(value) ? { length: 3 } : value === null ? 0 : 'x';
}
