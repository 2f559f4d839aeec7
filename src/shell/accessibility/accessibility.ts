/** What only those need who use keys or have the screen read out. It is fetched when the phone is idle. */
import './page-focus';
import './read-aloud';
