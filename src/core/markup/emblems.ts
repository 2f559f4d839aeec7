import { type Markup, trusted } from './html';

/**
 * What each achievement and title is known by, on a grid of 24. The ink is that of the text around it, the
 * one dot in each is `--note`.
 */
const DRAWINGS: Readonly<Record<string, string>> = {
  achFirst:
    '<path d="M1.4 8.3c4.3-.3 7.7-1.9 10.6-5.5 2.9 3.6 6.3 5.2 10.6 5.5v2H1.4z"/><path fill-rule="evenodd" d="M3.4 11.4h17.2v10.1H3.4zm4.9 10.1h7.4a5 5 0 1 0-7.4 0z"/><circle cx="12" cy="17.6" r="2" fill="var(--note)"/>',
  achSocial:
    '<g transform="translate(-1.3 0)"><path d="M2.6 16.8 4 14.9C2.3 11 4.6 7.4 8 7.4c1.8 0 3.3.9 3.9 2.4l1.5.7-1.5.9c.1 3.4-2.3 5.9-5.6 5.9z"/></g><g opacity=".55" transform="matrix(-1 0 0 1 25.3 0)"><path d="M2.6 16.8 4 14.9C2.3 11 4.6 7.4 8 7.4c1.8 0 3.3.9 3.9 2.4l1.5.7-1.5.9c.1 3.4-2.3 5.9-5.6 5.9z"/></g><path fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" d="M3 20h18"/><circle cx="12" cy="5" r="2" fill="var(--note)"/>',
  achCreator:
    '<path fill-rule="evenodd" d="M9.3 2.5h5.4l3.8 9.2L12 21.8l-6.5-10.1zM12 9.4a2.2 2.2 0 0 0-.8 4.2v4.2h1.6v-4.2a2.2 2.2 0 0 0-.8-4.2z"/><g opacity=".5"><path d="M19.8 14.5l.8 2 2 .8-2 .8-.8 2-.8-2-2-.8 2-.8zM4 15.6l.6 1.5 1.5.6-1.5.6L4 19.8l-.6-1.5-1.5-.6 1.5-.6z"/></g><circle cx="12" cy="11.6" r="1.7" fill="var(--note)"/>',
  achFame:
    '<path d="M0.21 14.77A12.4 12.4 0 0 1 3.39 9.68L8.53 15A5 5 0 0 0 7.24 17.05z"/><path d="M3.54 9.53A12.4 12.4 0 0 1 8.79 6.62L10.71 13.77A5 5 0 0 0 8.59 14.94z" opacity=".5"/><path d="M9 6.57A12.4 12.4 0 0 1 15 6.57L13.21 13.75A5 5 0 0 0 10.79 13.75z"/><path d="M15.21 6.62A12.4 12.4 0 0 1 20.46 9.53L15.41 14.94A5 5 0 0 0 13.29 13.77z" opacity=".5"/><path d="M20.61 9.68A12.4 12.4 0 0 1 23.79 14.77L16.76 17.05A5 5 0 0 0 15.47 15z"/><path fill="none" stroke="currentColor" stroke-width="1.4" stroke-linecap="round" stroke-linejoin="round" d="M12 18.6 6 16.6M12 18.6l6-2"/><circle cx="12" cy="18.6" r="2" fill="var(--note)"/>',
  achStay:
    '<path d="M12 2.6c.4 0 .8.2 1.1.4l8.6 7.1c.7.6.3 1.7-.6 1.7H2.9c-.9 0-1.3-1.1-.6-1.7L10.9 3c.3-.2.7-.4 1.1-.4z"/><g opacity=".5"><path d="M4.5 13h15v6.5a2 2 0 0 1-2 2h-11a2 2 0 0 1-2-2z"/></g><rect x="9.2" y="14.6" width="5.6" height="5.2" rx="1.2" fill="var(--note)"/>',
  achComment:
    '<path d="M5 3h14a3 3 0 0 1 3 3v8.5a3 3 0 0 1-3 3h-6.5l-4.8 3.9c-.7.6-1.7.1-1.7-.8v-3.1H5a3 3 0 0 1-3-3V6a3 3 0 0 1 3-3z"/><path fill="var(--note)" d="M12 14.6 8.3 11a2.4 2.4 0 0 1 3.7-3 2.4 2.4 0 0 1 3.7 3z"/>',
  achStar:
    '<path d="M14.6 2.7c.3-.7 1.3-.7 1.6 0l1.5 3.4 3.7.4c.8.1 1.1 1 .5 1.5l-2.8 2.5.8 3.6c.2.8-.6 1.4-1.3 1l-3.2-1.9-3.2 1.9c-.7.4-1.5-.2-1.3-1l.8-3.6L8.9 8c-.6-.5-.3-1.4.5-1.5l3.7-.4z"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" d="M7.6 13.2l-3.2 3.2M10.6 17.6l-3.4 3.4"/></g><circle cx="4.2" cy="20.6" r="1.8" fill="var(--note)"/>',
  achStreak:
    '<g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.3" stroke-linecap="round" stroke-linejoin="round" d="M3.6 6.2 8.3 4.8l4 3.3 3.1 3.7-.7 5.7 5.4 2.3 1.1-6.6z"/></g><circle cx="3.6" cy="6.2" r="1.8"/><circle cx="8.3" cy="4.8" r="1.8"/><circle cx="12.3" cy="8.1" r="1.8"/><circle cx="15.4" cy="11.8" r="1.8"/><circle cx="14.7" cy="17.5" r="1.8"/><circle cx="20.1" cy="19.8" r="1.8"/><circle cx="20.8" cy="13.1" r="2.3" fill="var(--note)"/>',
  achVeteran:
    '<path d="M2.7 8.4c-.2-.9.8-1.5 1.5-1L8 10.3l3.2-5c.4-.6 1.2-.6 1.6 0l3.2 5 3.8-2.9c.7-.5 1.7.1 1.5 1l-1.9 8.4H4.6z"/><g opacity=".5"><rect x="4.6" y="18" width="14.8" height="3" rx="1.5"/></g><circle cx="12" cy="12.9" r="1.9" fill="var(--note)"/>',
  achNight:
    '<path d="M11.3 2.5c.7-.1 1.1.7.6 1.2a7.4 7.4 0 0 0 8.9 11.6c.6-.4 1.4.2 1.1.9A10 10 0 1 1 11.3 2.5z"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round" d="M15.6 7.6v4M18.6 5v6.6M21.6 8v2.6"/></g><circle cx="8.2" cy="13.6" r="1.9" fill="var(--note)"/>',
  achFounder:
    '<path d="M4.4 6.8h2.2v3.1h10.8V6.8h2.2v3.1h.9c.9 0 1.3.8 1.1 1.6-.7 2.9-2.8 5.3-5.6 6.2l1.1 3.3h-2.4l-1-2.9h-3.4l-1 2.9H6.9L8 17.7c-2.8-.9-4.9-3.3-5.6-6.2-.2-.8.2-1.6 1.1-1.6h.9z"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.4" stroke-linecap="round" stroke-linejoin="round" d="M10.3 7.2c-1-1.4 1.4-2 .6-3.8M13.7 7.2c-1-1.4 1.4-2 .6-3.8"/></g><circle cx="12" cy="13.6" r="2" fill="var(--note)"/>',
  achSevenLimit:
    '<rect x="10.7" y="1.6" width="2.6" height="4.6" rx="1.3" transform="rotate(0 12 12)"/><rect x="10.7" y="1.6" width="2.6" height="4.6" rx="1.3" transform="rotate(51.43 12 12)"/><rect x="10.7" y="1.6" width="2.6" height="4.6" rx="1.3" transform="rotate(102.86 12 12)"/><rect x="10.7" y="1.6" width="2.6" height="4.6" rx="1.3" transform="rotate(154.29 12 12)"/><rect x="10.7" y="1.6" width="2.6" height="4.6" rx="1.3" transform="rotate(205.71 12 12)"/><rect x="10.7" y="1.6" width="2.6" height="4.6" rx="1.3" transform="rotate(257.14 12 12)"/><rect x="10.7" y="1.6" width="2.6" height="4.6" rx="1.3" transform="rotate(308.57 12 12)"/><g opacity=".5"><circle cx="12" cy="12" r="5"/></g><circle cx="12" cy="12" r="3.2" fill="var(--note)"/>',
  achPioneer:
    '<g opacity=".5"><rect x="4" y="4.5" width="2.2" height="17.5" rx="1.1"/></g><path d="M7.2 5.2c4.6-2.4 8.3 1.6 13.6-.1.7-.2 1.3.5 1 1.2l-1.7 3.9 1.7 3.7c.2.5 0 1-.5 1.2-5.8 1.9-9.3-2-14.1.2z"/><circle cx="5.1" cy="3.3" r="2" fill="var(--note)"/>',
  achZero:
    '<path fill-rule="evenodd" d="M12 1.8c4.4 0 7.4 4 7.4 10.2S16.4 22.2 12 22.2 4.6 18.2 4.6 12 7.6 1.8 12 1.8zm0 3.2c-2.5 0-4.1 2.6-4.1 7s1.6 7 4.1 7 4.1-2.6 4.1-7-1.6-7-4.1-7z"/><circle cx="12" cy="12" r="2.3" fill="var(--note)"/>',
  achWords:
    '<g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="3" stroke-linecap="round" stroke-linejoin="round" d="M20.4 3.6l-6.2 6.2"/></g><path d="M15.2 10.6 13.4 8.8c-2.6 1-3.8 2.8-4.3 5.6 2.9-.4 5.1-1.4 6.1-3.8z"/><circle cx="7.1" cy="13.6" r="2.15" transform="rotate(36 7.1 16.9)"/><circle cx="7.1" cy="13.6" r="2.15" transform="rotate(108 7.1 16.9)"/><circle cx="7.1" cy="13.6" r="2.15" transform="rotate(180 7.1 16.9)"/><circle cx="7.1" cy="13.6" r="2.15" transform="rotate(252 7.1 16.9)"/><circle cx="7.1" cy="13.6" r="2.15" transform="rotate(324 7.1 16.9)"/><circle cx="7.1" cy="16.9" r="1.7" fill="var(--note)"/>',
  achFlower:
    '<path fill="none" stroke="currentColor" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round" d="M12 21.5V9.5M12 17C9.5 14.5 6.5 12 4.3 9.2M12 17c2.5-2.5 5.5-5 7.7-7.8M12 15.5C10.8 12 9 8.5 7.6 5.6M12 15.5c1.2-3.5 3-7 4.4-9.9"/><circle cx="3.7" cy="8.2" r="2"/><circle cx="7.2" cy="4.6" r="2"/><circle cx="16.8" cy="4.6" r="2"/><circle cx="20.3" cy="8.2" r="2"/><circle cx="12" cy="6.5" r="2.5" fill="var(--note)"/>',
  achLetterHeart:
    '<g opacity=".5"><path d="M2 8.2 12 15l10-6.8V17a2.8 2.8 0 0 1-2.8 2.8H4.8A2.8 2.8 0 0 1 2 17z"/></g><path d="M4.6 4.2h14.8c1.3 0 2.2.9 2.5 2L12 13 2.1 6.2c.3-1.1 1.2-2 2.5-2z"/><path fill="var(--note)" d="M12 18.2l-3.5-3.4a2.3 2.3 0 0 1 3.5-2.9 2.3 2.3 0 0 1 3.5 2.9z"/>',
  achMineHard:
    '<path fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" d="M12 2.6v18.8M2.6 12h18.8M5.4 5.4l13.2 13.2M18.6 5.4 5.4 18.6"/><circle cx="12" cy="12" r="6.6"/><circle cx="9.9" cy="9.9" r="2" fill="var(--note)"/>',
  achChessNightTop5:
    '<path fill-rule="evenodd" d="M12 1.5a7.2 7.2 0 1 1 0 14.4 7.2 7.2 0 0 1 0-14.4zm0 2a5.2 5.2 0 1 0 0 10.4 5.2 5.2 0 0 0 0-10.4z"/><circle cx="12" cy="8.7" r="2.5" fill="var(--note)"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round" d="M6.2 18.3c3.4 1.7 8.2 1.7 11.6 0M3 20c4.8 3 13.2 3 18 0"/></g>',
  achMineHardTop3:
    '<g opacity=".5"><circle cx="4.5" cy="4.5" r="1.7"/><circle cx="12" cy="19.5" r="1.7"/><circle cx="19.5" cy="12" r="1.7"/><circle cx="19.5" cy="19.5" r="1.7"/></g><path fill="none" stroke="currentColor" stroke-width="2.2" stroke-linecap="round" stroke-linejoin="round" d="M4.5 19.5V12H12V4.5h5"/><circle cx="4.5" cy="19.5" r="2.2"/><circle cx="19.2" cy="4.5" r="2.7" fill="var(--note)"/>',
  titleNovice:
    '<path d="M11.2 13.6C5.9 13.6 2.6 10.6 2.4 5.2c0-.5.4-.9.9-.9 5.1.2 8.1 3.5 7.9 9.3z"/><g opacity=".5"><path d="M12.8 11c0-5 3-7.9 8-8.1.5 0 .9.4.9.9-.2 4.7-3.2 7.3-8.9 7.2z"/></g><path fill="none" stroke="currentColor" stroke-width="1.9" stroke-linecap="round" stroke-linejoin="round" d="M12 10.5v7.5"/><circle cx="12" cy="20.2" r="2.1" fill="var(--note)"/>',
  titleRegular:
    '<path fill="none" stroke="currentColor" stroke-width="2.2" stroke-linecap="round" stroke-linejoin="round" d="M4.6 14v-2a7.4 7.4 0 0 1 14.8 0v2"/><rect x="2.4" y="12.8" width="5.4" height="8" rx="2.4"/><rect x="16.2" y="12.8" width="5.4" height="8" rx="2.4"/><circle cx="12" cy="13.4" r="2" fill="var(--note)"/>',
  titleCreator:
    '<path fill-rule="evenodd" d="M12 2.4c5.7 0 9.8 3.8 9.8 8.3 0 3-2.3 4.9-5 4.9h-1.9c-1.5 0-2.2 1.2-1.7 2.5l.3.9c.5 1.4-.3 2.6-1.9 2.6-5.2 0-9.4-4.1-9.4-9.5 0-5.5 4.3-9.7 9.8-9.7zM7 10.3a1.7 1.7 0 1 0 0 3.4 1.7 1.7 0 0 0 0-3.4zm3.3-4.5a1.7 1.7 0 1 0 0 3.4 1.7 1.7 0 0 0 0-3.4z"/><circle cx="16" cy="8.4" r="2" fill="var(--note)"/>',
  titleFriend:
    '<path d="M3.6 9.6h13.2V15a5.6 5.6 0 0 1-5.6 5.6h-2A5.6 5.6 0 0 1 3.6 15z"/><path fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" d="M17 11.2h1.2a2.7 2.7 0 0 1 0 5.4h-1.8"/><g opacity=".5"><path fill="none" stroke="currentColor" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round" d="M7.4 6.8c-1-1.3 1-2 0-3.8M13 6.8c-1-1.3 1-2 0-3.8"/></g><circle cx="10.2" cy="14.2" r="2" fill="var(--note)"/>',
};

/** For a key without a drawing of its own. */
const PLAIN =
  '<path fill="none" stroke="currentColor" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round" d="M12 21V9.5M12 16.5 6 9M12 16.5 18 9"/><circle cx="5.2" cy="8" r="2.1"/><circle cx="18.8" cy="8" r="2.1"/><circle cx="12" cy="6.4" r="2.5" fill="var(--note)"/>';

export function emblem(key: string): Markup {
  const drawing = Object.hasOwn(DRAWINGS, key) ? DRAWINGS[key] : PLAIN;
  return trusted(
    `<svg viewBox="0 0 24 24" fill="currentColor" aria-hidden="true">${drawing}</svg>`,
  );
}
