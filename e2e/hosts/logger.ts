// Outside a browser a release prints nothing, and its handlers, observers and timers run under a catch: only its Logger
// hears of their exceptions.

/** Prints what goes wrong from now on, if these are the exports of the script that holds the Logger. */
export function overhearLogger(exported: object): void {
  const { error: print } = console;
  const logger = Object.values(exported).find(
    value => typeof value?.enabled === 'function' && 'level' in value,
  );
  if (!logger) return;
  logger.error = (...values: unknown[]) =>
    print(values.map(value => (value instanceof Error ? value.stack : String(value))).join(' '));
}
