import { pageViewLogHost, recordLogHost } from "../../src/shared/settings/analytics";
import { parseQuery } from "../../src/shared/urls/query";

export interface SentRecord {
  /** Milliseconds since the page was opened. */
  time: number;
  /** The collector's path: of a record, its logkey. */
  path: string;
  fields: Record<string, string>;
  /** What the record itself says, without what the logger adds to each. */
  own: Record<string, string>;
}

/** Calls back with each record that has left the page, earlier ones included. */
export function watchRecords(onRecord: (record: SentRecord) => void) {
  const observer = new PerformanceObserver((list) => {
    for (const { name, startTime } of list.getEntries()) {
      const { host, pathname, search } = new URL(name);
      if (pathname.endsWith("/log/page-logger")) {
        onRecord({ time: startTime, path: "handed to the app", fields: {}, own: {} });
      }
      if (host !== pageViewLogHost && host !== recordLogHost) continue;
      const fields = parseQuery(search);
      onRecord({ time: startTime, path: pathname, fields, own: parseQuery(fields.gokey ?? "") });
    }
  });
  observer.observe({ type: "resource", buffered: true });
}
