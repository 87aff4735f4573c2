import { Logger, LogLevel } from './logger';

/** Handlers, observers and timers run under a catch: only the log tells that one of them has failed. */
export function logErrorsTo(errors: string[]): void {
  Logger.level = LogLevel.NONE;
  Logger.error = (...values) => {
    errors.push(values.map(value => (value instanceof Error ? value.stack : String(value))).join(' '));
  };
}
