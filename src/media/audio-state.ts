import { ui } from '../shell/state/ui';

/**
 * The one player for the songs of posts, for audio messages and for the composer's preview. What it
 * plays is named by `audioKey` of `ui`: the address on the cards that show it.
 */
export const postAudio = {
  /** Never part of the page, so that no repaint and no change of page can stop it. */
  audioEl: null as HTMLAudioElement | null,
  /** The post whose song is loaded; empty for messages and the preview. */
  audioPostId: '',
  audioLabel: '帖子音频',
  audioSpeed: 1,
  /** Where it plays (s), for players that lose their place. */
  audioPos: 0,
  /** The member wants it to play, also while the phone has halted the page. */
  audioWantPlay: false,
  /** New audio is loading: what its player still says of its position belongs to the one before. */
  audioSwitching: false,
};

export function isSounding(player: HTMLMediaElement | null | undefined): boolean {
  return Boolean(player && !player.paused && !player.ended);
}

/** Whether the song of this post plays, or any. */
export function postAudioPlaying(postId = postAudio.audioPostId): boolean {
  const isLoaded = Boolean(ui.audioKey) && postId === postAudio.audioPostId;
  return isLoaded && isSounding(postAudio.audioEl);
}

/** Once it has failed, a player refuses for good until it loads its file anew. Its place is then put back. */
export function startPlayer(player: HTMLAudioElement): Promise<void> {
  const { playbackRate } = player;
  if (player.error) player.load();
  player.playbackRate = playbackRate;
  return player.play();
}
