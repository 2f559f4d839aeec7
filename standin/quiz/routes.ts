import { number, text } from '../../src/core/base/read';
import { dayKey } from '../days';
import { type App, DONE, input, refuse, signedIn } from '../http';
import type { Member } from '../records';
import type { World } from '../world';
import { better, boardsAt, type Score } from './boards';
import { createInvitations } from './invitations';
import { askNext, detailsOf, drawRun, judge, type Run, scoreOf, timeOf } from './runs';

export function quizRoutes(app: App, world: World): void {
  const runs = new Map<Member, Run[]>();
  const invitations = createInvitations();

  const today = () => dayKey(world.now());
  const runsOf = (member: Member, day?: string) =>
    (runs.get(member) ?? []).filter((run) => !day || run.day === day);
  const bestOf = (member: Member, day: string): (Score & { run: Run }) | null =>
    runsOf(member, day)
      .filter(({ endReason }) => endReason)
      .map((run) => ({ run, score: scoreOf(run), ms: timeOf(run) }))
      .sort(better)[0] ?? null;
  const ranksFor = (me: Member) => boardsAt(world, me, bestOf);

  const chancesOf = (me: Member) => {
    const used = runsOf(me, today()).filter((run) => world.countsOpenRuns || run.endReason);
    const attemptsUsed = used.length;
    const maxAttempts = invitations.rewarded(me, today()) ? 2 : 1;
    const invite = invitations.of(me, today());
    return { canStart: attemptsUsed < maxAttempts, attemptsUsed, maxAttempts, invite };
  };
  const dayOf = (me: Member) => {
    const best = bestOf(me, today());
    const rank = ranksFor(me).daily.mine?.rank;
    return {
      ...chancesOf(me),
      done: best !== null,
      best: best && { score: best.score, ms: best.ms, endReason: best.run.endReason, rank },
    };
  };
  const stateOf = (me: Member) => {
    const run = runsOf(me, today()).at(-1);
    return {
      open: world.quizOpen,
      today: dayOf(me),
      attempt: run && {
        id: run.id,
        done: run.endReason !== '',
        score: scoreOf(run),
        answered: run.answered,
      },
      ranks: ranksFor(me),
    };
  };
  const runNamed = (me: Member, id: unknown): Run =>
    runsOf(me).find((run) => run.id === text(id)) ?? refuse(404, '没有找到这一轮答题');

  app.get('/api/quiz/state', (c) => c.json(stateOf(signedIn(c))));

  app.post('/api/quiz/start', (c) => {
    const me = signedIn(c);
    if (!world.quizOpen) refuse(409, '活动还没有开始');
    let run = runsOf(me, today()).at(-1);
    // A phone that has not got the first question asks again, and finds the run that it began.
    if (!run || run.endReason || run.answered) {
      if (!chancesOf(me).canStart) refuse(409, '今天的答题机会已经用完，明天再来');
      const seen = new Set(runsOf(me).flatMap(({ questions }) => questions.map(({ id }) => id)));
      run = drawRun(world.nextId('qz'), today(), seen);
      runs.set(me, [...runsOf(me), run]);
    }
    const state = stateOf(me);
    return c.json({ ...state, attempt: { ...state.attempt, current: askNext(run, world.now()) } });
  });

  app.post('/api/quiz/answer', async (c) => {
    const { attemptId, qid, choice } = await input(c);
    const run = runNamed(signedIn(c), attemptId);
    return c.json(judge(run, text(qid), number(choice, -1), world.now()));
  });

  app.post('/api/quiz/abandon', async (c) => {
    const run = runNamed(signedIn(c), (await input(c)).attemptId);
    run.endReason ||= 'abandon';
    return c.json(DONE);
  });

  app.get('/api/quiz/result', (c) => {
    const me = signedIn(c);
    const run = runNamed(me, c.req.query('attemptId'));
    if (!run.endReason) refuse(409, '这一轮还没有结束');
    const ranks = ranksFor(me);
    const summary = {
      ...chancesOf(me),
      id: run.id,
      score: scoreOf(run),
      answered: run.answered,
      ms: timeOf(run),
      rank: ranks.daily.mine?.rank,
      perfect: run.endReason === 'finished',
      endReason: run.endReason,
      date: run.day.replace(/-(\d)\b/g, '-0$1'),
    };
    return c.json({ summary, details: detailsOf(run), ranks });
  });

  app.get('/api/quiz/invite', (c) => {
    const me = signedIn(c);
    return c.json({ invite: invitations.of(me, today()), today: dayOf(me) });
  });

  app.post('/api/quiz/invite/create', (c) => {
    const me = signedIn(c);
    const { origin } = new URL(c.req.url);
    const site = c.req.header('Origin') ?? origin;
    const linkTo = (token: string) => `${site}/?api=${origin}#quiz_invite=${token}`;
    invitations.create(me, today(), linkTo);
    const invite = invitations.of(me, today());
    return c.json({ invite, link: invite.link });
  });

  app.post('/api/quiz/invite/accept', async (c) => {
    const me = signedIn(c);
    invitations.accept(me, today(), text((await input(c)).token));
    const day = dayOf(me);
    return c.json({ today: day, message: day.invite.message });
  });
}
