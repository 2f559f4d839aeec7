/** 关注心理健康: moods, exercises, letters and help. Fetched when idle. */
import './styles/zone.css';
import './styles/mood.css';
import './styles/relax.css';
import './styles/letters.css';
import './styles/treehole.css';
import './styles/advice.css';
import './styles/check.css';
import './styles/dialogs.css';

import { keepMoodWhenHidden } from './mood/sync';
import { startPoll } from './poll';

export { fetchUnread as refreshUnread, unreadCount } from './letters/counts';
export { cardHTML } from './promo';
export { close, isOpen, open, openLetters } from './zone';

// Both calls run once, when this module is first loaded, not at each opening of the zone. They
// stand outside `open`, so reopening does not start them again.
startPoll();
keepMoodWhenHidden();
