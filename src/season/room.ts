/** 澄音季: its card and overlay, the points, the radio and the personality test. Fetched when idle. */
import './season.css';
import './board/board.css';
import './persona/persona.css';
import './radio/radio.css';
import './radio/talk.css';
import './radio/mini';

import { board } from './board/board-pane';
import { ask } from './home/ask-pane';
import { home } from './home/home-pane';
import { addPanes } from './overlay';
import { persona } from './persona/persona-pane';
import { radioPane } from './radio/pane';

addPanes({ home, board, ask, mbti: persona, listen: radioPane });

export { attendFigures, figures } from './card-figures';
export { close, isOpen, open } from './overlay';
export { audio, isPlaying } from './radio/deck';
export { keepAlive, resume } from './radio/session';
export { current, listenPlaying } from './radio/state';
