import { attempt } from "../../shared/guarded";

export type Logger = ReturnType<typeof createLogger>;

/** Writes to the console in debug mode, and otherwise does nothing. */
export function createLogger(isDebug?: boolean) {
  const write =
    (level: "trace" | "debug" | "log" | "info" | "warn" | "error") =>
    (...parts: unknown[]) => {
      if (isDebug) attempt(() => console[level]("obsly-reporter", ...parts));
    };
  return {
    trace: write("trace"),
    debug: write("debug"),
    log: write("log"),
    info: write("info"),
    warn: write("warn"),
    error: write("error"),
  };
}
