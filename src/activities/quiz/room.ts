/** 挑战答题: fetched when somebody wants to take part. */
import './quiz.css';
import './play.css';
import './cards.css';
import { layer } from './layer';

export const { isOpen } = layer;
export { close } from './layer';
export { open } from './open';
