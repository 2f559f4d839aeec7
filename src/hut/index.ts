import { G } from '../core/app';
import { bondLevel } from './bond';
import { bindHutSync } from './sync';
import { grantCoins, info, needsName } from './wallet';

bindHutSync();

G.Zhiri = { grantCoins, info, bondLevel, needsName };
