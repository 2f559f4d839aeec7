/*
 * Joins the hut to the app as the module loads: its page, actions and music controls are
 * registered, and its calls are put on G.Zhiri for other rooms.
 */
import './styles/index.css';

import { G } from '../core/base/app';
import { addActions } from '../core/markup/act';
import { addMusic } from '../shell/phone/music';
import { farewells } from '../shell/state/belongings';
import { addPages } from '../shell/state/pages';
import { hutActions } from './actions';
import { bondLevel } from './coins/bond';
import { grantCoins, info, needsName } from './coins/wallet';
import { enter } from './enter';
import { game } from './games';
import { back } from './leave';
import { hutPage } from './page';
import { resumeAudio } from './sound/follow';
import { stopBgm } from './sound/music';
import { repaintHut } from './state/repaint';
import { keepWords } from './talk/field';

addPages({ zhiri: hutPage });
addActions(hutActions);
// Wrapped, because stopBgm would take a first argument from the caller as its fade time.
addMusic({ pause: () => stopBgm(), resume: resumeAudio });
farewells.push(keepWords);

// This replaces the whole object instead of spreading the old one, so the wallet calls that
// offer.ts sets must be listed again.
G.Zhiri = {
  enter,
  back,
  game,
  stopAudio: () => stopBgm(),
  resumeAudio,
  gamesClosed: resumeAudio,
  rerender: repaintHut,
  grantCoins,
  info,
  bondLevel,
  needsName,
};

export { enterCoins, enterGames, enterZhiriChat, enterZhiriHut } from './visit';
