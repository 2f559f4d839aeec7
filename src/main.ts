/** Loads the rooms in their order, then starts the app. */
import './core/api';
import './shell/ui';
