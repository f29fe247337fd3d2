/*
 * Receives web-tracking logs on the subdomains of the configured log endpoints. A request first
 * gets the preflight answer if it is one, then passes findFault, and only then goes to the record
 * collector. The collector is given a format that tells it how to split the request into single
 * logs, so a batch and a lone log end up as the same kind of record.
 */
import { logServiceEndpoints } from "../../../src/shared/settings/cloud.ts";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import { asArray, asRecord, isPlainObject } from "../../../src/shared/values/objects.ts";
import {
  corsHeaders,
  json,
  jsonOf,
  type RecordFormat,
  type Service,
  type ServiceRequest,
} from "../../server/api.ts";

const host = Object.values(logServiceEndpoints).map((endpoint) => `*.${endpoint}`);
const path = "/logstores/:store/track";
const apiVersion = "0.6.0";

/**
 * A body means a batch, whose logs are listed under __logs__; without one, the query itself is the
 * only log. Two entries in __logs__ thus decode to two logs.
 */
const format: RecordFormat = {
  decode: ({ query, body }) =>
    body ? asArray(jsonOf({ body }).__logs__).map(asRecord) : [parseQuery(query)],
  boilerplate: [
    ..."APIVersion TOPIC TIME OS OS_VERSION BROWSER BROWSER_VERSION IN_IFRAME REFERRER".split(" "),
    ..."RESOLUTION_SCREEN RESOLUTION_BROWSER LOCATION_HOST".split(" "),
  ],
};

/** The web-tracking interface of the cloud's log service: batches are posted, single logs stand in the query. */
export const service: Service = {
  routes: [
    {
      host,
      path,
      handle(request, { records }) {
        const headers = corsHeaders(request);
        // The x-log headers make browsers ask permission first. That request has no logs to check,
        // so it must be answered before findFault.
        if (request.method === "OPTIONS") return { status: 204, headers };
        const errorMessage = findFault(request);
        // The refusal carries the CORS headers too, or a page on another origin couldn't read its
        // message.
        if (errorMessage)
          return json({ errorCode: "ParameterInvalid", errorMessage }, { status: 400, headers });
        return records.collect(request, format);
      },
    },
  ],
};

/**
 * Returns the message for the first broken rule, or undefined. Posts state the version in a
 * header, other requests in the query.
 */
function findFault(request: ServiceRequest) {
  const { method, headers, query, body } = request;
  const version = method === "POST" ? headers["x-log-apiversion"] : query.APIVersion;
  if (version !== apiVersion) return `The API version must be ${apiVersion}.`;
  if (method !== "POST") return undefined;
  if (headers["x-log-bodyrawsize"] !== String(body.length))
    return "x-log-bodyrawsize must be the body's length.";
  const logs = asArray(jsonOf(request).__logs__);
  const isLog = (log: unknown) =>
    isPlainObject(log) && Object.values(log).every((value) => typeof value === "string");
  // The length is tested as well because every() is true for an empty list.
  return logs.length && logs.every(isLog)
    ? undefined
    : "__logs__ must list objects whose values are strings.";
}
