import type { LogRecord } from "../../monitoring/log-record";
import type { ObslyReporter } from "../reporter";

/** What a reporter needs of the place where it runs. Each reporter has an adapter of its own. */
export interface HostAdapter {
  env: "browser" | "natyx" | "nodejs";
  root: object;
  isHttps: boolean;
  send(this: ObslyReporter, uploadUrl: string, header: string, record: LogRecord): void;
  /** The visitor id. */
  getWid(): string;
  bindUnloadEvent(reporter: ObslyReporter): void;
}
