/*
 * Plays the audio of posts through one shared element, so a newly loaded card replaces the last.
 * `ui.audioKey` names the source in hand; `postAudio` holds the player, its post, position and
 * speed. A tap goes through `toggleAudioPlayer` to `load` or `playOrPause`, and the player's
 * events then record the position and repaint cards and bar. The handlers use `audioPos` to bring
 * back a player that fell to its start, except while `audioSwitching` is set.
 */
import { attempt } from '../core/base/attempt';
import { tell } from '../core/base/native';
import { number } from '../core/base/read';
import { Store } from '../core/document/store';
import { mediaUrl } from '../core/markup/media-address';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { go } from '../shell/page/navigate';
import { pauseMusic, resumeMusic } from '../shell/phone/music';
import { ui } from '../shell/state/ui';
import { isOpenPost } from '../shell/state/where';
import { ensureAudioBar, paintAudioBar } from './audio-bar';
import { activeAudioWrap, paintAudioCards } from './audio-cards';
import { isSounding, postAudio, startPlayer } from './audio-state';
import { showWhatWaited } from './catch-up';
import { endGivingWay } from './hand-off';
import { radioAudio } from './radio';
import { pauseAllVideos } from './videos';

const SILENT = '音频播放失败';

/**
 * Made on first need and then kept, so the listeners are bound once and the handlers below get the
 * same element back.
 */
function ensureAudio(): HTMLAudioElement {
  if (postAudio.audioEl) return postAudio.audioEl;
  const player = new Audio();
  postAudio.audioEl = player;
  player.preload = 'auto';
  player.setAttribute('playsinline', '');
  player.addEventListener('play', onPlay);
  player.addEventListener('pause', onPause);
  player.addEventListener('ended', onEnded);
  player.addEventListener('timeupdate', onTimeUpdate);
  player.addEventListener('loadedmetadata', onMetadata);
  player.addEventListener('error', onError);
  ensureAudioBar({ toggle: playOrPause, go: openItsPost, close });
  return player;
}

/** The play button of a card. */
export function toggleAudioPlayer(card: HTMLElement): void {
  const key = card.dataset.asrc;
  if (!key) return;
  // The radio is asked about first, so even the card already in hand cannot resume over it.
  if (isSounding(radioAudio())) askToEndRadio(card);
  else if (key === ui.audioKey) playOrPause();
  else load(key, card);
}

function askToEndRadio(card: HTMLElement): void {
  openDialog({
    title: '先结束一起听？',
    desc: '一起听正在播放。帖子音频和全服一起听不能同时播放，结束后才能播放这条帖子音频。',
    okText: '结束一起听并播放',
    cancelText: '继续一起听',
    onOk() {
      attempt(() => window.QNL_SV?.close?.());
      // The tap is repeated in full with the same card, so the radio is checked once more before
      // anything plays.
      setTimeout(toggleAudioPlayer, 60, card);
    },
  });
}

function load(key: string, card: HTMLElement): void {
  const player = ensureAudio();
  ui.audioKey = key;
  postAudio.audioPostId = card.dataset.post ?? '';
  postAudio.audioLabel = card.dataset.atitle || '帖子音频';
  postAudio.audioPos = 0;
  // Must come before the pause: `onPause` would otherwise store the old audio's position over the
  // 0 just set.
  beginAudioSwitch();
  player.pause();
  player.src = mediaUrl(key);
  // A new `src` sets the rate back to its default, so the chosen speed has to follow it.
  player.playbackRate = postAudio.audioSpeed;
  play('音频播放失败，请检查网络');
}

function playOrPause(): void {
  const { audioEl, audioPos } = postAudio;
  if (!audioEl) return;
  if (isSounding(audioEl)) {
    pauseCommunityAudio();
    resumeMusic();
    return;
  }
  // With 40 remembered and the player at 0 it returns to 40; a lag of up to one second is left
  // alone.
  if (audioPos > 0 && audioEl.currentTime < audioPos - 1) audioEl.currentTime = audioPos;
  play(SILENT);
  syncAudioBar();
}

