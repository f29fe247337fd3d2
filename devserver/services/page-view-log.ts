import { randomBytes } from "node:crypto";
import { deviceIdHost, pageViewLogHost } from "../../src/shared/settings/analytics.ts";
import type { Call, Service } from "../service.ts";

/** Takes page views, and gives each device an id: the script that pages load for it sets the cookie `cna`. */
export const service: Service = {
  hosts: [pageViewLogHost, deviceIdHost],
  handle: (call, { records }) => (call.url.pathname === "/eg.js" ? deviceIdScript(call) : records.take(call)),
};

function deviceIdScript({ cookies }: Call) {
  const id = /^[\w+/=-]+$/.test(cookies.cna ?? "") ? cookies.cna! : randomBytes(18).toString("base64url");
  return {
    type: "js",
    // Loggers without a document read the id out of the second piece between the ";".
    body: `window.tallyx=Object(window.tallyx);tallyx.cna="${id}";try{document.cookie="cna="+tallyx.cna+";path=/"}catch(e){}`,
    headers: { "set-cookie": `cna=${id}; Path=/; Max-Age=31536000; SameSite=None; Secure` },
  };
}
