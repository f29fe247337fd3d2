/*
 * Takes in the error reporters' records and serves the files they load. Collector routes share one
 * handler and differ in path and in the format that decodes the payload. The sampling rates live
 * in the marketplace's state, and the bootstrap script comes from its content store.
 */
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import {
  codeTrackSamplingPath,
  consoleShortHost,
  statisticsLogHost,
  trackerPatchPath,
} from "../../../src/shared/settings/error-reporting.ts";
import {
  corsHeaders,
  file,
  json,
  jsonp,
  type RecordFormat,
  type Route,
  type Service,
  script,
  text,
} from "../../server/api.ts";
import { businessBatch, codeTrackMessage, singleRecord } from "./formats.ts";

/** One in how many occurrences of a merge key the code tracker sends, in each of its queues. */
export class CodeTrackRates {
  /**
   * Both start empty. The keys are merge keys and the values are the N of "one in N".
   */
  normal: Record<string, number> = {};
  full: Record<string, number> = {};
}

const collector = (path: string, format: RecordFormat): Route => ({
  host: statisticsLogHost,
  path,
  handle(request, { records }) {
    // The decoders throw on malformed records, for example when a hash does not match its message.
    // Catching that here turns it into a 400 with the reason as text.
    try {
      return records.collect(request, format);
    } catch (error) {
      return text(String(error), { status: 400 });
    }
  },
});

/** The statistics log, which takes the error reporters' records, and the files that those reporters fetch. */
export const service: Service = {
  routes: [
    collector("/*", singleRecord),
    collector("/faultline.business.datax", businessBatch),
    ...["1.1", "1.3", "1.4"].map((channel) => collector(`/codetrack.${channel}`, codeTrackMessage)),
    {
      host: assetsHost,
      path: codeTrackSamplingPath,
      handle({ url }, marketplace) {
        // Looked up on each request, so the answer has the rates as they stand at that moment.
        const rates = marketplace.state(CodeTrackRates);
        // The parameter's presence alone selects JSONP, and its value is not read. The name handed
        // to jsonp is the last segment of the path.
        return url.searchParams.has("zvh_callback")
          ? jsonp(url.pathname.split("/").pop(), rates)
          : json(rates);
      },
    },
    {
      host: assetsHost,
      path: trackerPatchPath,
      handle: (request) =>
        file("./tracker-patch.js", import.meta.url, { headers: corsHeaders(request), verbatim: true }),
    },
    {
      host: consoleShortHost,
      path: "/tracker/trevik.js",
      async handle(_, { content }) {
        // The store answers a list in the order of the paths, here with one entry. If that is
        // undefined, the route gives no answer of its own.
        const [bootstrap] = await content.files(["stlq-f2e/cdn-res/tracker/trevik.js"]);
        return bootstrap === undefined ? undefined : script(bootstrap, { verbatim: true });
      },
    },
  ],
};
