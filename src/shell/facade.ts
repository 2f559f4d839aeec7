import { G } from '../core/app';
import { openDialog } from './dialog';
import { go, goBack, leaveZhiriHistory, switchTab } from './navigate';
import { maybePolicyNotice } from './notices';
import { render } from './render';

/** The shell's door for layers that paint themselves, such as games and the season. */
const app = {
  go,
  goBack,
  render,
  switchTab,
  openDialog,
  leaveZhiriHistory,
  policyNotice: () => maybePolicyNotice(0),
};

declare module '../core/app' {
  interface App {
    app?: typeof app;
  }
}
G.app = app;
