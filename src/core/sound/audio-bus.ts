import { G } from '../base/app';

type Player = HTMLMediaElement;

const players = new Set<Player>();

/**
 * Stops everything that plays, also players that are not in the page, if their owner registered them.
 * Nobody is told: an owner finds its player without a source and builds it anew.
 */
export const AudioBus = {
  register(player: Player | null | undefined): void {
    if (player) players.add(player);
  },

  unregister(player: Player | null | undefined): void {
    if (player) players.delete(player);
  },

  stopAll({ except }: { except?: Player | null } = {}): void {
    const inPage = document.querySelectorAll<Player>('audio, video');
    for (const player of new Set([...players, ...inPage])) {
      if (player !== except) stop(player);
    }
  },

  activeAudioCount(): number {
    return [...players].filter((player) => !player.paused && !player.ended).length;
  },

  list(): Player[] {
    return [...players];
  },
};

/** Without a source it lets go of the file and cannot go on from where it was. */
function stop(player: Player): void {
  player.pause();
  player.currentTime = 0;
  player.removeAttribute('loop');
  player.setAttribute('src', '');
  player.load();
}

/** Whoever goes back or follows a link leaves the sound behind. */
export function bindAudioBus(): void {
  window.addEventListener('popstate', () => AudioBus.stopAll());
  window.addEventListener('hashchange', () => AudioBus.stopAll());
}

declare module '../base/app' {
  interface App {
    AudioBus?: typeof AudioBus;
  }
}
G.AudioBus = AudioBus;
