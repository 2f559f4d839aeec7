/** 跟着芷歌去旅行: fetched when somebody wants to travel. */
import './travel.css';
import './postcards.css';
import { bindPromoCard } from './promo-card';

bindPromoCard();

export { close, isOpen } from './layer';
export { open } from './open';
export { cardHTML } from './promo-card';
