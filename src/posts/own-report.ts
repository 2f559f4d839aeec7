import { Store } from '../core/document/store';
import type { Report } from '../core/records';

type Subject = Pick<Report, 'type' | 'typeLabel' | 'targetId' | 'content' | 'reason'>;

/** A report by the signed-in member, as this phone keeps it. */
export function ownReport(subject: Subject & Partial<Report>): Report {
  const { me } = Store.get();
  const ts = Date.now();
  return {
    id: `r_${ts}${Math.floor(Math.random() * 99)}`,
    target: '',
    targetUid: '',
    uid: '',
    detail: '',
    ts,
    status: 'open',
    act: '',
    byName: me.name || '访客',
    byUid: me.uid ?? '',
    ...subject,
  };
}
