/**
 * Shapes for a mail and the flowers and experience it can carry, with reading and claiming tracked
 * apart.
 */
export interface MailAward {
  type?: string;
  flowers: number;
  xp: number;
  content: string;
  claimed: boolean;
}

export interface Mail {
  id: string;
  kind: string;
  title: string;
  body: string;
  category?: string;
  ts: number;
  read: boolean;
  postId?: string;
  comp?: MailAward;
}
