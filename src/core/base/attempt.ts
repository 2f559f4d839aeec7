/** For calls into other rooms and into the phone: a failure is as good as no answer. */
export function attempt<T>(call: () => T): T | undefined {
  try {
    return call();
  } catch (error) {
    // biome-ignore lint/suspicious/noConsole: members lose nothing, but whoever looks for a fault must find it
    console.error(error);
    return undefined;
  }
}
