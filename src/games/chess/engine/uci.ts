import type { Move, Place } from './squares';

/** Moves by the names that engines use: h2e2 brings red's right cannon to the centre. */
const FILES = 'abcdefghi';
const SHAPE = /^[a-i]\d[a-i]\d$/;

const nameOf = ({ x, y }: Place): string => `${FILES.charAt(x)}${9 - y}`;
const placeNamed = (name: string): Place => ({
  x: FILES.indexOf(name.charAt(0)),
  y: 9 - Number(name.charAt(1)),
});

export const moveToUci = ({ from, to }: Move): string => nameOf(from) + nameOf(to);

export const uciToMove = (uci: string): Move | null =>
  SHAPE.test(uci) ? { from: placeNamed(uci.slice(0, 2)), to: placeNamed(uci.slice(2)) } : null;
