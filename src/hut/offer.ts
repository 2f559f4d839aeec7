import { G } from '../core/app';
import { bondLevel } from './coins/bond';
import { grantCoins, info, needsName } from './coins/wallet';

/**
 * The wallet and what she thinks of the member, for rooms that pay or ask. They load this file with
 * themselves, so that no coin waits for the hut.
 */
G.Zhiri = { ...G.Zhiri, grantCoins, info, bondLevel, needsName };
