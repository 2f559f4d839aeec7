import { ui } from '../state/ui';
import { toast } from './toast';

/** Until a demanded update is installed the community can be read, and nothing else be done. Says so. */
export function mustUpdate(): boolean {
  if (ui.forceUpdate) toast('请先更新到最新版，更新前只能浏览社区');
  return ui.forceUpdate;
}
