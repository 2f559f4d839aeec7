import type { Child, Markup } from '../../core/markup/html';
import { askSheet } from '../shared/parts';
import { type Control, use } from './controls';

type Answer = readonly [label: string, control: Control];

/** A question to the member. A touch beside the answers is the careful one of them. */
export const ask = (title: string, text: Child, no: Answer, yes: Answer) => (): Markup =>
  askSheet({
    id: 'gmConfirmMask',
    title,
    text,
    no: { label: no[0], control: use(no[1]) },
    yes: { label: yes[0], control: use(yes[1]) },
    beside: use(no[1]),
  });
