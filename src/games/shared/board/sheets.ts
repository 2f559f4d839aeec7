/** The sheets that every game needs, in the order in which their rules win. */
import './table.css';
import './room.css';
import './dialogs.css';
