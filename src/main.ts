/**
 * The app from its first line to its last: the rooms load in their order, the listeners are bound,
 * then it starts. Which rooms are open stands here.
 */
import './assets/styles/index.css';

import './first';

import './core/base/bring';
import './core/api';
import './core/document/store';

import './shell/callbacks';
import './shell/facade';
import './shell/accessibility-door';

// What lies behind a door is fetched in this order while the phone is idle: what the tabs lead to first.
import './profiles/index';
import './foyer/index';
import './accounts/index';
import './profiles/growth/index';
import './posts/index';
import './messaging/index';
import './media/index';
import './safety/standing/index';
import './safety/minor/index';
import './safety/console/index';
import './hut/index';
import './games/index';
import './season/index';
import './activities/index';

import { bindPictureHooks } from './core/markup/picture-hooks';
import { bindAudioBus } from './core/sound/audio-bus';
import { bindTapSound } from './core/sound/tap-sound';
import { bindActions } from './dispatch/deliver';
import { bindBackSwipe, bindEscape } from './shell/back-key';
import { installBackToTop } from './shell/back-to-top';
import { boot } from './shell/boot';
import { bindDeepLinks } from './shell/deep-links';
import { bindFieldEvents } from './shell/field-events';
import { keepFocusOnTop } from './shell/focus-layer';
import { bindHold } from './shell/hold';
import { bindKeepFocus } from './shell/keep-focus';
import { bindKeyboardViewport } from './shell/keyboard';
import { keepBeneath } from './shell/on-top';
import { bindSecondTap } from './shell/second-tap';
import { bindTicks } from './shell/tick';

bindSecondTap();
bindTapSound();
bindTicks();
bindActions();
bindHold();
bindFieldEvents();
bindKeepFocus();
bindKeyboardViewport();
bindPictureHooks();
bindAudioBus();
bindBackSwipe();
bindEscape();
keepFocusOnTop();
keepBeneath();
bindDeepLinks();
installBackToTop();

void boot();
