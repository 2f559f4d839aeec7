export const GONE = '这个文件已经不在了，请重新选择';

/** What a member has chosen was deleted or changed before it could be sent. */
export class GoneFile extends Error {
  override message = GONE;
}
