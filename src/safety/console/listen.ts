import { byId } from '../../core/markup/dom';
import { toast } from '../../shell/frame/toast';
import { countOnce } from '../../shell/page/deed';
import { ui } from '../../shell/state/ui';
import { askForOverview, isDecided, UNSURE } from './books';
import { carryOut, wordsOf } from './carry-out';
import type { Track } from './overview';
import { adminAction } from './requests';
import { adminRefreshAnew, markHandled } from './sync';

const SINGER = '檀芷歌';

/** A week, wherever a decision limits what the poster may do. */
const HOURS = 168;

const DONE: Readonly<Record<string, string>> = {
  delete: '已删除该内容',
  ban: '已删除并封禁发布者',
};

/** About a report from the radio: `delete`, `penalty` or `ban`. */
export async function adminListenAct(reportId: string, mode: string): Promise<void> {
  const report = ui.adminCache?.listenReports.find(({ id }) => id === reportId);
  if (!report || report.status === 'done') {
    toast('这条举报已处理或不存在');
    adminRefreshAnew();
    return;
  }
  const action = mode === 'delete' ? 'listenDelete' : 'listenPenalty';
  const limits = {
    ...(mode === 'penalty' && { delete: true, blockAudio: true }),
    ...(mode === 'penalty' && report.kind !== 'audio' && { mute: true }),
    ...(mode === 'ban' && { delete: true, ban: true }),
  };
  await carryOut(
    `listen ${reportId}`,
    async () => {
      const body = { action, reportId, uid: report.targetUid, hours: HOURS, ...limits };
      await countOnce({
        name: `listen ${reportId}`,
        what: mode,
        send: () => adminAction(body),
        async look() {
          const { listenReports } = await askForOverview();
          return listenReports.some((one) => one.id === reportId && isDecided(one, action))
            ? {}
            : null;
        },
        unsure: UNSURE,
      });
      markHandled({ list: 'listenReports', id: reportId, act: action });
      toast(DONE[mode] ?? '已删除，并限制发布者权限 7 天');
      adminRefreshAnew();
    },
    (error) => wordsOf(error, '处理失败'),
  );
}

export async function adminTrackDel(trackId: string): Promise<void> {
  await carryOut(
    `track ${trackId}`,
    async () => {
      await countOnce({
        name: `track ${trackId}`,
        send: () => adminAction({ action: 'listenTrackDelete', trackId }),
        async look() {
          const { listenQueue } = await askForOverview();
          return listenQueue.some(({ id }) => id === trackId) ? null : {};
        },
        unsure: '不确定是否已经删除，请稍后再试',
      });
      toast('已从全服播放队列删除');
      adminRefreshAnew();
    },
    (error) => wordsOf(error, '删除失败'),
  );
}

export async function adminTrackAdd(): Promise<void> {
  const fields = ['admTrackTitle', 'admTrackUrl', 'admTrackBy'].map((id) =>
    byId(id, HTMLInputElement),
  );
  const written = () => fields.map((field) => field?.value.trim());
  const sent = written();
  const [title = '', url = '', by = ''] = sent;
  if (!title || !url) {
    toast(title ? '请填写本站音频路径' : '请填写歌曲名称');
    fields[title ? 1 : 0]?.focus();
    return;
  }
  await carryOut(
    'new track',
    async () => {
      const countIn = (queue: readonly Track[] = []) =>
        queue.filter((track) => track.title === title).length;
      await countOnce({
        name: `new track ${title}`,
        send: () => adminAction({ action: 'listenTrackAdd', title, url, by: by || SINGER }),
        before: async () => String(countIn(ui.adminCache?.listenQueue)),
        async look({ before }) {
          const { listenQueue } = await askForOverview();
          return countIn(listenQueue) > Number(before) ? {} : null;
        },
        unsure: '不确定是否已经加入，请稍后再试',
      });
      // The operator may be writing the next one.
      const isLeft = String(written()) === String(sent);
      for (const field of fields) if (field && isLeft) field.value = '';
      toast('已加入全服播放队列');
      adminRefreshAnew();
    },
    (error) => wordsOf(error, '添加失败'),
  );
}
