/** The door to the challenge quiz. */
import { type ActionTable, addActions } from '../../core/act';
import { G } from '../../core/app';
import { inRoom, room } from '../../shell/room';
import { opener } from '../opener';

const quiz = room(() => import('./room'), { isRare: true });

G.Quiz = {
  ready: true,
  open: (invitation) => inRoom(quiz, (here) => here.open(invitation)),
  close: () => quiz.here?.close(),
  isOpen: () => quiz.here?.isOpen() ?? false,
};

const quizActions = {
  'quiz-open': opener(() => G.Quiz?.open, {
    failed: '答题活动打开失败，请稍后再试',
    missing: '答题活动还在加载，稍后再来',
  }),
} satisfies ActionTable;
addActions(quizActions);

type Table = typeof quizActions;
declare module '../../core/act' {
  interface ActionRegistry extends Table {}
}
