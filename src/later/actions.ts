import type { Action } from '../core/act';
import { G } from '../core/app';

/**
 * Controls whose feature is still being built, by the name that members know it under. They say so
 * honestly. Whoever builds an action takes its line out here; the folder goes with the last line.
 */
const SOON = {
  福利与支持: [
    'thanks',
    'thanks-next',
    'thanks-restart',
    'thanks-music',
    'support-pay',
    'copy-invite',
    'invite-submit',
    'welfare-invite',
    'go-qq-group',
    'welfare-policy',
    'contact-official',
  ],
} as const;

type SoonName = (typeof SOON)[keyof typeof SOON][number];

export const laterActions = Object.fromEntries(
  Object.entries(SOON).flatMap(([feature, names]) =>
    names.map((name) => [name, { run: () => G.toast?.(`「${feature}」正在布置，很快就好`) }]),
  ),
) as unknown as Readonly<Record<SoonName, Action>>;

type Table = typeof laterActions;
declare module '../core/act' {
  interface ActionRegistry extends Table {}
}
