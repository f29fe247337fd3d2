import { randomBytes } from "node:crypto";
import {
  deviceIdHost,
  pageViewLogHost,
  phoneRecordLogHost,
  recordLogHost,
} from "../../../src/shared/settings/analytics.ts";
import {
  corsHeaders,
  decodeWithGokey,
  type RecordFormat,
  type Service,
  type ServiceRequest,
  script,
} from "../../server/api.ts";
import { experienceFormat, experiencePath } from "./experience-entries.ts";

const format: RecordFormat = {
  decode: decodeWithGokey,
  boilerplate: "logtype scr cna page_cna cache lver jsver pver _p_url gokey".split(" "),
};

/** The page logger's collectors: page views, and clicks and exposures at the path that their logkey names. */
export const service: Service = {
  routes: [
    { host: [pageViewLogHost, deviceIdHost], path: "/eg.js", handle: deviceIdScript },
    // A simulated mini-program host is a browser, and asks before it posts JSON.
    {
      host: recordLogHost,
      path: "/vx/*",
      method: "OPTIONS",
      handle: (request) => ({ headers: corsHeaders(request) }),
    },
    {
      host: [pageViewLogHost, deviceIdHost, recordLogHost, phoneRecordLogHost],
      path: "/*",
      handle: (request, { records }) =>
        records.collect(request, request.url.pathname === experiencePath ? experienceFormat : format),
    },
  ],
};

/** Gives each device an id, in the cookie `cna`. */
function deviceIdScript(request: ServiceRequest) {
  const { cna = "" } = request.cookies;
  const id = /^[\w+/=-]+$/.test(cna) ? cna : randomBytes(18).toString("base64url");
  // Loggers without a document can't run this. They read the id out of its second statement.
  return script(
    `window.tallyx=window.tallyx||{};tallyx.cna="${id}";try{document.cookie="cna="+tallyx.cna+";path=/"}catch(e){}`,
    {
      headers: {
        ...corsHeaders(request),
        "set-cookie": `cna=${id}; Path=/; Max-Age=31536000; SameSite=None; Secure`,
      },
    },
  );
}
