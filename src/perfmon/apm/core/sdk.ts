import type { Config } from "./config";
import type { Bus } from "./events";
import type { Identity } from "./identity";
import type { Payload, RecordType, YesNo } from "./records";
import type { Sampling } from "./sampling";

/** What the parts of a started SDK share. */
export interface Sdk {
  /** Pages may change it at any time. */
  config: Config;
  /** The collector's base URL, as it was at start-up. */
  dsn: string;
  identity: Identity;
  bus: Bus;
  sampling: Sampling;
  /** Takes a producer's record. `auto` is "N" for one that the page captured by hand. */
  collect(type: RecordType, payload: Payload, auto?: YesNo): void;
}
