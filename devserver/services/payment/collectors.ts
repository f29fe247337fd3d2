/*
 * Takes analytics records around payment and checks them before they are collected. A request that
 * lacks a needed field, names an unknown callback or has an unknown layout is answered with status
 * 400 and the reason, and isn't recorded. Visitor matching takes two requests: the first is
 * recorded and redirected to the BI host, where the handler for BI records takes the second.
 * Comma-separated lines get their field names from a table of layouts, which serves both the check
 * and the decoding.
 */
import { fromLocalHost } from "../../../build/local-hosts.ts";
import { pageViewLogHost } from "../../../src/shared/settings/analytics.ts";
import { paymentBiHost, spmRecordHost, testSpmRecordHost } from "../../../src/shared/settings/payment.ts";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import {
  type Marketplace,
  type RecordFormat,
  type Route,
  redirect,
  type ServiceRequest,
  text,
} from "../../server/api.ts";

/**
 * Shared by the route and the check in `matchVisitor`, so that the redirect leads to a path with a
 * handler.
 */
const matchPath = "/web/1.do";

export const collectorRoutes: Route[] = [
  { host: paymentBiHost, path: "/web/bi.do", handle: takeBiRecord },
  { host: paymentBiHost, path: matchPath, handle: takeBiRecord },
  { host: pageViewLogHost, path: "/5.gif", handle: matchVisitor },
  { host: [spmRecordHost, testSpmRecordHost], path: "/spmRecord.json", handle: takeLine },
];

const refuse = (reason: string) => text(reason, { status: 400 });

function takeBiRecord(request: ServiceRequest, { records }: Marketplace) {
  // An empty value counts as missing, and the answer names just the first such field.
  const missing = ["ref", "pg", "BIProfile", "v"].find((name) => !request.query[name]);
  if (missing) return refuse(`The field ${missing} is missing.`);
  return records.collect(request, { boilerplate: ["r", "v", "screen", "color", "sc", "utmhn"] });
}

/** Passes the record on to the payment site's collector, and nowhere else, with the device's id if it has one. */
function matchVisitor(request: ServiceRequest, { records }: Marketplace) {
  const { url = "" } = request.query;
  const target = URL.canParse(url) ? new URL(url) : undefined;
  if (!target || fromLocalHost(target.host) !== paymentBiHost || target.pathname !== matchPath)
    return refuse("This callback is not known.");
  records.collect(request);
  // The id is appended with "&", so the callback has to bring a query of its own. Without the
  // cookie, `cna` is sent empty.
  return redirect(`${target.href}&cna=${encodeURIComponent(request.cookies.cna ?? "")}`);
}

/** The fields' names, by the first field of the line. "-" is a place that is not in use. */
const layouts = new Map(
  Object.entries({
    "DW-COOKIE": `layout sessionId userId actionId spm referSpm url ref params chInfo platformType pageId userAgent
      platform environment srcSpm referPageId bizType - width height pixelRatio sysInfo experimentId`,
    "D-AE": `layout time clientId - version - sessionId userId category actionId bizType logLevel pageId
      ${"- ".repeat(12)} screen - - - userAgent - - - sysInfo - - params`,
  }).map(([layout, names]) => [layout, names.split(/\s+/)]),
);

/** A line's fields by name; undefined unless it has just the fields of its layout. */
function readLine(line = "") {
  const values = line.split(",");
  const names = layouts.get(values[0] ?? "");
  // An unknown layout has no names and fails here too. A "DW-COOKIE" line needs exactly 24 values,
  // so one unescaped comma inside a value makes it unreadable.
  if (names?.length !== values.length) return undefined;
  return Object.fromEntries(names.flatMap((name, place) => (name === "-" ? [] : [[name, values[place]]])));
}

const lineFormat: RecordFormat = {
  decode: ({ query }) => [readLine(parseQuery(query).data) ?? {}],
  boilerplate: "layout sessionId url userAgent platform environment bizType width height pixelRatio".split(
    " ",
  ),
};

function takeLine(request: ServiceRequest, { records }: Marketplace) {
  const { data, time = "", _input_charset: charset } = request.query;
  if (!readLine(data)) return refuse("The line has no known layout.");
  // An absent time is "" by now and fails as well, since the pattern wants at least one digit.
  if (!/^\d+$/.test(time) || charset !== "utf-8") return refuse("The time or the character set is missing.");
  return records.collect(request, lineFormat);
}
