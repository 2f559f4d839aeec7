import { G } from '../../core/base/app';
import { openDialog } from '../frame/dialog';
import { maybePolicyNotice } from '../news/notices';
import { go, goBack, switchTab } from '../page/navigate';
import { render } from '../page/render';
import { releaseHistory } from '../page/way-back';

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

declare module '../../core/base/app' {
  interface App {
    app?: typeof app;
  }
}
G.app = app;
