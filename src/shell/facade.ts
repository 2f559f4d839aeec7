import { G } from '../core/base/app';
import { openDialog } from './dialog';
import { go, goBack, switchTab } from './navigate';
import { maybePolicyNotice } from './notices';
import { render } from './render';
import { releaseHistory } from './way-back';

/** The shell's door for layers that paint themselves, such as games and the season. */
const app = {
  go,
  goBack,
  render,
  switchTab,
  openDialog,
  leaveZhiriHistory: releaseHistory,
  policyNotice: () => maybePolicyNotice(0),
};

declare module '../core/base/app' {
  interface App {
    app?: typeof app;
  }
}
G.app = app;
