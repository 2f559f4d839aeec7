/** For calls into other rooms and into the phone: a failure is as good as no answer. */
export function attempt<T>(call: () => T): T | undefined {
  try {
    return call();
  } catch {
    return undefined;
  }
}
