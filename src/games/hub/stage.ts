/** Which screen of the hub is up. The singer's music goes with those of gomoku. */
export const stage = {
  view: 'hub' as 'hub' | 'list' | 'pick' | 'game' | 'detail',
  /** The finished game that is looked at: its place in the history. */
  detail: 0,
  bgmOn: true,
};
