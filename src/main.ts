/**
 * The app from its first line to its last: the rooms load in their order, the listeners are bound,
 * then it starts. Which rooms are open stands here.
 */
import './assets/styles/index.css';

import './first';

import './core/base/bring';
import './core/api';
import './core/document/store';

import './shell/start/callbacks';
import './shell/start/facade';
import './shell/accessibility/accessibility-door';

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
import { keepFocusOnTop } from './shell/frame/focus-layer';
import { bindKeepFocus } from './shell/frame/keep-focus';
import { keepBeneath } from './shell/frame/on-top';
import { bindSecondTap } from './shell/frame/second-tap';
import { installBackToTop } from './shell/page/back-to-top';
import { bindFieldEvents } from './shell/page/field-events';
import { bindHold } from './shell/page/hold';
import { bindKeyboardViewport } from './shell/page/keyboard';
import { bindNewsToFinger } from './shell/page/render';
import { bindTicks } from './shell/phone/tick';
import { bindBackSwipe, bindEscape } from './shell/start/back-key';
import { boot } from './shell/start/boot';
import { bindDeepLinks } from './shell/start/deep-links';

bindNewsToFinger();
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
