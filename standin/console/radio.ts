import { type Fields, flag, record, text } from '../../src/core/base/read';
import { refuse } from '../http';
import { decide, mute } from '../operator';
import { changeRadio } from '../radio';
import type { World } from '../world';

export function isAboutRadio(action: string): boolean {
  return action.startsWith('listen');
}

/** Only what already lies on this site may play for everybody. */
const OWN_AUDIO = /^(sv-bgm-classic-[\w-]+\.mp3|(uploads|audio)\/[\w.-]+\.(mp3|m4a|wav))$/;

/** About the queue that all phones share, or about a report from there. */
export function decideOnRadio(world: World, given: Fields): void {
  const { queue } = world.radio;
  const action = text(given.action);
  if (action === 'listenTrackDelete') {
    removeTracks(world, ({ id }) => id === text(given.trackId));
  } else if (action === 'listenTrackAdd') {
    const url = text(given.url);
    if (!OWN_AUDIO.test(url)) refuse(400, '只接受本站已有音频');
    const [title, by] = [text(given.title), text(given.by)];
    const track = {
      id: world.nextId('q'),
      title,
      by,
      uid: 'official',
      url: `/${url}`,
      duration: 60,
    };
    changeRadio(world, { queue: [...queue, track] });
  } else {
    handleReport(world, given, action);
  }
}

function handleReport(world: World, given: Fields, action: string): void {
  const { radio } = world;
  const isMeant = ({ id, status }: Fields) => id === given.reportId && status !== 'done';
  const report = radio.reports.find((one) => isMeant(record(one)));
  if (!report) refuse(404, '这条举报已处理或不存在');
  const { targetId, kind, reason } = record(report);
  Object.assign(report, { status: 'done', act: action });
  if (kind === 'audio') removeTracks(world, ({ id }) => id === targetId);
  else radio.messages = radio.messages.filter(({ id }) => id !== targetId);

  const member = world.members.get(text(given.uid));
  if (!member) return;
  const note = text(reason);
  if (flag(given.ban)) decide(world, 'ban', { uid: member.uid, note });
  if (flag(given.mute)) mute(world, member, Number(given.hours) / 24, note);
}

function removeTracks(world: World, fits: (track: World['radio']['queue'][number]) => boolean) {
  const { queue, index } = world.radio;
  const at = queue.findIndex(fits);
  if (at < 0) return;
  const left = queue.filter((track) => !fits(track));
  // Whatever plays goes on; when it was the one itself, the next begins.
  const next = at < index ? index - 1 : index % Math.max(1, left.length);
  changeRadio(world, { queue: left, index: next, ...(at === index && { position: 0 }) });
}
