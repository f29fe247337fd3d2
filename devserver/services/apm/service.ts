/*
 * Answers the APM SDK's requests for its settings, and takes its batches and screenshots. The
 * collector's endpoints share one wrapper, which checks the application key and the project's
 * state, adds CORS headers and turns thrown errors into responses. Their handlers read one
 * `ApmProject` from the marketplace's state, so a change to its fields shows in the next answer.
 * Accepted entries go to the marketplace's records; an image stays in the project, and its record
 * holds just the URL.
 */
import lzString from "lz-string";
import { apmCollectorHost as host } from "../../../src/shared/settings/apm.ts";
import {
  corsHeaders,
  type Marketplace,
  type Route,
  type Service,
  type ServiceRequest,
  type ServiceResponse,
  text,
} from "../../server/api.ts";
import { boilerplate, decodeBatch } from "./batches.ts";

/** What the analytics company knows of a site; here all application keys share it. */
export class ApmProject {
  /** The cloud control's options. */
  settings: Record<string, unknown> = {
    ...{ ps: true, pr: 100, jes: true, jer: 100, ars: true, arr: 100 },
    ...{
      perf_switch: true,
      perf_rate: 100,
      blank_switch: true,
      blank_rate: 100,
      blank_thr: 60,
      shot_thr: 15,
    },
  };
  /** For how long browsers may keep them. */
  ttlMinutes = 0;
  /** How many more batches it takes before it asks for ten minutes of silence. */
  quota = Number.POSITIVE_INFINITY;
  /** A closed project asks for silence for good. */
  isClosed = false;
  /** JPEG images by their `screen_id`. */
  screenshots = new Map<string, Buffer>();
}

/**
 * Carries the status that the SDK is to see. Any other error thrown in a handler becomes a 400.
 */
class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message);
  }
}

type Handler = (request: ServiceRequest, marketplace: Marketplace) => ServiceResponse;

/** `keyName` is the query parameter with the application key. */
const endpoint = (method: Route["method"], path: string, keyName: string, handle: Handler): Route => ({
  host,
  method,
  path,
  handle(request, marketplace) {
    const headers = corsHeaders(request);
    try {
      if (!/^[\da-f]{24}$/.test(request.query[keyName] ?? "")) throw new Error("Unknown application key.");
      if (marketplace.state(ApmProject).isClosed) throw new Refusal(406, "The project is closed.");
      // `headers` comes last, so it replaces headers that a handler may have set.
      return { ...handle(request, marketplace), headers };
    } catch (error) {
      return text(String(error), { status: error instanceof Refusal ? error.status : 400, headers });
    }
  },
});

/** The APM SDK's collector. A site's "encryption" (`dc=1`) is Base64 here, in both directions. */
export const service: Service = {
  routes: [
    endpoint("GET", "/apm_cc_web", "app", serveCloudControl),
    endpoint("POST", "/apm_web_logs", "a", takeBatch),
    endpoint("POST", "/apm_web_ping", "a", takeBatch),
    endpoint("POST", "/apm_img_upload", "appkey", takeScreenshot),
    {
      host,
      path: "/screenshots/:id",
      // Stands outside `endpoint`, so an image opens without an application key, even when the
      // project is closed.
      handle({ params }, marketplace) {
        const body = marketplace.state(ApmProject).screenshots.get(params.id ?? "");
        return body ? { type: "image/jpeg", body } : { status: 404 };
      },
    },
  ],
};

function serveCloudControl({ query }: ServiceRequest, marketplace: Marketplace) {
  if (query.os !== "web" || !query.stlq_sdk_ver) throw new Error("os and stlq_sdk_ver are required.");
  const { settings, ttlMinutes } = marketplace.state(ApmProject);
  const actions = Object.entries(settings).map(([opt, set]) => ({ opt, set }));
  const config = { common: { updateInteval: ttlMinutes }, app_configs: [{ actions }] };
  const body = JSON.stringify({ cver: 1, config });
  // `btoa` takes Latin-1 only: a setting with Chinese text would throw here and end as a 400.
  return text(query.dc ? btoa(body) : body);
}

function takeBatch(request: ServiceRequest, marketplace: Marketplace) {
  // Counts before the batch is read, so a malformed one uses up quota too. With a quota of 2, two
  // requests pass and the third gets 405; infinity stays infinity. Screenshots don't count.
  if (marketplace.state(ApmProject).quota-- <= 0) throw new Refusal(405, "The quota is used up.");
  const entries = decodeBatch(plainBody(request));
  // All entries carry the `pid` of the one header, so checking the first is enough.
  if (entries[0]?.pid !== request.query.a) throw new Error("The batch is another project's.");
  return marketplace.records.collect(request, { decode: () => entries, boilerplate });
}

function takeScreenshot(request: ServiceRequest, marketplace: Marketplace) {
  const { screen_id = "", uid } = request.query;
  const dataUrl = lzString.decompressFromEncodedURIComponent(plainBody(request));
  // Text that can't be decompressed may give null, which the pattern sees as "null" and doesn't
  // match; the next line then refuses it.
  const [, base64] = /^data:image\/jpeg;base64,(.+)$/.exec(dataUrl) ?? [];
  if (!base64 || !/^[\da-f]{32}$/.test(screen_id)) throw new Error("Expected a screen_id and a JPEG image.");
  marketplace.state(ApmProject).screenshots.set(screen_id, Buffer.from(base64, "base64"));
  const entry = { screen_id, uid, image: `${request.url.origin}/screenshots/${screen_id}` };
  return marketplace.records.collect(request, { decode: () => [entry] });
}

function plainBody({ query, body }: ServiceRequest) {
  try {
    return query.dc ? atob(body) : body;
  } catch {
    // `atob` throws on text that isn't Base64, which gives a 419 instead of the general 400.
    throw new Refusal(419, "The body can't be decrypted.");
  }
}
