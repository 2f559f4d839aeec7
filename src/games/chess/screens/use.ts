import { controlMarks } from '../../shared/controls';

export const { use, useWith } = controlMarks('data-ch');
