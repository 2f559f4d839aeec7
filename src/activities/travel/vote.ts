import { type Fields, isRecord, listOf, number, record, text } from '../../core/base/read';
import { writeKey } from '../../core/base/storage';
import { serverDayKey } from '../../core/base/time';
import { voteClosed } from '../../core/rules/deadlines';
import { toast } from '../../shell/frame/toast';
import { countOnce, deedsOf, recallDeed } from '../../shell/page/deed';
import { ask } from './ask';
import { askVoteConfirm } from './confirm-vote';
import { NO_MORE_VOTES } from './failures';
import { KEY_MY_CODE } from './keys';
import { renderPage } from './layer';
import { newsReaders } from './overview';
import { readMe, readPlaces, readRegion, readTask } from './read-travel';
import type { Region, Task } from './records';
import { apiGet, apiPost } from './server';
import { regionByCode } from './standings';
import { state } from './state';

/** What the server holds now, with how the member stands. */
async function askForBooks(): Promise<{ reply: Fields; me: Fields }> {
  const reply = await apiGet('/api/travel/overview', '活动数据加载失败');
  if (!isRecord(reply.me)) throw new Error('travel: the books do not name the member');
  return { reply, me: reply.me };
}

/** Votes that a task has earned. */
export function claimTask(taskId: string): void {
  const claim = (): Promise<Fields> =>
    countOnce({
      name: `travel claim ${taskId}`,
      send: () => apiPost('/api/travel/claim', '领取失败', { taskId }),
      async look() {
        const { me } = await askForBooks();
        const task = listOf(me.tasks, readTask).find(({ id }) => id === taskId);
        return task?.claimed ? { votes: me.votes, task, gain: task.reward } : null;
      },
      unsure: '不确定是否已经领取，请稍后再试',
    });
  void ask(`claim:${taskId}`, claim, (reply) => {
    updateMeVotes(reply);
    replaceTask(readTask(reply.task));
    toast(`领取成功，+${number(reply.gain)} 票`);
  });
}

/** The server decides how many of them can be cast. */
export function vote(code: string, count: number): void {
  if (voteClosed()) {
    toast('投票已于 12 月 5 日 12:00 截止，感谢参与');
    return;
  }
  const { data } = state;
  if (state.acting.has(`${code}:${count}`)) return;
  const region = data && regionByCode(data, code);
  const left = data?.me ? Math.max(0, data.me.votes) : -1;
  const question = { name: region?.name || code, short: region?.short ?? '', count, left };
  askVoteConfirm(question, () => {
    if (left === 0) toast(NO_MORE_VOTES);
    else cast(code, count);
  });
}

/**
 * All votes of a day leave one trace: the count of those that were cast. At midnight it begins anew, and what was
 * left to cast tells.
 */
const VOTES = deedsOf('travel vote', () => ({
  async look({ before, what, at }): Promise<Fields | null> {
    const { reply, me } = await askForBooks();
    const [cast = 0, left = 0] = before.split(' ').map(Number);
    const isSameDay = serverDayKey(at) === serverDayKey(Date.now());
    const spent = isSameDay ? number(me.spent) - cast : left - number(me.votes);
    if (spent <= 0) return null;
    const [code = ''] = what.split(':');
    const region = listOf(reply.regions, record).find((one) => text(one.code) === code);
    return { what, spent, region, votes: me.votes, top: reply.top };
  },
  unsure: '不确定是否已经投出，请稍后再试',
}))('');

function cast(code: string, count: number): void {
  const what = `${code}:${count}`;
  const send = () => apiPost('/api/travel/vote', '投票失败', { code, count });
  const before = async () => {
    const { me } = await askForBooks();
    return `${number(me.spent)} ${number(me.votes)}`;
  };
  const vote = (): Promise<Fields> => countOnce({ ...VOTES, what, send, before });
  void ask(what, vote, (reply) => takeVote(what, reply));
}

/** Whoever got no answer, perhaps in an earlier run of the app, learns that the votes count. */
async function recallVote(): Promise<void> {
  const reply = await recallDeed(VOTES).catch(() => null);
  if (!reply) return;
  // It may have been found a while ago. The overview that has just come knows the rest better.
  takeVote(text(reply.what), { spent: reply.spent, votes: state.data?.me?.votes });
  renderPage();
}
newsReaders.push(() => void recallVote());

function takeVote(what: string, reply: Fields): void {
  const [code = '', count] = what.split(':');
  const region = readRegion(reply.region);
  updateMeVotes(reply);
  applyRegion(region);
  if (state.data && Array.isArray(reply.top)) state.data.top = readPlaces(reply.top);
  state.myCode = code;
  writeKey(KEY_MY_CODE, code);
  state.myVotes = region?.votes || state.myVotes;
  toast(outcome(Number(count), reply));
}

function outcome(count: number, { spent, votes }: Fields): string {
  const cast = number(spent);
  if (cast <= 0) return NO_MORE_VOTES;
  if (cast < count) return `票数不足，原本要投 ${count} 票，实际只投出 ${cast} 票`;
  const usedUp = text(votes) === '0' ? '，票数已经用完' : '';
  return `投票成功，已投 ${cast} 票${usedUp}`;
}

function updateMeVotes({ votes }: Fields): void {
  const { data } = state;
  if (data && votes !== undefined) data.me = { ...(data.me ?? readMe({})), votes: number(votes) };
}

function replaceTask(task: Task | null): void {
  const tasks = state.data?.me?.tasks;
  if (!task || !tasks) return;
  const at = tasks.findIndex(({ id }) => id === task.id);
  tasks.splice(at < 0 ? tasks.length : at, 1, task);
}

/** The reply may hold no more of the region than its votes and rank. */
function applyRegion(region: Region | null): void {
  const { data } = state;
  if (!region || !data) return;
  const { code, votes, rank } = region;
  const known = regionByCode(data, code);
  if (known) Object.assign(known, { votes, rank });
  else data.regions.push(region);
}
