/** The door to the challenge quiz. */

import { G } from '../../core/base/app';
import { type ActionTable, addActions } from '../../core/markup/act';
import { inRoom, room } from '../../shell/page/room';
import { opener } from '../opener';

const quiz = room(() => import('./room'), { isRare: true });

const open = (invitation?: string): void => inRoom(quiz, (here) => here.open(invitation));

G.Quiz = {
  ready: true,
  open,
  close: () => quiz.here?.close(),
  isOpen: () => quiz.here?.isOpen() ?? false,
};

const quizActions = {
  'quiz-open': opener(open, '答题活动打开失败，请稍后再试'),
} satisfies ActionTable;
addActions(quizActions);

type Table = typeof quizActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
