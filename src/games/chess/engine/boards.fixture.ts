/** Boards for tests, rank by rank from black's side; a digit stands for that many empty cells. */
export const BOARDS = {
  start: 'rnbakabnr/9/1c5c1/p1p1p1p1p/9/9/P1P1P1P1P/1C5C1/9/RNBAKABNR',
  middle: 'r1ba1a3/4kn3/2n1b4/pNp1p1p1p/4c4/6P2/P1P2R2P/1CcC5/9/2BAKAB2',
  horses: '1cbak4/9/n2a5/2p1p3p/5cp2/2n2N3/6PCP/3AB4/2C6/3A1K1N1',
  open: '5a3/3k5/3aR4/9/5r3/5n3/9/3A1A3/5K3/2BC2B2',
  pinned: 'CRN1k1b2/3ca4/4ba3/9/2nr5/9/9/4B4/4A4/4KA3',
};

/** The letters of the 90 cells. */
export function cells(board: string): string[] {
  return [...board.replaceAll('/', '')].flatMap((sign) =>
    Number(sign) ? Array<string>(Number(sign)).fill('') : [sign],
  );
}
