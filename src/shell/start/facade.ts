import { G } from '../../core/base/app';
import { openDialog } from '../frame/dialog';
import { maybePolicyNotice } from '../news/notices';
import { go, goBack, switchTab } from '../page/navigate';
import { render } from '../page/render';
import { releaseHistory } from '../page/way-back';

/** The shell for whoever is outside of the app's modules, such as tests and the benchmark. */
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