function play(refusal: string): void {
  endGivingWay();
  pauseAllVideos();
  startPlayer(ensureAudio()).catch((error: unknown) => {
    // Another tap came first: nothing was refused.
    if (!(error instanceof DOMException && error.name === 'AbortError')) toast(refusal);
  });
}

export function playFromStart(): void {
  seekAudio(0);
  play(SILENT);
}

export function seekAudio(seconds: number): void {
  // Moving the player alone is not enough. After a seek from 40 to 0, `onTimeUpdate` would find 40
  // still remembered and jump back.
  postAudio.audioPos = seconds;
  if (postAudio.audioEl) postAudio.audioEl.currentTime = seconds;
  syncAudioUI();
}

const SPEEDS = [1, 1.25, 1.5, 2];

export function nextAudioSpeed(): void {
  // After 2 the list has no next entry, so it begins again at 1. A speed that is not listed gives
  // index -1 and also ends at 1.
  const speed = SPEEDS[SPEEDS.indexOf(postAudio.audioSpeed) + 1] ?? 1;
  postAudio.audioSpeed = speed;
  if (postAudio.audioEl) postAudio.audioEl.playbackRate = speed;
  syncAudioUI();
}

/** As the member would: it does not go on by itself. */
export function pauseCommunityAudio(): void {
  const { audioEl } = postAudio;
  postAudio.audioWantPlay = false;
  if (audioEl && !audioEl.paused) {
    postAudio.audioPos = audioEl.currentTime || postAudio.audioPos;
    audioEl.pause();
  }
  syncAudioUI();
}

/** Lets go of the file too, so that nothing of it stays in memory. */
export function stopCommunityAudio(): void {
  const { audioEl } = postAudio;
  if (audioEl) {
    // Asked before the player is halted, since the steps below change the answer.
    const wasHeard = isSounding(audioEl);
    audioEl.pause();
    audioEl.removeAttribute('src');
    audioEl.load();
    // A player that lets go of its file no longer says that it was paused.
    if (wasHeard) clearNotices();
  }
  // With no key, `onError` ignores an error that comes from the emptied player.
  ui.audioKey = '';
  Object.assign(postAudio, {
    audioPostId: '',
    audioLabel: '帖子音频',
    audioPos: 0,
    audioWantPlay: false,
  });
  syncAudioUI();
}

function close(): void {
  // Stopping does not bring the music back by itself, so that is done here, where the member
  // closes the bar.
  stopCommunityAudio();
  resumeMusic();
}

export function stopAudioIfPost(postId: string): void {
  // Audio without a post has an empty id too, and an empty `postId` must not match it.
  if (postId && postId === postAudio.audioPostId) stopCommunityAudio();
}

export function stopComposeAudioPreview(): void {
  const { audio } = ui.compose;
  // Cards keep their address as `mediaUrl` gives it, so the draft's address has to go through it
  // before comparing.
  if (audio && mediaUrl(audio.url) === ui.audioKey) stopCommunityAudio();
}

export function syncAudioUI(): void {
  paintAudioCards();
  syncAudioBar();
}

function syncAudioBar(): void {
  const { audioEl, audioPostId, audioLabel } = postAudio;
  const isOnItsPage = isOpenPost(audioPostId);
  if (audioPostId && !isOnItsPage && !Store.findPost(audioPostId)) {
    // Emptied first: the stop comes back here.
    postAudio.audioPostId = '';
    stopCommunityAudio();
    return;
  }
  // The bar stands in for a card that is out of sight: it is hidden on the post's own page, after
  // the end, and for audio that belongs to no post.
  const isShown = ui.audioKey && audioPostId && !isOnItsPage && !audioEl?.ended;
  paintAudioBar(isShown ? { label: audioLabel, isPlaying: isSounding(audioEl) } : null);
}

