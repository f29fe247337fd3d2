import { encodeText } from "../../../shared/text-encoding";
import type { LogRecord } from "../core/log-record";
import { build } from "../core/page-state";
import { stringify } from "../core/senders";

/** How the records begin that bypass `push`. An override of "" drops its field. */
export function leadingQuery(config: LogRecord | undefined, overrides: LogRecord) {
  // In these records the collector expects the URL encoded twice.
  const origin_url = encodeText(location.href);
  return stringify({ ...config, ...build.pushFields(), utdid: "", origin_url, ...overrides });
}
