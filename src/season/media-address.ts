import { API } from '../core/api';

const AUDIO_FILE = /^[\w.-]+\.(mp3|m4a|aac|wav|ogg|flac)(\?|$)/i;

/** Where a song or face of the season lies. What is neither the server's nor the web's is the app's own. */
export function apiUrl(address: string | null | undefined): string {
  const given = address ?? '';
  if (given.startsWith('/')) return API.base + given;
  return AUDIO_FILE.test(given) ? `${API.base}/media/${given}` : given;
}
