/** 澄音季: its card and overlay, the points, the radio and the personality test. Fetched when idle. */
import './season.css';

export { attendCard, card } from './card';
export { close, isOpen, open } from './overlay';
