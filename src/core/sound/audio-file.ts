/** Phones name and type audio files in many ways; the server gets one of these. */
const TYPES: Readonly<Record<string, string>> = {
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
  '.wav': 'audio/wav',
  '.aac': 'audio/aac',
  '.ogg': 'audio/ogg',
  '.opus': 'audio/ogg',
  '.flac': 'audio/flac',
  '.amr': 'audio/amr',
};

/** The first word that the type contains gives the ending of a file without a name. */
const ENDINGS: readonly (readonly [word: RegExp, ending: string])[] = [
  [/mpeg/, '.mp3'],
  [/mp4|m4a/, '.m4a'],
  [/wav/, '.wav'],
  [/ogg/, '.ogg'],
  [/opus/, '.opus'],
  [/flac/, '.flac'],
  [/amr/, '.amr'],
  [/aac/, '.aac'],
];

export interface AudioFile {
  body: Blob;
  type: string;
  name: string;
}

/** What to send for a picked file: its MP3 when there is one, else the file itself. */
export function audioFile(source: Blob, name: string, mp3: Blob | null): AudioFile {
  const newName = `audio_${Date.now()}`;
  if (mp3) return { body: mp3, type: 'audio/mpeg', name: `${newName}.mp3` };
  const type = typeOf(source.type.toLowerCase(), name);
  const ending = ENDINGS.find(([word]) => word.test(type))?.[1] ?? '.mp3';
  return { body: source, type, name: name || newName + ending };
}

function typeOf(own: string, name: string): string {
  // Recordings of a phone often come as video without a picture.
  if (/video\/|audio\/mp4|audio\/(x-)?m4a/.test(own)) return 'audio/mp4';
  if (/audio\/(wave|x-wav)/.test(own)) return 'audio/wav';
  const bare = own.split(';', 1)[0]?.trim() ?? '';
  if (bare.startsWith('audio/')) return bare;
  const ending = /\.[a-z0-9]{1,5}$/.exec(name.toLowerCase())?.[0] ?? '';
  return TYPES[ending] ?? 'audio/mpeg';
}
