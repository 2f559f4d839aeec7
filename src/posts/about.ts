import { inRoom, room } from '../shell/room';
import type { ReportSubject } from './services';

/** Who likes a post, what a badge means, lists of posts, and reports. */
export const about = room(() => import('./room'));

export function reportSheet(subject: ReportSubject): void {
  inRoom(about, (here) => here.reportSheet(subject));
}

export function reportUserSheet(uid: string): void {
  inRoom(about, (here) => here.reportUserSheet(uid));
}
