import { API } from '../core/api';
import { Store } from '../core/document/store';
import { openDialog } from '../shell/frame/dialog';
import { toast } from '../shell/frame/toast';
import { ui } from '../shell/state/ui';
import { sendWords } from '../shell/words/words';

/** Asks the owner of a group that was found to let the member in. */
export function askToJoin(groupId: string | null): void {
  const group = ui.searchResult?.groups.find((one) => one.id === groupId);
  if (!group) return;
  openDialog({
    title: `申请加入「${group.name}」`,
    desc: '群主会在「入群申请」里审核。可以填写你与群主题相关的备注，方便群主判断。',
    input: true,
    place: `join ${group.id}`,
    maxlength: 60,
    placeholder: '例如：做调音，想一起交流工程',
    okText: '提交申请',
    onOk: (note) => apply(group.id, note),
    otherwise: '申请失败',
  });
}

async function apply(groupId: string, note: string): Promise<void> {
  if (API.isRemote()) {
    await sendWords(`join ${groupId}`, note, API.joinGroup(groupId, note));
  } else if (!applyHere(groupId, note)) {
    toast('群聊不存在');
    return;
  }
  toast('申请已提交，等待群主审核');
}

/** In the demonstration the account's own groups are all there is. */
function applyHere(groupId: string, note: string): boolean {
  const group = Store.findChat(groupId);
  if (!group) return false;
  const { name, avatar, photo, code } = Store.get().me;
  const requests = group.requests ?? [];
  if (!requests.some((request) => request.uid === 'me')) {
    group.requests = [...requests, { uid: 'me', name, avatar, photo, code, note, mutual: false }];
    Store.save();
  }
  return true;
}
