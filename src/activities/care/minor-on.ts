import { G } from '../../core/app';
import { attempt } from '../../core/attempt';

/** Letters of strangers are not for members under protection. */
export function minorOn(): boolean {
  return attempt(() => G.Minor?.on?.()) ?? false;
}
