import { tell } from '../../core/base/native';

/** Leaves the app for a web address: in the phone's browser, or in a window of its own. */
export function openOutside(address: string): void {
  if (tell('openUrl', address)) return;
  try {
    window.open(address, '_blank', 'noopener');
  } catch {
    location.href = address;
  }
}
