import { globalScope } from "../../shared/runtime";

/** The browser's own fetch, also on a page where the JSONP fetch has taken its place. */
export function findStandardFetch() {
  const pageFetch: typeof fetch & { standard?: typeof fetch } = fetch;
  return pageFetch.standard ?? pageFetch.bind(globalScope);
}
