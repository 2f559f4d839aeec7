import type { ActionTable } from '../../../core/markup/act';
import { reportSheet } from '../../../posts/report';
import { ui } from '../../../shell/state/ui';
import { askToSeal } from './capsule';
import { toggleStep } from './plan';
import { fillWish, openWishForm, sendWish } from './wish-form';
import { loadBirthdayZone } from './zone';

export const birthdayActions = {
  'birthday-zone-refresh': { run: () => void loadBirthdayZone() },
  'bday-wish-open': { run: (uid) => openWishForm(uid ?? '') },
  'bday-wish-fill': { run: (_, chip) => fillWish(chip?.dataset.text ?? '') },
  'bday-wish-send': { run: (uid) => sendWish(uid ?? '') },
  'bday-wish-report': { run: (id) => reportWish(id ?? '') },
  'bday-plan-toggle': { run: (step) => toggleStep(step) },
  'bday-note-save': { run: () => askToSeal() },
} satisfies ActionTable;

function reportWish(id: string): void {
  const wish = ui.birthdayZone.data?.wishesReceived.find((one) => one.id === id);
  reportSheet({
    kind: 'birthday_wish',
    targetId: id,
    label: '生日祝福',
    content: wish?.text ?? '',
  });
}

type Table = typeof birthdayActions;
declare module '../../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
