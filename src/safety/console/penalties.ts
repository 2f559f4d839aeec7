interface Penalty {
  /** What the server calls it. */
  readonly k: string;
  readonly label: string;
  /** -1 for without end. */
  readonly hours?: number;
}

/** What operators choose from. */
export const PENALTIES: readonly Penalty[] = [
  { k: 'warn', label: '警告并记录' },
  { k: 'mute1', label: '禁言 1 天', hours: 24 },
  { k: 'mute7', label: '禁言 7 天', hours: 168 },
  { k: 'mute0', label: '永久禁言', hours: -1 },
  { k: 'ban', label: '封禁账号' },
  { k: 'resetAvatar', label: '重置头像为默认' },
  { k: 'ignore', label: '忽略（不违规）' },
];
