import { renderQuietly } from '../shell/page/render';
import { ui } from '../shell/state/ui';
import type { Policy } from './policies/policy-markup';

type Policies = Readonly<Record<string, Policy | undefined>>;

const RETRY_AFTER = 1000;

let texts: Policies | null = null;
let isComing = false;
let failedAt = 0;

/** The texts are a script of their own, which the first screen does not wait for. */
export async function loadPolicies(): Promise<void> {
  if (texts || isComing || Date.now() - failedAt < RETRY_AFTER) return;
  isComing = true;
  try {
    const { QNL_POLICIES } = await import('./policies/documents');
    texts = QNL_POLICIES;
    // Where others than the app's own pages look for them.
    Object.assign(globalThis, { QNL_POLICIES });
  } catch {
    failedAt = Date.now();
  }
  isComing = false;
  if (ui.view === 'rules') renderQuietly();
}

/** Whoever asks for the texts makes them come. */
export function policyTexts(): Policies | 'coming' | 'lost' {
  void loadPolicies();
  return texts ?? (isComing ? 'coming' : 'lost');
}
