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

type Request = Pick<PerformanceEntry, "name" | "startTime">;

declare global {
  interface Window {
    notedFetches?: Request[];
  }
}

/** Page script for before the logger. Browsers tell nothing of requests whose responses a page may not read. */
export const noteFetches = `notedFetches = [];
  { const { fetch } = window;
    window.fetch = (url, options) => {
      notedFetches.push({ name: String(url), startTime: performance.now() });
      return fetch(url, options);
    }; }`;

/** Calls back with each record that has left the page, earlier ones included. */
export function watchRecords(onRecord: (record: SentRecord) => void) {
  function read({ name, startTime }: Request) {
    const { host, pathname, search } = new URL(name, location.href);
    if (pathname.endsWith("/log/page-logger")) {
      onRecord({ time: startTime, path: "handed to the app", fields: {}, own: {} });
    }
    if (host !== pageViewLogHost && host !== recordLogHost) return;
    const fields = parseQuery(search);
    onRecord({ time: startTime, path: pathname, fields, own: parseQuery(fields.gokey ?? "") });
  }
  const observer = new PerformanceObserver((list) => list.getEntries().forEach(read));
  observer.observe({ type: "resource", buffered: true });
  const fetched = window.notedFetches ?? [];
  fetched.forEach(read);
  fetched.push = (...requests) => {
    requests.forEach(read);
    return requests.length;
  };
}
