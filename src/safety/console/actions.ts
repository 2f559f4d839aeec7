import type { ActionTable } from '../../core/markup/act';
import { render } from '../../shell/page/render';
import { ui } from '../../shell/state/ui';
import { adminAct, adminPenaltySheet, parseAdminKey } from './decide';
import { adminListenAct, adminTrackAdd, adminTrackDel } from './listen';
import { askToFollow } from './material';
import { adminMsgSend } from './message';
import { adminMinorReset } from './minors/reset-pin';
import { adminMinorRefresh } from './minors/zone';
import { adminMinorAct, adminMinorAppeal, adminMinorForce } from './minors/zone-acts';
import { enterConsole, refreshShown } from './sign-in';

/** What a button needs to say besides its name stands in one argument, "a|b|c". */
function parts(id: string | null): [string, string, string] {
  const [one = '', two = '', three = ''] = (id ?? '').split('|');
  return [one, two, three];
}

function setMessage(message: Partial<typeof ui.adminMsg>): void {
  Object.assign(ui.adminMsg, message);
  render();
}

export const consoleActions = {
  admin: { run: enterConsole },
  'admin-refresh': { run: refreshShown },
  'admin-tab': {
    run(id) {
      ui.adminTab = id ?? 'reports';
      render();
      if (id === 'minorZone') void adminMinorRefresh();
    },
  },

  'admin-msg-mode': { run: (id) => setMessage({ mode: id === 'dm' ? 'dm' : 'mail' }) },
  'admin-msg-scope': { run: (id) => setMessage({ scope: id === 'one' ? 'one' : 'all' }) },
  'admin-msg-cat': { run: (id) => setMessage({ category: id || '活动公告' }) },
  'admin-msg-send': { run: () => void adminMsgSend() },

  'admin-penalty': { run: (id) => adminPenaltySheet(parseAdminKey(id ?? '')) },
  'admin-user': { run: (id) => adminPenaltySheet({ uid: id ?? '' }) },
  'admin-act': {
    run(id) {
      const [key, code] = parts(id);
      void adminAct(parseAdminKey(key), code);
    },
  },

  'admin-link': { run: askToFollow },

  'admin-listen': {
    run(id) {
      const [reportId, mode] = parts(id);
      void adminListenAct(reportId, mode);
    },
  },
  'admin-track-del': { run: (id) => void adminTrackDel(id ?? '') },
  'admin-track-add': { run: () => void adminTrackAdd() },

  'admin-minor-refresh': { run: () => void adminMinorRefresh() },
  'admin-minor-act': { run: (id) => adminMinorAct(...parts(id)) },
  'admin-minor-force': {
    run(id) {
      const [uid, mode] = parts(id);
      adminMinorForce(uid, mode);
    },
  },
  'admin-minor-appeal': {
    run(id) {
      const [appeal, answer] = parts(id);
      adminMinorAppeal(appeal, answer);
    },
  },
  'admin-minor-reset': { run: (id) => adminMinorReset(id ?? '') },
} satisfies ActionTable;

type Table = typeof consoleActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