function openItsPost(): void {
  const { audioPostId } = postAudio;
  if (audioPostId) go('postDetail', { postId: audioPostId });
}

let audioSwitchTimer = 0;

/** Until the new audio has said how long it is, its player may still report the old position. */
function beginAudioSwitch(): void {
  postAudio.audioSwitching = true;
  // Each switch gets its full five seconds, and an older timer cannot end a newer one. The timer
  // matters when no metadata comes: positions would otherwise stay unrecorded.
  clearTimeout(audioSwitchTimer);
  audioSwitchTimer = window.setTimeout(endAudioSwitch, 5000);
}

function endAudioSwitch(): void {
  postAudio.audioSwitching = false;
  clearTimeout(audioSwitchTimer);
}

/** Below this second a song has just begun, which some web views let it do on their own. */
const AT_START = 0.6;

function onPlay(): void {
  const { audioPos, audioSwitching } = postAudio;
  const player = ensureAudio();
  postAudio.audioWantPlay = true;
  pauseMusic();
  // A new audio is held to its beginning. Otherwise a player at 0.2 with 40 remembered goes to 40,
  // while a remembered 2 or less is not worth a jump.
  if (audioSwitching) {
    if (player.currentTime > AT_START) player.currentTime = 0;
  } else if (audioPos > 2 && player.currentTime < AT_START) {
    player.currentTime = audioPos;
  }
  syncAudioUI();
  tell('audioNotify', '岚汐音频正在播放');
  showNowPlaying('playing');
}

function onPause(): void {
  if (!postAudio.audioSwitching) postAudio.audioPos = number(postAudio.audioEl?.currentTime);
  syncAudioUI();
  showWhatWaited();
  clearNotices();
}

function clearNotices(): void {
  tell('audioNotifyStop');
  showNowPlaying('paused');
}

/** A player that has failed counts as playing until somebody halts it. */
function onError(): void {
  if (!ui.audioKey) return;
  pauseCommunityAudio();
  resumeMusic();
  toast('音频加载失败，请检查网络');
}

function onEnded(): void {
  // Forgotten at the end, or the next play would be sent back to the last seconds.
  postAudio.audioPos = 0;
  postAudio.audioWantPlay = false;
  endAudioSwitch();
  tell('audioNotifyStop');
  syncAudioUI();
  resumeMusic();
}

function onTimeUpdate(): void {
  const { audioPos, audioSwitching } = postAudio;
  const player = ensureAudio();
  if (audioSwitching) return;
  if (isSounding(player)) {
    const now = player.currentTime;
    // A player at 0.3 with 40 remembered has fallen back. It is returned before the position is
    // stored, or the 40 would be lost.
    if (now < AT_START && now < audioPos - 2) {
      player.currentTime = audioPos;
      return;
    }
    postAudio.audioPos = now;
  }
  syncAudioUI();
}

function onMetadata(): void {
  const player = ensureAudio();
  const duration = number(player.duration);
  // A length that comes out as 0 leaves the card's own in place.
  if (duration) activeAudioWrap()?.setAttribute('data-adur', String(duration));
  if (postAudio.audioSwitching) {
    // Both positions are zeroed before the switch ends, because from then on the handlers believe
    // them again.
    postAudio.audioPos = 0;
    player.currentTime = 0;
    endAudioSwitch();
  }
  syncAudioUI();
}

/** What the phone writes on its lock screen. */
function showNowPlaying(state: MediaSessionPlaybackState): void {
  attempt(() => {
    const { mediaSession } = navigator;
    // A pause changes only the state, so the title stays as it was.
    if (state === 'playing') {
      mediaSession.metadata = new MediaMetadata({
        title: '岚汐音频正在播放',
        artist: '岚汐社区',
        album: '岚汐',
      });
    }
    mediaSession.playbackState = state;
  });
}
