/** Which screen of the hub is up, and whether the music of gomoku is wanted. */
export const stage = {
  view: 'hub' as 'hub' | 'list' | 'pick' | 'game' | 'detail',
  bgmOn: true,
};
