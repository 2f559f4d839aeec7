/** Loads the rooms in their order, then starts the app. */
import './shell/ui';
