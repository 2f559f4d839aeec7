import { cards } from './cards';
import { layer, show } from './layer';
import { showList } from './replay';
import { exitQuestion } from './screens/questions';
import { isPlaying, stage } from './stage';

/** For so long (ms) the screen is seen going. */
const GOING = 40;

let onClose: (() => void) | undefined;
let isClosing = false;

/** Opens the choice of levels. `closed` is told once, when the player leaves the game. */
export function enter(closed?: () => void): void {
  onClose = closed;
  isClosing = false;
  showPick();
}

export function showPick(): void {
  cards.close();
  show('pick');
}

/** One screen back; a running game is asked about first. */
export function back(): void {
  if (cards.card) cards.close();
  else if (isPlaying()) cards.open({ draw: exitQuestion });
  else if (stage.view === 'detail') showList();
  else if (stage.view === 'list') showPick();
  else close();
}

export function close(): void {
  layer.close();
  const closed = onClose;
  onClose = undefined;
  closed?.();
}

export function closeAndExit(): void {
  if (isClosing) return;
  isClosing = true;
  cards.close();
  layer.element?.classList.remove('on');
  setTimeout(() => {
    isClosing = false;
    close();
  }, GOING);
}
