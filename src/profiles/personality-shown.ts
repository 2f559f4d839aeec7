import { readKey } from '../core/base/storage';

export const MBTI_SHOWN = 'qnl.sv.mbtiShow';

/** Whether the profile names what the personality test has found. */
export function isMbtiShown(): boolean {
  return readKey(MBTI_SHOWN) !== '0';
}
