/** Version of the privacy and minor-protection policies; a new one is announced to everybody once. */
export const POLICY_NOTICE_VERSION = '2026-11-30-M2';
