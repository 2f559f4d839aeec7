import { gamePlans } from '../shared/plans';

/** Of the running game. */
export const plans = gamePlans();
