import { esc, type Markup, trusted } from './html';

const EMOJI_PATH = 'emoji/apple/';

/**
 * Phones draw emoji differently, so these are pictures here. The picture set has no purple heart of
 * its own; the file under another heart's name is purple.
 */
export const EMOJI_FILES: Readonly<Record<string, string>> = {
  '😀': '1f600',
  '😄': '1f604',
  '😊': '1f60a',
  '🙂': '1f642',
  '😉': '1f609',
  '😍': '1f60d',
  '🥰': '1f970',
  '😘': '1f618',
  '😎': '1f60e',
  '🤔': '1f914',
  '😅': '1f605',
  '😂': '1f602',
  '🥹': '1f979',
  '😢': '1f622',
  '😭': '1f62d',
  '😡': '1f621',
  '👍': '1f44d',
  '👏': '1f44f',
  '🙌': '1f64c',
  '🙏': '1f64f',
  '💪': '1f4aa',
  '✨': '2728',
  '🌙': '1f319',
  '⭐': '2b50',
  '❤️': '2764-fe0f',
  '💙': '1f499',
  '💜': '1f9e1',
  '🎵': '1f3b5',
  '🎶': '1f3b6',
  '🌸': '1f338',
  '🍀': '1f340',
  '🎉': '1f389',
};

/** In the order of the pickers. */
export const EMOJIS: readonly string[] = Object.keys(EMOJI_FILES);

/** Asks for the coloured form of the sign before it. Texts hold hearts with and without it. */
const COLOURED = '\uFE0F';

const pictures = new Map(
  Object.entries(EMOJI_FILES).map(([emoji, file]) => [
    emoji.replace(COLOURED, ''),
    `<img class="emoji-img" data-e="${emoji}" alt="${emoji}" src="${EMOJI_PATH}${file}.png" draggable="false">`,
  ]),
);

/** Makes one emoji of two: a heart and a fire are a burning heart. */
const JOINED = '\u200D';

/** Tags are found too, to be left as they are: their attributes hold emoji as plain signs. */
const TAG_EMOJI_OR_SKIN_TONE = new RegExp(
  [
    '<[^>]*>?',
    `(?<!${JOINED})[${[...pictures.keys()].join('')}]${COLOURED}?(?!${COLOURED}?${JOINED})`,
    '[\u{1F3FB}-\u{1F3FF}]',
  ].join('|'),
  'gu',
);

/** The picture of an emoji; any other text stays text. */
export function emojiImg(text: string): Markup {
  return trusted(pictures.get(text.replace(COLOURED, '')) ?? esc(text));
}

/** Safe markup with its emoji as pictures. A second pass changes nothing. */
export function emojiInline(markup: Markup): Markup {
  return trusted(
    markup.text.replace(TAG_EMOJI_OR_SKIN_TONE, (found) =>
      found.startsWith('<') ? found : (pictures.get(found.replace(COLOURED, '')) ?? ''),
    ),
  );
}

/** What members write, with its emoji as pictures. */
export function emojiHTML(text: string | null | undefined): Markup {
  return emojiInline(trusted(esc(text)));
}
