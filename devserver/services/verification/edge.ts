import { parseQuery } from "../../../src/shared/urls/query.ts";
import { json, jsonOf, type Marketplace, type ServiceRequest, text } from "../../server/api.ts";
import { Checks, type Demand, endpointFolder, hasPass } from "./checks.ts";
import { endpoints } from "./endpoints.ts";
import { verificationPage } from "./verification-page.ts";

/** No pass lifts these. */
const notices = /^(deny|block|loginlv|wait|upgrade|close)/;

/** The path becomes the hidden form's action, where two slashes would begin a host. */
const pathOf = ({ pathname }: URL) => pathname.replace(/^\/+/, "/");

/** Stands before every host: serves the endpoints below any path, and guards the URLs that a fault protects. */
export function edge(request: ServiceRequest, marketplace: Marketplace) {
  const { url, fault } = request;
  const [path = "", endpoint] = pathOf(url).split(endpointFolder);
  if (endpoint !== undefined) return serveEndpoint(path, endpoint, request, marketplace);
  if (url.pathname.startsWith("/-/container/gateway/")) return takeNativeReport(request, marketplace);
  // The gateway has its own way of asking.
  return fault?.verification && !fault.refusal ? guard(fault.verification, request, marketplace) : undefined;
}

/** The verification page in place of the one that was asked for; nothing for a visitor who may go on. */
export function guard(demand: Demand, request: ServiceRequest, marketplace: Marketplace) {
  if (!notices.test(demand.action) && hasPass(request, marketplace)) return undefined;
  const check = marketplace.state(Checks).start(demand, pathOf(request.url).replace(/\/$/, ""));
  return verificationPage(check, request, marketplace);
}

function serveEndpoint(path: string, endpoint: string, request: ServiceRequest, marketplace: Marketplace) {
  const [name = ""] = endpoint.split("/");
  const check = marketplace.state(Checks).find(request.query.x5secdata);
  return (
    endpoints.get(name)?.({ request, marketplace, path, check }) ?? text("No such endpoint", { status: 404 })
  );
}

/** An app's gateway connection brings the report in the place of the API's version. */
function takeNativeReport(request: ServiceRequest, { records }: Marketplace) {
  const { v } = jsonOf(request);
  if (!String(v).startsWith(`${endpointFolder.slice(1)}sdrp?`)) return undefined;
  const url = new URL(`/${v}`, request.url);
  records.collect({ ...request, url }, { decode: ({ query }) => [parseQuery(query)] });
  return json({ ret: ["SUCCESS::调用成功"], data: {} });
}
