import { G } from '../core/base/app';
import { stopBgm } from './sound/music';

/** The games are played at her table, and sound themselves. */
export function game(): void {
  stopBgm();
  G.Games?.open?.();
}
