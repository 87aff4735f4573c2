export enum LogLevel {
  ALL,
  INFO,
  WARN,
  ERROR,
  NONE,
}

// The console may be rerouted to the Logger later, so its own functions are kept from the start.
const output = {
  log: console.log.bind(console),
  info: console.info.bind(console),
  warn: console.warn.bind(console),
  error: console.error.bind(console),
};

/** Log lines. The first text may hold "%d" and "%s", which the next values fill. */
export class Logger {
  static level = LogLevel.ALL;

  static log(...values: unknown[]): void {
    if (Logger.enabled(LogLevel.ALL)) output.log(...values);
  }

  static info(...values: unknown[]): void {
    if (Logger.enabled(LogLevel.INFO)) output.info(...values);
  }

  static warn(...values: unknown[]): void {
    if (Logger.enabled(LogLevel.WARN)) output.warn(...values);
  }

  static error(...values: unknown[]): void {
    if (Logger.enabled(LogLevel.ERROR)) output.error(...values);
  }

  /** Whether lines of this level are printed: ask before building a costly text. */
  static enabled(level: LogLevel): boolean {
    return Logger.level !== LogLevel.NONE && level >= Logger.level;
  }
}
