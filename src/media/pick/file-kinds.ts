/** Phones give many files no type, or a wrong one; then their name has to tell. */
const KINDS = {
  video: [/^video\//i, /\.(mp4|mov|m4v|3gp|webm|mkv|avi)$/i],
  picture: [/^image\//i, /\.(jpe?g|png|webp|gif|heic|heif)$/i],
  gif: [/^image\/gif/i, /\.gif$/i],
  photo: [/^image\/(jpeg|hei[cf])/i, /\.(jpe?g|hei[cf])$/i],
  jpeg: [/^image\/jpeg/i, /\.jpe?g$/i],
  audio: [/^audio\//i, /\.(mp3|m4a|aac|wav|ogg|opus|flac|amr)$/i],
} satisfies Record<string, readonly [type: RegExp, name: RegExp]>;

export type FileKind = keyof typeof KINDS;

export function isKind(kind: FileKind, { type, name }: Pick<File, 'type' | 'name'>): boolean {
  const [types, names] = KINDS[kind];
  return types.test(type) || names.test(name);
}
