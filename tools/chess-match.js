/**
 * `node tools/chess-match.js 2 1 10`: level 2 of Chinese chess plays ten games against level 1. Each level
 * should beat the one below it clearly; whoever changes how she thinks looks here afterwards. A fourth
 * number shortens all thinking: 0.2 leaves a fifth of it.
 */
import { runInThisContext } from 'node:vm';
import { bundle } from './bundle.js';

const script = await bundle('tools/bench/chess-match.ts', 'match');
/** @type {typeof import('./bench/chess-match')} */
const match = runInThisContext(`${script};match`);

const [one, other, games = 10, share = 1] = process.argv.slice(2).map(Number);
/** @param {number | undefined} level */
const isLevel = (level) => level === 0 || level === 1 || level === 2 || level === 3;
if (!isLevel(one) || !isLevel(other)) throw new Error('Name two levels from 0 to 3.');
match.play([one, other], games, share);
