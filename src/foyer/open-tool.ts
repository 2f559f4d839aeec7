import type { ActionTable } from '../core/markup/act';
import { guarded } from '../safety/minor/gate';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { go } from '../shell/page/navigate';
import { openOutside } from '../shell/phone/open-outside';
import { TOOLS } from './tools';

export const toolActions = {
  tools: { run: () => go('tools') },
  'open-tool': { run: (id) => askToLeaveFor(id) },
} satisfies ActionTable;

function askToLeaveFor(id: string | null): void {
  // Members under protection do not leave for places where strangers meet.
  if (guarded('qq')) return;
  const tool = TOOLS.find((one) => one.id === id);
  if (!tool) {
    toast('工具不存在');
    return;
  }
  openDialog({
    title: '即将离开岚汐',
    desc: `「${tool.name || '这个工具'}」是第三方站点，将跳转到：\n${tool.url}\n\n第三方页面的内容与隐私政策由对方负责，请确认后再继续。`,
    okText: '继续前往',
    cancelText: '留在岚汐',
    onOk: () => openOutside(tool.url),
  });
}

type Table = typeof toolActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
