/** What members read when a song does not arrive; the first that fits. Without words the server's own do. */
const TROUBLES: readonly (readonly [trouble: RegExp, words?: string])[] = [
  // An upload that has expired is no sign-in that has.
  [
    /分片.*(不完整|未上传|大小)|上传会话.*(过期|不存在)|重新发送/s,
    '上传中途断开了，请重新选择这个音频再传一次',
  ],
  [/401|未登录|登录状态|token|session|会话.*(失效|过期)/is, '登录状态已失效，请重新登录后再上传'],
  [/507|存储空间|磁盘|空间不足/, '服务器存储空间不足，请稍后再试'],
  [/静音|没有.*音轨|音轨.*(无效|不存在)|解码|ffmpeg/is],
  [/超时|timeout|timed out/i, '上传超时了，请换一个网络再试'],
  [/网络|failed to fetch|network|load failed|断|offline/i, '网络连接中断，请检查网络后重试'],
  [/^[\u4e00-\u9fa5].{0,41}$/s],
];

/** What failed first says why. The words around it only say that something did. */
export function uploadTrouble(error: unknown): string {
  const first = error instanceof Error ? (error.cause ?? error) : error;
  const said = (first instanceof Error ? first.message : '').trim();
  const found = TROUBLES.find(([trouble]) => trouble.test(said));
  return found ? (found[1] ?? said) : '上传失败，请稍后重试';
}
